/*
 * Connects the game server to HTTP and WebSocket clients on the loopback address. Start opens the
 * port and begins the timer loop that drives the server's steps. A plain request gets one reply
 * from Answer, while Converse turns a WebSocket into a session, with one loop that receives and
 * another that sends from a queue. Cancelling the shared token source ends the timer loop and the
 * open conversations.
 */
namespace Korvo.LocalServer;

using System.Net;
using System.Net.WebSockets;
using System.Text;
using System.Threading.Channels;
using Microsoft.AspNetCore.Http.Extensions;
using Microsoft.AspNetCore.Server.Kestrel.Core;

/// <summary>Puts a game server on real sockets, for programs on this machine only.</summary>
public sealed class SocketHost : IAsyncDisposable
{
    /// <summary>No request comes near it.</summary>
    const int LongestMessage = 1 << 20;

    /// <summary>A client that has stopped reading is given up when this many characters wait for it.</summary>
    const int MostWaiting = 64 << 20;

    static readonly TimeSpan Tick = TimeSpan.FromMilliseconds(10);

    readonly GameServer _server;
    readonly WebApplication _app;
    readonly CancellationTokenSource _end = new();
    /// <summary>
    /// Null until Start has set it, and DisposeAsync waits for it.
    /// </summary>
    Task _steps;

