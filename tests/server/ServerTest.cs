/*
 * Gives tests of the game rules a server with a database file of its own and two players, Ada and
 * Bob, whom the constructor signs in. Tests act on a player's state through As, Has, Give and Try,
 * which run turns directly on the server, or send a request through Ask. SwitchOff replaces the
 * server by a new one on the same file, so tests can check what was stored.
 */
namespace Korvo.Tests.Server;

using Korvo.Game.DTO;
using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>Two players without clients, on a server that also uses the handlers in the test's own class.</summary>
public abstract class ServerTest : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("korvo-rules-").FullName;
    readonly GameContent _content;

    protected ServerTest(GameContent content = null)
    {
        _content = content;
        // Must come before the sign-ins, which use Server.
        Server = new(File, content, Rules());
        Ada = SignIn("ada");
        Bob = SignIn("bob");
    }

    protected InProcessServer Server { get; private set; }
    protected Peer Ada { get; }
    protected Peer Bob { get; }
    protected string File => Path.Combine(_folder, "players.db");

    protected Peer SignIn(string guest)
    {
        var peer = new Peer(Server, guest);
        Assert.Equal("ok", peer.SignIn());
        peer.News();
        return peer;
    }

    /// <summary>Loads a saved game for Ada.</summary>
    protected void Load(string game) => SavedGame.Get(game).Load(Server.Game, Ada.Player.ID);

    protected void As(Peer player, Action<Turn> act) => Server.Game.RunTurn(player.Player.ID, act);

    protected T As<T>(Peer player, Func<Turn, T> act) => Server.Game.RunTurn(player.Player.ID, act);

    protected long Has(Peer player, string currency) => As(player, turn => turn.Account.Count(currency));

    protected long Has(string currency) => Has(Ada, currency);

    protected void Give(params ShortItemDto[] things) =>
        As(
            Ada,
            turn =>
            {
                turn.GrantBeyondLimits(things);
            }
        );

    /// <summary>Runs a turn, and returns the error with which it ends, or "ok".</summary>
    protected string Try(Peer player, Action<Turn> act) =>
        Record.Exception(() => As(player, act)) switch
        {
            null => "ok",
            Refusal refusal => refusal.Error,
            var other => other.GetType().Name,
        };

    protected static string Ask(Peer player, RemoteEventName name, string data = null) =>
        player.Ask(name, new SimpleStringDto { Data = data }).Error;

    protected void SwitchOff(TimeSpan time = default)
    {
        // The time is read before the old server is gone, and given to the new one, so its clock
        // goes on from there. The old server must release the file before the new one opens it.
        var later = Server.Time.Now + time;
        Server.Dispose();
        Server = new(File, _content, Rules());
        Server.Time.Now = later;
    }

    public void Dispose()
    {
        Server.Dispose();
        Directory.Delete(_folder, true);
    }

    /// <summary>
    /// GetType returns the derived test class even while this constructor runs. GetNestedTypes
    /// finds only public nested types, so handlers in private ones are not registered.
    /// </summary>
    HandlerRegistry Rules() => new([GetType(), .. GetType().GetNestedTypes()]);
}
