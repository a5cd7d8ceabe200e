namespace Korvo.Tests;

/// <summary>Tests use copies of the saved games, so a copy must be complete.</summary>
public sealed class SavedGameTests
{
    [Theory, InlineData("new"), InlineData("middle"), InlineData("late")]
    public void Copying_a_saved_game_gives_the_same_state_as_seeding_it(string name)
    {
        using var seeded = new InProcessServer(content: BuiltContent.Game);
        int seededPlayer = seeded.Game.GetOrCreateGuest("ada");
        SavedGame.Get(name).Seed(seeded.Game, seededPlayer);

        // The copy is taken from a third server, which SavedGame seeds when it is first used.
        using var copied = new InProcessServer(content: BuiltContent.Game);
        int copiedPlayer = copied.Game.GetOrCreateGuest("ada");
        Assert.True(SavedGame.Get(name).TryLoadCopy(copied.Game, copiedPlayer));

        Assert.Equal(ReadDatabase(seeded), ReadDatabase(copied));
        Assert.Equal(seeded.Game.Random.Next(), copied.Game.Random.Next());

        // The guest still finds his account.
        Assert.Equal(seededPlayer, seeded.Game.GetOrCreateGuest("ada"));
        Assert.Equal(copiedPlayer, copied.Game.GetOrCreateGuest("ada"));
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
