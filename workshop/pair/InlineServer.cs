namespace Korvo.Workshop;

using Korvo.Engine;
using Korvo.LocalServer;

/// <summary>
/// The game server inside the test, and the lanes that lead to it. Nothing arrives on either side,
/// and no time passes, until <see cref="Step"/>.
/// </summary>
public sealed class InlineServer : IDisposable
{
    public readonly TestTime Time = new();
    public readonly Store Store;
    public readonly GameServer Game;
    public readonly InlineHttpLane Http;
    public readonly InlineSocketLane Socket;
    public readonly List<string> Log = [];

    /// <summary>The open connections, the newest last: a test can say things over them that the server never would.</summary>
    public readonly List<IConnection> Connections = [];

    /// <param name="data">The file with the players; by default they end with the test.</param>
    public InlineServer(string data = Store.InMemory, GameContent content = null, Rulebook rules = null, bool isTestRealm = true)
    {
        Store = new(data);
        Game = new(Time, Store, content ?? new(), isTestRealm, rules) { Random = new(1) };
        Game.Log += Log.Add;
        Http = new(call =>
        {
            if (IsAway) throw new HttpRequestException("Connection refused");
            var reply = Game.Answer(new(call.Method, new(call.Url), call.Body));
            return new(reply.Status, reply.File == null ? reply.Body : File.ReadAllBytes(reply.File));
        });
        Socket = new((_, link) => IsAway ? null : new Listener(this, link));
    }

    /// <summary>As if it had been killed: its connections end, and nothing answers.</summary>
    public bool IsAway
    {
        get;
        set
        {
            field = value;
            if (value) Connections.ForEach(connection => connection.Close());
        }
    }

    public void Step(TimeSpan time = default)
    {
        Time.Advance(time);
        Http.Deliver();
        Socket.Deliver();
        Game.Step();
        Game.StepBattles();
    }

    public void Dispose() => Game.Dispose();

    sealed class Listener(InlineServer server, InlineSocketLane.Link link) : ISocketListener, IConnection
    {
        Session _session;

        public void Opened()
        {
            server.Connections.Add(this);
            _session = server.Game.Connect(this);
        }

        public void Received(string text) => _session.Receive(text);

        public void Closed(string error)
        {
            server.Connections.Remove(this);
            _session?.Closed();
        }

        public void Send(string frame) => link.Reply(frame);
        public void Close() => link.Close();
    }
}
