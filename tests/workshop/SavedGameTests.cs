namespace Korvo.Tests;

/// <summary>Tests use copies of the saved games, so a copy must be complete.</summary>
public sealed class SavedGameTests
{
    [Theory, InlineData("new"), InlineData("middle"), InlineData("late")]
    public void Loading_a_saved_game_gives_the_same_state_as_seeding_it(string name)
    {
        using var played = new InProcessServer(content: BuiltContent.Game);
        using var copied = new InProcessServer(content: BuiltContent.Game);
        int ada = played.Game.GetOrCreateGuest("ada");
        int bob = copied.Game.GetOrCreateGuest("bob");
        SavedGame.Get(name).Seed(played.Game, ada);
        SavedGame.Get(name).Load(copied.Game, bob);

        // Each guest still finds his own account.
        Assert.Equal(ada, played.Game.GetOrCreateGuest("ada"));
        Assert.Equal(bob, copied.Game.GetOrCreateGuest("bob"));

        Assert.Equal(ReadDatabase(played), ReadDatabase(copied));
        Assert.Equal(played.Game.Random.Next(), copied.Game.Random.Next());
    }

    /// <summary>
    /// The contents of the database, with the timers in their order of creation. The server uses this order for equal
    /// times.
    /// </summary>
    static List<string> ReadDatabase(InProcessServer server) =>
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
