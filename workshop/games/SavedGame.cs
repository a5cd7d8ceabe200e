namespace Korvo.Workshop;

using Korvo.LocalServer;

/// <summary>
/// A player who has come some way: "first" begins with the tutorial, and "new" has no need of it. Nothing is recorded:
/// the way is gone anew each time, through the server's own rules, so it follows every change of tables and rules.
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

    readonly string _name;
    readonly Action<IChapter, Turn> _tell;

    SavedGame(string name, Action<IChapter, Turn> tell)
    {
        _name = name;
        _tell = tell;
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
        foreach (var chapter in Subsystems.All<IChapter>().OrderBy(chapter => chapter.Order))
            server.Act(player, turn => _tell(chapter, turn));
    }
}
