/*
 * Checks how the server treats its SQLite file: migration of old versions, refusal of newer ones,
 * unreadable content, file permissions, and the fingerprint that decides whether a document is
 * saved. Most tests prepare the file with plain SQL through Run, or change it through the server's
 * Store, and then open it or sign in as usual. Each test has its own folder, deleted at the end,
 * so servers and stores must be closed by then.
 */
namespace Korvo.Tests.Server;

using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using Microsoft.Data.Sqlite;

/// <summary>The server's database: old and damaged ones, and who may read it.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class StoredGameTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("korvo-stored-").FullName;

    string DatabaseFile => Path.Combine(_folder, "players.db");

    public void Dispose() => Directory.Delete(_folder, true);

    [Fact]
    public void The_oldest_stored_game_can_still_be_played()
    {
        Run(
            File.ReadAllText(
                Path.Combine(ContentBuilder.Program.FindContentFolder(), "../tests/server/stored/version-0.sql")
            )
        );
        using var pair = new ClientServerPair(new InProcessServer(DatabaseFile, BuiltContent.Game));

        // The player of this game now uses this client.
        pair.Server.Store.QueryScalar(
            "UPDATE accounts SET guest = ?1 WHERE id = 1",
            Accounts.Hash(pair.GetService<Korvo.Net.LoginData>().DeviceId)
        );
        // The client may start only after its hashed device ID is in the account; otherwise it
        // would sign in as a new guest instead of player 1.
        new Driver(pair.StartGame()).WaitForIdle();

        // The avatar and the coins are those in the file.
        var player = pair.GetService<Player>();
        Assert.Equal(1, player.ID);
        Assert.Equal("mage", player.AccountInfo.Avatar.Value);
        Assert.Equal(500, player.PlayerCurrencies.GoldCount);
        ConsistencyCheck.Check(pair);
        PlaySession.ThrowOnLoggedErrors(pair);
    }

    [Fact]
    public void Old_Turkish_names_are_migrated_despite_a_damaged_record()
    {
        // The block closes the server before Run edits the file behind its back.
        using (var server = new InProcessServer(DatabaseFile, BuiltContent.Game))
            server.Game.RunTurn(server.Game.GetOrCreateGuest("ada"), turn => turn.RenamePlayer("Işıl"));

        // Up to version 5, the key of a name kept the Turkish "ı", which has no dot. The record contains the key, too.
        const string newKey = "işil";
        const string oldKey = "işıl";
        // With two dollar signs, only double braces insert a value, so the single brace in
        // '{damaged' stays as broken JSON. Setting the version back to 5 makes the next start
        // migrate the names again.
        Run(
            $$"""
            UPDATE records SET id = '{{oldKey}}', body = replace(CAST(body AS TEXT), '"{{newKey}}"', '"{{oldKey}}"')
            WHERE kind = 'PlayerName' AND id = '{{newKey}}';
            INSERT INTO records VALUES ('PlayerName', 'bob', '{damaged');
            PRAGMA user_version = 5;
            """
        );

        using var again = new InProcessServer(DatabaseFile, BuiltContent.Game);
        again.Game.RunTurn(
            again.Game.GetOrCreateGuest("ada"),
            turn =>
            {
                Assert.Equal("Işıl", Assert.Single(turn.GetRecords<PlayerName>().FindByIdPart(newKey, limit: 9)).Name);

                // With another name, she leaves neither key behind.
                turn.RenamePlayer("Ada");
                // Both keys begin with "iş", so one search covers the old and the new one.
                Assert.Empty(turn.GetRecords<PlayerName>().FindByIdPart("iş", limit: 9));
            }
        );
    }

    [Fact]
    public void A_database_from_a_newer_version_is_refused()
    {
        Run("PRAGMA user_version = 1000");
        Assert.Contains("newer version", Assert.Throws<IOException>(() => new Store(DatabaseFile)).Message);
    }

    [Theory]
    [InlineData("Inventory", """[{"Id":""")]
    [InlineData("Info", "null")]
    [InlineData("Limits", "[1]")]
    [InlineData("Missions", "")]
    public void An_unreadable_document_gives_an_error_and_is_kept(string name, string body)
    {
        using var server = new InProcessServer(DatabaseFile, BuiltContent.Game);
        // The bodies are cut-off JSON, a null, an array and an empty text. The row is added before
        // Ada's first sign-in, which then has to read it.
        server.Store.QueryScalar(
            "INSERT INTO documents VALUES (?1, ?2, ?3)",
            server.Game.GetOrCreateGuest("ada"),
            name,
            body
        );

        var peer = new TestClient(server, "ada");
        Assert.Equal("error_game_unreadable", peer.SignIn());
        // The failed sign-in leaves the connection without a player.
        Assert.Equal(
            ServerError.ERROR_TOKEN_ERROR,
            peer.SendRequest(RemoteEventName.time, new SimpleStringDto()).Error
        );
        // The text must be unchanged, so that the document can still be repaired. Selecting by
        // name alone is enough while Ada is the only player; the other one signs in later.
        Assert.Equal(body, server.Store.QueryScalar("SELECT body FROM documents WHERE name = ?1", name));
        Assert.Contains($"{name} of player", Assert.Single(server.Log));

        // Other players are not affected.
        Assert.Equal("ok", new TestClient(server).SignIn());
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Other_users_cannot_read_the_database(bool existsAlready)
    {
        // GetUnixFileMode is not supported on Windows.
        if (OperatingSystem.IsWindows())
            return;
        if (existsAlready)
            Run("CREATE TABLE any_table (any_column)"); // creates the file, with the usual rights
        // The store stays open during the check, because SQLite normally deletes the "-wal" file
        // when the last connection closes.
        using var store = new Store(DatabaseFile);
        foreach (string file in new[] { DatabaseFile, DatabaseFile + "-wal" })
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
    }

    /// <summary>The server saves a document only if its fingerprint has changed.</summary>
    [Fact]
    public void Any_change_to_the_player_state_changes_its_fingerprint()
    {
        var state = BuiltContent.Game.CreateNewPlayer().Player;
        // The changes add up on one state, and some need an earlier one, such as Dyes[0] after the
        // Add, so their order matters. The first does nothing and gives the starting value. Adding
        // 1L << 40 leaves the lower 32 bits as they are, so a fingerprint of only those would miss
        // it. The last three texts differ in their last or first letter.
        Action[] changes =
        [
            () => { },
            () => state.Inventory[^1].Locked = true,
            () => state.Inventory[0].Count += 1L << 40,
            () => state.Inventory[0].Types = ItemType.NONE,
            () => state.Inventory[0].Customization.Dyes.Add(new()),
            () => state.Inventory[0].Customization.Dyes[0].DyeTemplate = "",
            () => state.Inventory[0].Customization.Rune = new(),
            () => state.Inventory[0].Customization.Rune = new ShortItemDtoWithRarity(),
            () => state.Inventory.Reverse(),
            () => state.Deck[0].CalculateParameters[0].Value += 0.01f,
            () => state.AccountInfo.TimeToRealDeleteAccount = 0,
            () => state.AccountInfo.tutorialStep = TutorialType.PreHard,
            () => state.AccountInfo.RateUsStars.Add(0),
            () => state.AccountInfo.customProperties["key"] = "abcde",
            () => state.AccountInfo.customProperties["key"] = "abcdf",
            () => state.AccountInfo.customProperties["key"] = "bbcdf",
        ];
        // Each fingerprint must differ from all others, not just from the one before. ToList runs
        // each change exactly once, however often the assert reads the list.
        Assert.Distinct(
            changes
                .Select(change =>
                {
                    change();
                    return Fingerprint.Compute(state);
                })
                .ToList()
        );
        // Two separate but equal objects must agree, or unchanged documents would be saved again.
        Assert.Equal(
            Fingerprint.Compute(BuiltContent.Game.CreateNewPlayer()),
            Fingerprint.Compute(BuiltContent.Game.CreateNewPlayer())
        );
    }

    void Run(string sql)
    {
        // Without pooling, disposing the connection really closes the file, so a server can open
        // it and the folder can be deleted. Opening creates the file if it is missing.
        using var file = new SqliteConnection($"Data Source={DatabaseFile};Pooling=False");
        file.Open();
        using var command = new SqliteCommand(sql, file);
        command.ExecuteNonQuery();
    }
}
