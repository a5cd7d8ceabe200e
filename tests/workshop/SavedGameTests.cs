namespace Korvo.Tests;

/// <summary>Tests use copies of the saved games, so a copy must be complete.</summary>
public sealed class SavedGameTests
{
    [Theory, InlineData("new"), InlineData("middle"), InlineData("late")]
    public void A_new_server_can_use_a_copy(string name)
    {
        using var server = new InProcessServer(content: BuiltContent.Game);
        int player = server.Game.GetOrCreateGuest("ada");
        Assert.True(SavedGame.Get(name).TryLoadCopy(server.Game, player));
    }

    [Theory, InlineData("new"), InlineData("middle"), InlineData("late")]
    public void Loading_a_copy_gives_the_same_state_as_seeding_the_game(string name)
    {
        using var seeded = new InProcessServer(content: BuiltContent.Game);
        int ada = seeded.Game.GetOrCreateGuest("ada");
        SavedGame.Get(name).Seed(seeded.Game, ada);

        // The copy is taken from a third server, which SavedGame seeds when it is first used.
        using var copied = new InProcessServer(content: BuiltContent.Game);
        int bob = copied.Game.GetOrCreateGuest("bob");
        SavedGame.Get(name).Load(copied.Game, bob);

        Assert.Equal(ReadDatabase(seeded), ReadDatabase(copied));
        Assert.Equal(seeded.Game.Random.Next(), copied.Game.Random.Next());

        // Each guest still finds his own account.
        Assert.Equal(ada, seeded.Game.GetOrCreateGuest("ada"));
        Assert.Equal(bob, copied.Game.GetOrCreateGuest("bob"));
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
