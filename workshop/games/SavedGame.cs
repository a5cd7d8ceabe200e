namespace Korvo.Workshop;

using Korvo.LocalServer;

/// <summary>
/// A player at a certain point of the game: "first" starts with the tutorial, and "new" without it. The state is not
/// stored but created by the server's rules, so it always matches the current tables and rules. Each process creates it
/// once, and copies it to all new servers with the same content and time.
/// </summary>
public sealed class SavedGame
{
    static readonly SavedGame[] SavedGames =
    [
        new("first", (_, _) => { }),
        new("new", (_, _) => { }),
        new("middle", (seeder, turn) => seeder.SeedMiddleGame(turn)),
        new("late", (seeder, turn) => seeder.SeedLateGame(turn)),
    ];

    public static SavedGame New => Get("new");

    readonly string _name;
    readonly Action<ISeeder, Turn> _seed;
    readonly Lazy<GameServer> _seededServer;

    SavedGame(string name, Action<ISeeder, Turn> seed)
    {
        _name = name;
        _seed = seed;
        _seededServer = new(() =>
        {
            var server = new InProcessServer(content: BuiltContent.Game).Game;
            Seed(server, server.GetOrCreateGuest(name));
            return server;
        });
    }

    public static IEnumerable<string> Names => SavedGames.Select(game => game._name);

    public static SavedGame Get(string name) =>
        Array.Find(SavedGames, game => game._name == name)
        ?? throw new PlayException($"There is no saved game \"{name}\". Use one of {string.Join(", ", Names)}.");

    /// <summary>Loads the game for the guest of this client. Must be called before he signs in.</summary>
    public ClientServerPair Load(ClientServerPair pair)
    {
        pair.Server.Game.HasTutorial = _name == "first";
        Load(pair.Server.Game, pair.GuestId);

        bool isNewPlayer = _name is "first" or "new";
        if (!isNewPlayer)
            ShopSetup.MarkPromoPopupsAsShown(pair); // New players do not see these popups yet.
        return pair;
    }

    public void Load(GameServer server, int player)
    {
        if (!TryLoadCopy(server, player))
            Seed(server, player);
    }

    /// <returns>False if this server cannot use a copy.</returns>
    public bool TryLoadCopy(GameServer server, int player)
    {
        if (!CanCopy(server, player))
            return false;

        Copy(server, player);
        return true;
    }

    /// <summary>
    /// Runs all seeders with their own random numbers, so that the server's random numbers do not depend on whether the
    /// game was copied. Creates the bots first, because the client's first request for clans would otherwise take long.
    /// </summary>
    public void Seed(GameServer server, int player)
    {
        var serverRandom = server.Random;
        server.Random = new(1);
        server.RunRealmTurn(realm => realm.CreateMissingNeighbourClans());
        foreach (var seeder in Subsystems.CreateImplementations<ISeeder>().OrderBy(seeder => seeder.Order))
            server.RunTurn(player, turn => _seed(seeder, turn));
        server.Random = serverRandom;
    }

    /// <summary>Whether the server is still empty, and has the same content, handlers and time as the copy.</summary>
    bool CanCopy(GameServer server, int player)
    {
        const string findAnyData = "SELECT 1 FROM documents UNION SELECT 1 FROM accounts WHERE id <> ?1";
        bool isEmpty = server.Store.QueryScalar(findAnyData, player) == null;
        if (!isEmpty)
            return false;

        var seeded = _seededServer.Value;
        return server.Content == seeded.Content && server.Handlers == seeded.Handlers && server.Now == seeded.Now;
    }

    void Copy(GameServer server, int player)
    {
        object guest = server.Store.QueryScalar("SELECT guest FROM accounts WHERE id = ?1", player);
        _seededServer.Value.Store.CopyTo(server.Store);
        server.Documents.Evict(_ => true);
        server.Store.Execute("UPDATE accounts SET guest = ?1 WHERE id = ?2", guest, player);
        server.Store.Commit();
    }
}
