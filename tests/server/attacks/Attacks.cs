namespace Korvo.Tests.Server;

using System.Diagnostics;
using Korvo.Game.DTO;
using Korvo.Remote;

/// <summary>
/// Ways to overload a server on this machine. Each of them is limited, and returns its sockets so that they stay open.
/// </summary>
public static class Attacks
{
    public const string SilentSockets = "2,000 silent sockets";

    public static readonly Dictionary<string, Func<string, IEnumerable<RawSocket>>> All = new()
    {
        ["60 properties of 0.9 MB"] = address => SendLargeProperties(address, 900_000),
        ["60 properties of 0.2 MB"] = address => SendLargeProperties(address, 200_000),
        [SilentSockets] = address => Enumerable.Range(0, 2000).Select(_ => RawSocket.OpenWebSocket(address)),
        ["1,100 strangers with half a message"] = address =>
            Enumerable.Range(0, 1100).Select(_ => SendHalfMessage(address)),
        ["300 unfinished frames"] = SendUnfinishedFrames,
        ["5 who do not read"] = RequestWithoutReading,
        ["100,000 bad frames"] = SendBadFrames,
        ["4,200 who have asked and stay"] = address =>
            Enumerable.Range(0, 4200).Select(_ => KeepIdleConnection(address)),
        ["300 half requests"] = address =>
            Enumerable.Range(0, 300).Select(i => SendHalfRequest(address, inBody: i % 2 == 0)),
    };

    /// <summary>Runs an attack while another player keeps sending requests.</summary>
    /// <returns>The attacker's sockets, and the milliseconds that the other player has waited for each reply.</returns>
    public static (List<RawSocket> Sockets, List<double> Waits) Run(string name, string address, TestClient otherClient)
    {
        var attack = Task.Factory.StartNew(() => All[name](address).ToList(), TaskCreationOptions.LongRunning);
        var waits = new List<double>();
        for (int after = 0; after < 50; after += attack.IsCompleted ? 1 : 0)
        {
            long start = Stopwatch.GetTimestamp();
            var reply = otherClient.SendRequest(
                RemoteEventName.player_set_custom_prop,
                new PlayerSetCustomProperty { Key = "tab", Value = $"{start}" }
            );
            waits.Add(
                reply.Error == "ok"
                    ? Stopwatch.GetElapsedTime(start).TotalMilliseconds
                    : throw new InvalidOperationException(reply.Error)
            );
            Thread.Sleep(5);
        }
        return (attack.Result, waits);
    }

    public static RawSocket SendHalfRequest(string address, bool inBody)
    {
        var socket = new RawSocket(address);
        socket.Write(
            System.Text.Encoding.UTF8.GetBytes(
                $"POST /auth HTTP/1.1\r\nHost: {address}\r\n{(inBody ? "Content-Length: 9000\r\n\r\n{" : "")}"
            )
        );
        return socket;
    }

    static RawSocket KeepIdleConnection(string address)
    {
        var socket = new RawSocket(address);
        socket.GetResponseStatus($"GET /nothing HTTP/1.1\r\nHost: {address}\r\n\r\n");
        return socket;
    }

    static IEnumerable<RawSocket> SendLargeProperties(string address, int size)
    {
        RawSocket socket = null;
        for (int i = 0; i < 60; i++)
        {
            if (socket?.IsClosed != false)
                yield return socket = RawSocket.SignIn(address);
            socket.Send(
                RemoteEventName.player_set_custom_prop,
                new PlayerSetCustomProperty
                {
                    Key = $"{i}",
                    Value = new('x', size),
                    ID = 1,
                }
            );
        }
    }

    /// <summary>Sends half a message, as long as the server allows before a sign-in.</summary>
    static RawSocket SendHalfMessage(string address)
    {
        var socket = RawSocket.OpenWebSocket(address);
        socket.Send(new('4', 8000), isFinished: false);
        return socket;
    }

    /// <summary>Some clients are not signed in and send far too much. The others stay just below the limit.</summary>
    static IEnumerable<RawSocket> SendUnfinishedFrames(string address) =>
        Enumerable
            .Range(0, 300)
            .Select(i =>
            {
                var socket = i % 5 == 0 ? RawSocket.SignIn(address) : RawSocket.OpenWebSocket(address);
                socket.Send(new('4', i % 5 == 0 ? 250_000 : 1_000_000), isFinished: false);
                return socket;
            });

    /// <summary>Each client requests the whole configuration again and again, without reading the replies.</summary>
    static IEnumerable<RawSocket> RequestWithoutReading(string address) =>
        Enumerable
            .Range(0, 5)
            .Select(_ =>
            {
                var login = new LoginDto { Token = new TestClient(address).FetchToken() };
                var socket = RawSocket.OpenWebSocket(address);
                for (int i = 0; i < 300 && socket.Send(RemoteEventName.login, login); i++) { }
                return socket;
            });

    static IEnumerable<RawSocket> SendBadFrames(string address)
    {
        for (int sent = 0; sent < 100_000; sent += 200)
        {
            var socket = RawSocket.OpenWebSocket(address);
            for (int i = 0; i < 200 && socket.Send(i % 2 == 0 ? "nonsense" : $"42[\"unknown{i}\",{{}}]"); i++) { }
            yield return socket;
        }
    }
}
