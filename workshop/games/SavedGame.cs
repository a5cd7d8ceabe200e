namespace Korvo.Workshop;

using Korvo.LocalServer;

/// <summary>
/// A player who has come some way: "first" begins with the tutorial, and "new" has no need of it. Nothing is recorded:
/// the way is gone through the server's own rules, so it follows every change of tables and rules. A process goes it
/// once, and gives a copy to every new server that is like the one on which it was gone.
/// </summary>
public sealed class SavedGame
{
    static readonly SavedGame[] All =
    [
        new("first", (_, _) => { }),
        new("new", (_, _) => { }),
        new("middle", (chapter, turn) => chapter.Middle(turn)),
        new("late", (chapter, turn) => chapter.Late(turn)),
    ];

    public static SavedGame New => Named("new");

    readonly string _name;
    readonly Action<IChapter, Turn> _tell;
    readonly Lazy<GameServer> _played;

    SavedGame(string name, Action<IChapter, Turn> tell)
    {
        _name = name;
        _tell = tell;
        _played = new(() =>
        {
            var server = new InlineServer(content: BuiltContent.Game).Game;
            Play(server, server.Guest(name));
            return server;
        });
    }

    public static IEnumerable<string> Names => All.Select(game => game._name);

    public static SavedGame Named(string name) =>
        Array.Find(All, game => game._name == name)
        ?? throw new PlayException($"There is no saved game \"{name}\"; there are {string.Join(", ", Names)}.");

    /// <summary>Makes it the game of the guest on this pair's device, before he signs in.</summary>
    public Pair Load(Pair pair)
    {
        pair.Server.Game.HasTutorial = _name == "first";
        Load(pair.Server.Game, pair.Guest);
        if (_name is not ("first" or "new"))
            ShopProps.TakeNewsAsRead(pair);
        return pair;
    }

    public void Load(GameServer server, int player)
    {
        if (!LoadIfNothingHasHappened(server, player))
            Play(server, player);
    }

    /// <returns>Whether it was loaded.</returns>
    public bool LoadIfNothingHasHappened(GameServer server, int player)
    {
        bool isFresh = IsLikePlayed(server, player);
        if (isFresh)
            Copy(server, player);
        return isFresh;
    }

    /// <summary>
    /// Chances are the game's own, so that whoever goes on from it always meets the same ones. The neighbours are there
    /// from the beginning: they would move in when the client first asks for clans, which takes a while.
    /// </summary>
    public void Play(GameServer server, int player)
    {
        var chances = server.Random;
        server.Random = new(1);
        server.Act(0, realm => realm.SettleClans());
        foreach (var chapter in Subsystems.All<IChapter>().OrderBy(chapter => chapter.Order))
            server.Act(player, turn => _tell(chapter, turn));
        server.Random = chances;
    }

    /// <summary>Nothing has happened there yet, and it has the same rules and tables at the same moment.</summary>
    bool IsLikePlayed(GameServer server, int player)
    {
        if (server.Store.Ask("SELECT 1 FROM documents UNION SELECT 1 FROM accounts WHERE id <> ?1", player) != null)
            return false;
        var played = _played.Value;
        return server.Content == played.Content && server.Rules == played.Rules && server.Now == played.Now;
    }

    void Copy(GameServer server, int player)
    {
        object guest = server.Store.Ask("SELECT guest FROM accounts WHERE id = ?1", player);
        _played.Value.Store.CopyTo(server.Store);
        server.Documents.Forget(_ => true);
        server.Store.Change("UPDATE accounts SET guest = ?1 WHERE id = ?2", guest, player);
        server.Store.Commit();
    }
}
