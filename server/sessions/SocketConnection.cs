namespace Korvo.LocalServer;

using System.Net.WebSockets;
using System.Text;
using System.Threading.Channels;

/// <summary>
/// A real socket. It sends one message after the other, so that the game server never waits for a client,
/// and holds only so much for one who does not finish his messages or does not read the answers.
/// </summary>
sealed class SocketConnection(WebSocket socket, CancellationTokenSource end) : IConnection
{
    /// <summary>In bytes: room for a sign-in.</summary>
    const int LongestOfStrangers = 8 << 10;

    /// <summary>In bytes: room for the sale of some ten thousand items.</summary>
    const int LongestOfPlayers = 256 << 10;

    /// <summary>While more characters wait to go out, the client's requests wait too.</summary>
    const int Backlog = 128 << 10;

    /// <summary>A connection for which more characters wait is given up.</summary>
    const int MostWaiting = 16 << 20;

    const int Piece = 32 << 10;

    static readonly TimeSpan TimeToRead = TimeSpan.FromSeconds(20);
    static readonly TimeSpan TimeToLeave = TimeSpan.FromSeconds(1);
    static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(5);

    readonly Channel<Frame> _waiting = Channel.CreateUnbounded<Frame>(new() { SingleReader = true });
    readonly byte[] _usual = new byte[2 << 10];
    WebSocketCloseStatus _status = WebSocketCloseStatus.NormalClosure;
    int _size;

    public void Send(Frame frame)
    {
        if (Interlocked.Add(ref _size, frame.Size) <= MostWaiting)
            _waiting.Writer.TryWrite(frame);
        else
            _ = end.CancelAsync();
    }

    public void Close()
    {
        if (_waiting.Writer.TryComplete())
            end.CancelAfter(TimeToLeave);
    }

    /// <summary>The next text message; null when the client has said goodbye or sent more than it may.</summary>
    public async Task<string?> Receive(bool isSignedIn)
    {
        while (Volatile.Read(ref _size) > Backlog)
            await Task.Delay(Pause, end.Token);
        var buffer = _usual;
        var length = 0;
        while (true)
        {
            if (length == (isSignedIn ? LongestOfPlayers : LongestOfStrangers))
            {
                _status = WebSocketCloseStatus.MessageTooBig;
                return null;
            }
            if (length == buffer.Length)
                Array.Resize(ref buffer, length * 2);
            var part = await socket.ReceiveAsync(buffer.AsMemory(length), end.Token);
            if (part.MessageType == WebSocketMessageType.Close)
                return null;
            length += part.Count;
            if (!part.EndOfMessage)
                continue;
            if (part.MessageType == WebSocketMessageType.Text)
                return Encoding.UTF8.GetString(buffer, 0, length);
            length = 0;
        }
    }

    public async Task SendAll()
    {
        try
        {
            await foreach (var frame in _waiting.Reader.ReadAllAsync(end.Token))
            {
                string text = frame.Text;
                Interlocked.Add(ref _size, text.Length - frame.Size);
                await SendInPieces(text);
                Interlocked.Add(ref _size, -text.Length);
            }
            if (socket.State is WebSocketState.Open or WebSocketState.CloseReceived)
                await socket.CloseOutputAsync(_status, null, end.Token);
        }
        catch (Exception e)
        {
            await end.CancelAsync();
            if (e is not (OperationCanceledException or WebSocketException or TimeoutException))
                throw;
        }
    }

    /// <summary>
    /// Sends a frame in pieces, so that the configuration is not held once more for each client who is slow to take it.
    /// </summary>
    async Task SendInPieces(string frame)
    {
        for (int from = 0, to; from < frame.Length; from = to)
        {
            to = Math.Min(from + Piece, frame.Length);
            if (to < frame.Length && char.IsLowSurrogate(frame[to]))
                to++;
            var sending = socket.SendAsync(
                Encoding.UTF8.GetBytes(frame, from, to - from),
                WebSocketMessageType.Text,
                to == frame.Length,
                end.Token
            );
            await sending.WaitAsync(TimeToRead);
        }
    }
}
