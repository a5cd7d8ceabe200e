namespace Korvo.Engine;

using System.Net.WebSockets;
using System.Text;
using System.Threading.Channels;

/// <summary>
/// Sends text messages over WebSockets. Each connection has a queue and a single task that sends, so that any thread
/// can add messages.
/// </summary>
public sealed class ThreadedSocketTransport : ISocketTransport
{
    public ISocket Open(string url, ISocketListener listener) => new WebSocketConnection(url, listener);

    sealed class WebSocketConnection : ISocket
    {
        const int MaxMessageBytes = 64 * 1024 * 1024;

        /// <summary>The connection is closed if more messages wait: the server has stopped reading then.</summary>
        const int MaxUnsentMessages = 10_000;

        readonly ISocketListener _listener;
        readonly ClientWebSocket _socket = new() { Options = { Proxy = new SystemProxy() } };
        readonly Channel<string> _outbox = System.Threading.Channels.Channel.CreateBounded<string>(
            new BoundedChannelOptions(MaxUnsentMessages) { SingleReader = true }
        );
        readonly CancellationTokenSource _cancellation = new();

        public WebSocketConnection(string url, ISocketListener listener)
        {
            _listener = listener;
            _ = Task.Run(() => RunConnection(url));
        }

        public void Send(string text)
        {
            if (!_outbox.Writer.TryWrite(text))
                Close();
        }

        /// <summary>
        /// Closes the connection after the queued messages have been sent. After two seconds it is cancelled, because
        /// the server may not answer.
        /// </summary>
        public void Close()
        {
            if (_outbox.Writer.TryComplete())
                _cancellation.CancelAfter(TimeSpan.FromSeconds(2));
        }

        async Task RunConnection(string url)
        {
            string error = null;
            try
            {
                using (var connecting = CancellationTokenSource.CreateLinkedTokenSource(_cancellation.Token))
                {
                    connecting.CancelAfter(TimeSpan.FromSeconds(15));
                    await _socket.ConnectAsync(new Uri(url), connecting.Token);
                }
                _listener.OnOpened();

                var sending = RunSendLoop();
                await RunReceiveLoop();
                Close(); // Ends the send loop when it has sent the queued messages.
                await sending;
            }
            catch (Exception e)
            {
                error = e.Message;
            }
            _outbox.Writer.TryComplete(); // Also ends the send loop after an error.
            _socket.Dispose();
            _listener.OnClosed(error);
        }

        async Task RunSendLoop()
        {
            try
            {
                // WaitAsync is needed because the system does not always end a cancelled call.
                var cancellationToken = _cancellation.Token;
                await foreach (string text in _outbox.Reader.ReadAllAsync(cancellationToken))
                {
                    byte[] bytes = Encoding.UTF8.GetBytes(text);
                    await _socket
                        .SendAsync(bytes, WebSocketMessageType.Text, endOfMessage: true, cancellationToken)
                        .WaitAsync(cancellationToken);
                }
                await _socket
                    .CloseOutputAsync(WebSocketCloseStatus.NormalClosure, statusDescription: null, cancellationToken)
                    .WaitAsync(cancellationToken);
            }
            catch (Exception) when (_socket.State != WebSocketState.Open || _cancellation.IsCancellationRequested)
            {
                // The connection has ended. RunReceiveLoop notices that too, and RunConnection reports it.
            }
        }

        async Task RunReceiveLoop()
        {
            var message = new MemoryStream();
            var buffer = new byte[64 * 1024];
            while (true)
            {
                // WaitAsync is needed because the system does not always end a cancelled call.
                var part = await _socket
                    .ReceiveAsync(buffer.AsMemory(), _cancellation.Token)
                    .AsTask()
                    .WaitAsync(_cancellation.Token);
                if (part.MessageType == WebSocketMessageType.Close)
                    return;

                message.Write(buffer, 0, part.Count);
                if (message.Length > MaxMessageBytes)
                    throw new InvalidDataException("The received message is too long.");
                if (!part.EndOfMessage)
                    continue;

                // Listeners only receive text, so a binary message is dropped.
                if (part.MessageType == WebSocketMessageType.Text)
                    _listener.OnReceived(Encoding.UTF8.GetString(message.GetBuffer(), 0, (int)message.Length));
                message.SetLength(0);
            }
        }
    }
}
