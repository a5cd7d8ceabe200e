/*
 * Runs a client socket against a WebSocket server played by hand over a local TCP listener, to see
 * how the client ends a connection when the peer misbehaves. The constructor opens the socket with
 * the test class itself as listener, and each test then calls Accept to complete the handshake and
 * get the server's side. Outcomes come back through the listener callbacks, where OnClosed fulfils
 * the task that the tests await as Closed.
 */
namespace Korvo.Tests.Engine;

using System.Net;
using System.Net.Sockets;
using System.Net.WebSockets;
using System.Security.Cryptography;
using System.Text;
using Korvo.Engine;

/// <summary>Tests a real socket against a server that breaks the rules.</summary>
public sealed class ThreadedSocketTests : IDisposable, ISocketListener
{
    /// <summary>
    /// Port 0 lets the system pick a free port, which LocalEndpoint shows once the listener has
    /// started.
    /// </summary>
    readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    readonly TaskCompletionSource<string> _closed = new();
    readonly ISocket _socket;
    int _received;

    public ThreadedSocketTests()
    {
        _listener.Start();
        _socket = new ThreadedSocketTransport().Open($"ws://{_listener.LocalEndpoint}", this);
    }

    /// <summary>
    /// Turns a connection that never closes into a TimeoutException instead of a hanging test.
    /// </summary>
    Task<string> Closed => _closed.Task.WaitAsync(TimeSpan.FromSeconds(60));

    public void Dispose() => _listener.Dispose();

    void ISocketListener.OnOpened() { }

    void ISocketListener.OnReceived(string text) => _received++;

    void ISocketListener.OnClosed(string error) => _closed.SetResult(error);

    [Fact]
    public async Task A_message_that_is_too_large_closes_the_connection()
    {
        using var peer = await Accept();
        var megabyte = new byte[1 << 20];
        _ = Task.Run(
            async () =>
            {
                // The chunks form one unfinished message, 80 megabytes in all, so the limit is
                // passed before any end of message.
                for (int i = 0; i < 80; i++) // The limit is 64 megabytes.
                    await peer.SendAsync(megabyte, WebSocketMessageType.Text, endOfMessage: false, default);
            },
            TestContext.Current.CancellationToken
        );

        Assert.Equal("The received message is too long.", await Closed);
        Assert.Equal(0, _received);
    }

    [Fact]
    public async Task Close_ends_the_connection_with_an_error_if_the_peer_has_stopped_reading()
    {
        using var peer = await Accept();
        const int moreThanAllBuffersHold = 32 << 20;
        _socket.Send(new('x', moreThanAllBuffersHold));

        _socket.Close();

        string error = await Closed;
        Assert.NotNull(error);
    }

    async Task<WebSocket> Accept()
    {
        const string keyHeader = "Sec-WebSocket-Key: ";
        const string handshake = "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";
        var stream = new NetworkStream(await _listener.AcceptSocketAsync(), ownsSocket: true);
        var request = new StreamReader(stream);
        string key = null;
        while (await request.ReadLineAsync() is { Length: > 0 } line)
            if (line.StartsWith(keyHeader))
                key = line[keyHeader.Length..];
        // The client checks this answer: its key and the protocol's fixed GUID, hashed with SHA-1
        // and written as Base64.
        string accept = Convert.ToBase64String(SHA1.HashData(Encoding.ASCII.GetBytes(key + handshake)));
        await stream.WriteAsync(
            Encoding.ASCII.GetBytes(
                $"HTTP/1.1 101 Switching Protocols\r\nConnection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Accept: {accept}\r\n\r\n"
            )
        );
        return WebSocket.CreateFromStream(stream, new() { IsServer = true, KeepAliveInterval = TimeSpan.Zero });
    }
}
