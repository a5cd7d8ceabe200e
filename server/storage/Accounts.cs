namespace Korvo.LocalServer;

/// <summary>The players whom the server has in memory.</summary>
public sealed class Accounts(Store store, GameContent content)
{
    readonly Dictionary<int, Account> _loaded = [];

    public Account Get(int id)
    {
        if (!_loaded.TryGetValue(id, out var account))
            _loaded[id] = account = new(id, store, content);
        return account;
    }

    public bool Exists(int id) => store.Ask("SELECT 1 FROM accounts WHERE id = ?1", id) != null;

    /// <summary>Keeps all that the request has changed, whoever it belongs to, or nothing of it.</summary>
    public void Save()
    {
        foreach (var account in _loaded.Values)
            account.Save();
        store.Commit();
        foreach (var account in _loaded.Values)
            account.Settle();
    }

    public void Undo()
    {
        store.Undo();
        foreach (var account in _loaded.Values)
            account.Undo();
    }

    public void Forget(Account account) => _loaded.Remove(account.Id);
}
