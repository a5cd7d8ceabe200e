namespace Korvo.Tests;

/// <summary>Tests meet copies of the saved games, so what a copy lacks would be missing everywhere.</summary>
public sealed class SavedGameTests
{
    [Theory, InlineData("new"), InlineData("middle"), InlineData("late")]
    public void A_copy_holds_what_the_same_way_leads_to_again(string name)
    {
        using var played = new InlineServer(content: BuiltContent.Game);
        using var copied = new InlineServer(content: BuiltContent.Game);
        int ada = played.Game.Guest("ada");
        int bob = copied.Game.Guest("bob");
        SavedGame.Named(name).Play(played.Game, ada);
        SavedGame.Named(name).Load(copied.Game, bob);
        Assert.Equal(ada, played.Game.Guest("ada"));
        Assert.Equal(bob, copied.Game.Guest("bob"));
        Assert.Equal(Everything(played), Everything(copied));
        Assert.Equal(played.Game.Random.Next(), copied.Game.Random.Next());
    }

    /// <summary>Also in which order it came, by which the server decides between timers for the same moment.</summary>
    static List<string> Everything(InlineServer server) =>
        [
            .. server.Store.AskAll("SELECT id FROM accounts WHERE typeof(guest) = 'text'", row => $"{row[0]}"),
            .. server.Store.AskAll("SELECT account, name, body FROM documents", row => $"{row[0]} {row[1]} {row[2]}"),
            .. server.Store.AskAll("SELECT kind, id, body FROM records", row => $"{row[0]} {row[1]} {row[2]}"),
            .. server.Store.AskAll(
                "SELECT account, name, subject, due FROM timers ORDER BY rowid",
                row => $"{row[0]} {row[1]} {row[2]} {row[3]}"
            ),
        ];
}