    SocketHost(GameServer server, int port)
    {
        _server = server;
        var builder = WebApplication.CreateEmptyBuilder(new());
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel =>
        {
            kestrel.Listen(IPAddress.Loopback, port);
            kestrel.Limits.MaxRequestBodySize = LongestMessage;
            kestrel.AddServerHeader = false;
        });
        _app = builder.Build();
        _app.UseWebSockets(new() { KeepAliveInterval = TimeSpan.FromSeconds(15), KeepAliveTimeout = TimeSpan.FromSeconds(30) });
        _app.Run(context => context.WebSockets.IsWebSocketRequest ? Converse(context) : Answer(context));
    }

    /// <summary>Starts to listen.</summary>
    /// <param name="port">0 for any free one; the server's address tells which.</param>
    /// <exception cref="IOException">The port is taken.</exception>
    public static async Task<SocketHost> Start(GameServer server, int port)
    {
        var host = new SocketHost(server, port);
        await host._app.StartAsync();
        server.Address = new Uri(host._app.Urls.First()).Authority;
        host._steps = host.Step();
        return host;
    }

    /// <summary>
    /// Steps never overlap: ticks that pass during a long step are merged into one.
    /// </summary>
    async Task Step()
    {
        using var timer = new PeriodicTimer(Tick);
        try
        {
            while (await timer.WaitForNextTickAsync(_end.Token))
                _server.Step();
        }
        catch (OperationCanceledException) { }
    }

    async Task Answer(HttpContext context)
    {
        var body = new MemoryStream();
        await context.Request.Body.CopyToAsync(body, context.RequestAborted);
        var reply = _server.Answer(new(context.Request.Method, new($"http://localhost{context.Request.GetEncodedPathAndQuery()}"), body.ToArray()));
        context.Response.StatusCode = reply.Status;
        context.Response.ContentType = reply.Type;
        if (reply.File != null)
        {
            await SendFile(context, reply.File);
            return;
        }
        context.Response.ContentLength = reply.Body.Length;
        await context.Response.Body.WriteAsync(reply.Body, context.RequestAborted);
    }

    /// <summary>All of the file or, for a client that goes on with a download that was cut, the rest.</summary>
    static Task SendFile(HttpContext context, string file)
    {
        long length = new FileInfo(file).Length, from = 0;
        // Only an open range counts. For a file of 1000 bytes, "bytes=500-" gives status 206, the
        // range 500-999/1000 and a length of 500. A range with an end, a suffix range or a start
        // past the end gets the whole file.
        if (context.Request.GetTypedHeaders().Range?.Ranges.FirstOrDefault() is { From: { } start, To: null } && start < length)
        {
            from = start;
            context.Response.StatusCode = StatusCodes.Status206PartialContent;
            context.Response.GetTypedHeaders().ContentRange = new(from, length - 1, length);
        }
        context.Response.ContentLength = length - from;
        return context.Response.SendFileAsync(file, from, null, context.RequestAborted);
    }

    async Task Converse(HttpContext context)
    {
        using var socket = await context.WebSockets.AcceptWebSocketAsync();
        // Ends the conversation when the host stops, the request is aborted or the connection
        // gives up its client.
        using var end = CancellationTokenSource.CreateLinkedTokenSource(_end.Token, context.RequestAborted);
        var connection = new Connection(socket, end);
        var sending = connection.SendAll();
        var session = _server.Connect(connection);
        try
        {
            // The status must be set before the queue is closed below, because SendAll reads it
            // once the queue is empty.
            if (!await Receive(socket, session, end.Token))
                connection.Status = WebSocketCloseStatus.MessageTooBig;
        }
        catch (Exception e) when (e is OperationCanceledException or WebSocketException) { }
        finally
        {
            // If the server closed the session itself, this tells it a second time. Then the queue
            // takes no more frames, and what still waits has two seconds to go out. The sender
            // must finish before the socket is disposed.
            session.Closed();
            connection.Close();
            end.CancelAfter(TimeSpan.FromSeconds(2));
            await sending;
        }
    }

    /// <returns>False when the client sent more than it may.</returns>
    static async Task<bool> Receive(WebSocket socket, Session session, CancellationToken end)
    {
        var buffer = new byte[16 * 1024];
        int length = 0;
        while (true)
        {
            // A full buffer would leave no room to receive into. It doubles from 16 KiB to 2 MiB
            // at most, because a message over 1 MiB ends the loop.
            if (length == buffer.Length)
                Array.Resize(ref buffer, length * 2);
            var part = await socket.ReceiveAsync(buffer.AsMemory(length), end);
            if (part.MessageType == WebSocketMessageType.Close)
                return true;
            length += part.Count;
            if (length > LongestMessage)
                return false;
            if (!part.EndOfMessage)
                continue;
            // Decodes only the complete message, so a character split between two parts stays
            // intact. Binary messages are dropped.
            if (part.MessageType == WebSocketMessageType.Text)
                session.Receive(Encoding.UTF8.GetString(buffer, 0, length));
            length = 0;
        }
    }

    public async ValueTask DisposeAsync()
    {
        // Cancelling comes first, so that the steps and conversations end and StopAsync needn't
        // wait for clients to leave. The source is disposed last because the conversations' tokens
        // are linked to it.
        _end.Cancel();
        await _steps;
        await _app.StopAsync();
        await _app.DisposeAsync();
        _end.Dispose();
    }

    /// <summary>Sends one message after the other, so that the game server never waits for a client.</summary>
    sealed class Connection(WebSocket socket, CancellationTokenSource end) : IConnection
    {
        readonly Channel<string> _waiting = Channel.CreateUnbounded<string>(new() { SingleReader = true });
        /// <summary>
        /// The characters queued or being sent. Send and SendAll can run on different threads,
        /// hence the interlocked changes.
        /// </summary>
        int _size;

        public WebSocketCloseStatus Status = WebSocketCloseStatus.NormalClosure;

        /// <summary>
        /// Over the limit, the frame is dropped and the whole conversation is cancelled. After
        /// Close, frames are silently ignored.
        /// </summary>
        public void Send(string frame)
        {
            if (Interlocked.Add(ref _size, frame.Length) <= MostWaiting)
                _waiting.Writer.TryWrite(frame);
            else
                _ = end.CancelAsync();
        }

        public void Close() => _waiting.Writer.TryComplete();

        public async Task SendAll()
        {
            try
            {
                await foreach (string frame in _waiting.Reader.ReadAllAsync(end.Token))
                {
                    await socket.SendAsync(Encoding.UTF8.GetBytes(frame), WebSocketMessageType.Text, true, end.Token);
                    Interlocked.Add(ref _size, -frame.Length);
                }
                // Answers the client's close or starts one. It only sends, because Receive is the
                // one that reads the client's answer.
                if (socket.State is WebSocketState.Open or WebSocketState.CloseReceived)
                    await socket.CloseOutputAsync(Status, null, end.Token);
                // Receive would otherwise wait without limit for a client that never answers the
                // close.
                end.CancelAfter(TimeSpan.FromSeconds(2));
            }
            catch (Exception e) when (e is OperationCanceledException or WebSocketException) { }
        }
    }
}
