/*
 * Gives each test a temporary folder with its own database, an in-process server on it and two
 * signed-in guests, Ada and Bob. Derived tests act through turns on the server's game, or through
 * requests sent by the clients. RestartServer replaces the Server object but keeps the database,
 * so tests must read the property again after it. The two clients are not signed in again then,
 * but turns still work, because they need only the player's ID.
 */
namespace Korvo.Tests.Server;

using Korvo.Game.DTO;
using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>Two players without clients, on a server that also uses the handlers in the test's own class.</summary>
public abstract class ServerFixture : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("korvo-rules-").FullName;
    readonly GameContent _content;

    protected ServerFixture(GameContent content = null)
    {
        _content = content;
        Server = new(DatabasePath, content, CreateHandlers());
        Ada = SignIn("ada");
        Bob = SignIn("bob");
    }

    protected InProcessServer Server { get; private set; }
    protected TestClient Ada { get; }
    protected TestClient Bob { get; }
    protected string DatabasePath => Path.Combine(_folder, "players.db");

    protected TestClient SignIn(string guest)
    {
        var peer = new TestClient(Server, guest);
        Assert.Equal("ok", peer.SignIn());
        // Drops what the sign-in has pushed, so that a test sees only the events it causes itself.
        peer.SkipEvents();
        return peer;
    }

    /// <summary>Loads a saved game for Ada.</summary>
    protected void LoadSavedGame(string savedGame) => SavedGame.Get(savedGame).Load(Server.Game, Ada.Player.ID);

    protected void RunTurn(TestClient player, Action<Turn> action) => Server.Game.RunTurn(player.Player.ID, action);

    protected T RunTurn<T>(TestClient player, Func<Turn, T> action) => Server.Game.RunTurn(player.Player.ID, action);

    protected long GetAmount(TestClient player, string currency) =>
        RunTurn(player, turn => turn.Account.CountItems(currency));

    protected long GetAmount(string currency) => GetAmount(Ada, currency);

    protected void GiveItems(params ShortItemDto[] items) =>
        RunTurn(
            Ada,
            turn =>
            {
                turn.GrantBeyondLimits(items);
            }
        );

    /// <summary>Runs a turn, and returns the error with which it ends, or "ok".</summary>
    protected string GetTurnError(TestClient player, Action<Turn> action) =>
        Record.Exception(() => RunTurn(player, action)) switch
        {
            null => "ok",
            Refusal refusal => refusal.Error,
            var other => other.GetType().Name,
        };

    protected static string SendRequest(TestClient player, RemoteEventName name, string data = null) =>
        player.SendRequest(name, new SimpleStringDto { Data = data }).Error;

    protected void RestartServer(TimeSpan pause = default)
    {
        // The time is read before the old server is disposed, and the new one continues from
        // there. A negative pause sets the clock back.
        var later = Server.Time.Now + pause;
        Server.Dispose();
        Server = new(DatabasePath, _content, CreateHandlers());
        Server.Time.Now = later;
    }

    public void Dispose()
    {
        // The server goes first, because its database lies in the folder that is deleted next.
        Server.Dispose();
        Directory.Delete(_folder, true);
    }

    /// <summary>
    /// GetType returns the class of the running test even when called from this base constructor,
    /// so handlers come from that class and its public nested types.
    /// </summary>
    HandlerRegistry CreateHandlers() => new([GetType(), .. GetType().GetNestedTypes()]);
}
