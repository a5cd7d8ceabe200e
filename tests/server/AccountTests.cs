/*
 * Changes two accounts together and checks that undoing restores both to their last saved state,
 * and that saving keeps both.
 */
namespace Korvo.Tests.Server;

using Korvo.LocalServer;

public sealed class AccountTests
{
    [Fact]
    public void What_a_request_changed_is_kept_for_everybody_or_for_nobody()
    {
        using var store = new Store(Store.InMemory);
        Accounts accounts = new(store, new());
        void Rename(string name) => (accounts.Get(1).Info.Name, accounts.Get(2).Info.Name) = (name, name);
        (string, string) Names() => (accounts.Get(1).Info.Name, accounts.Get(2).Info.Name);

        Rename("Ada");
        accounts.Save();
        Rename("Bob");
        accounts.Undo();
        Assert.Equal(("Ada", "Ada"), Names());

        Rename("Eve");
        accounts.Save();
        // New accounts on the same store have nothing in memory, so the names must come from what
        // was saved.
        accounts = new(store, new());
        Assert.Equal(("Eve", "Eve"), Names());
    }
}
