namespace Korvo.LocalServer;

using System.Net.WebSockets;
using System.Text;
using System.Threading.Channels;

/// <summary>
/// A real web socket. Messages are queued and sent one after the other, so that the game server never waits for a
/// client. The size of unfinished and unsent messages is limited.
/// </summary>
sealed class SocketConnection(WebSocket socket, CancellationTokenSource cancellation) : IConnection
{
    /// <summary>In bytes: enough for a sign-in.</summary>
    const int MaxAnonymousMessageSize = 8 << 10;

    /// <summary>In bytes: enough to sell some ten thousand items at once.</summary>
    const int MaxPlayerMessageSize = 256 << 10;

    /// <summary>In characters. While more are waiting to be sent, the client's requests are not read.</summary>
    const int MaxBacklogSize = 128 << 10;

    /// <summary>In characters. If more are waiting to be sent, the connection is closed.</summary>
    const int MaxQueuedSize = 16 << 20;

    const int ChunkSize = 32 << 10;

    static readonly TimeSpan SendTimeout = TimeSpan.FromSeconds(20);
    static readonly TimeSpan CloseTimeout = TimeSpan.FromSeconds(1);
    static readonly TimeSpan PollInterval = TimeSpan.FromMilliseconds(5);

    readonly Channel<OutgoingMessage> _queue = Channel.CreateUnbounded<OutgoingMessage>(new() { SingleReader = true });
    readonly byte[] _buffer = new byte[2 << 10];
    WebSocketCloseStatus _status = WebSocketCloseStatus.NormalClosure;
    int _queuedSize;

    public void Send(OutgoingMessage message)
    {
        int queuedSize = Interlocked.Add(ref _queuedSize, message.Size);
        if (queuedSize <= MaxQueuedSize)
            _queue.Writer.TryWrite(message);
        else
            _ = cancellation.CancelAsync(); // ends the connection, but the game must not wait for that
    }

    public void Close()
    {
        if (_queue.Writer.TryComplete())
            cancellation.CancelAfter(CloseTimeout);
    }

    /// <summary>The next text message; null if the client has closed the connection or has sent too much.</summary>
    public async Task<string?> Receive(bool allowsLargeMessages)
    {
        // A client that does not read its replies cannot send more requests.
        while (Volatile.Read(ref _queuedSize) > MaxBacklogSize)
            await Task.Delay(PollInterval, cancellation.Token);

        int maxSize = allowsLargeMessages ? MaxPlayerMessageSize : MaxAnonymousMessageSize;
        var buffer = _buffer;
        int length = 0;
        while (true)
        {
            // The buffer starts with 2 KB and doubles, so it reaches both maximum sizes exactly.
            if (length == maxSize)
            {
                _status = WebSocketCloseStatus.MessageTooBig;
                return null;
            }
            if (length == buffer.Length)
                Array.Resize(ref buffer, length * 2);

            var part = await socket.ReceiveAsync(buffer.AsMemory(length), cancellation.Token);
            if (part.MessageType == WebSocketMessageType.Close)
                return null;
            length += part.Count;
            if (!part.EndOfMessage)
                continue;

            if (part.MessageType == WebSocketMessageType.Text)
                return Encoding.UTF8.GetString(buffer, 0, length);
            length = 0; // ignores a binary message
        }
    }

    public async Task SendAll()
    {
        try
        {
            await foreach (var message in _queue.Reader.ReadAllAsync(cancellation.Token))
            {
                // Large messages are only serialized here. Until then, their size is an estimate.
                string text = message.Text;
                int estimationError = text.Length - message.Size;
                Interlocked.Add(ref _queuedSize, estimationError);
                await SendInChunks(text);
                Interlocked.Add(ref _queuedSize, -text.Length);
            }
            if (socket.State is WebSocketState.Open or WebSocketState.CloseReceived)
                await socket.CloseOutputAsync(_status, statusDescription: null, cancellation.Token);
        }
        catch (Exception e)
        {
            await cancellation.CancelAsync(); // also ends Receive
            bool isConnectionLost = e is OperationCanceledException or WebSocketException or TimeoutException;
            if (!isConnectionLost)
                throw;
        }
    }

    /// <summary>
    /// Sends a message in chunks, so that the server does not keep a second copy of all of it while a slow client reads.
    /// </summary>
    async Task SendInChunks(string message)
    {
        for (int from = 0, to; from < message.Length; from = to)
        {
            to = Math.Min(from + ChunkSize, message.Length);
            bool splitsCharacter = to < message.Length && char.IsLowSurrogate(message[to]);
            if (splitsCharacter)
                to++;

            var sending = socket.SendAsync(
                Encoding.UTF8.GetBytes(message, from, to - from),
                WebSocketMessageType.Text,
                endOfMessage: to == message.Length,
                cancellation.Token
            );
            await sending.WaitAsync(SendTimeout);
        }
    }
}
