namespace Korvo.Tests;

/// <summary>Tests meet copies of the saved games, so what a copy lacks would be missing everywhere.</summary>
public sealed class SavedGameTests
{
    [Theory, InlineData("new"), InlineData("middle"), InlineData("late")]
    public void A_copy_holds_what_the_same_way_leads_to_again(string name)
    {
        using var played = new InProcessServer(content: BuiltContent.Game);
        using var copied = new InProcessServer(content: BuiltContent.Game);
        int ada = played.Game.GetOrCreateGuest("ada");
        int bob = copied.Game.GetOrCreateGuest("bob");
        SavedGame.Get(name).Seed(played.Game, ada);
        SavedGame.Get(name).Load(copied.Game, bob);
        Assert.Equal(ada, played.Game.GetOrCreateGuest("ada"));
        Assert.Equal(bob, copied.Game.GetOrCreateGuest("bob"));
        Assert.Equal(Everything(played), Everything(copied));
        Assert.Equal(played.Game.Random.Next(), copied.Game.Random.Next());
    }

    /// <summary>Also in which order it came, by which the server decides between timers for the same moment.</summary>
    static List<string> Everything(InProcessServer server) =>
        [
            .. server.Store.Query("SELECT id FROM accounts WHERE typeof(guest) = 'text'", row => $"{row[0]}"),
            .. server.Store.Query("SELECT account, name, body FROM documents", row => $"{row[0]} {row[1]} {row[2]}"),
            .. server.Store.Query("SELECT kind, id, body FROM records", row => $"{row[0]} {row[1]} {row[2]}"),
            .. server.Store.Query(
                "SELECT account, name, subject, due FROM timers ORDER BY rowid",
                row => $"{row[0]} {row[1]} {row[2]} {row[3]}"
            ),
        ];
}
