namespace Korvo.Engine;

/// <summary>
/// Connects sockets to a server in the same process. Messages in both directions wait until
/// <see cref="DeliverMessages"/> is called.
/// </summary>
public sealed class InlineSocketTransport(Func<string, InlineSocketTransport.InlineSocket, ISocketListener> connect)
    : ISocketTransport
{
    readonly List<InlineSocket> _sockets = [];

    public ISocket Open(string url, ISocketListener listener)
    {
        var socket = new InlineSocket(listener);
        socket.ServerListener = connect(url, socket);
        _sockets.Add(socket);
        return socket;
    }

    /// <summary>Delivers the messages that both sides have sent since the last call.</summary>
    public void DeliverMessages()
    {
        for (int i = _sockets.Count - 1; i >= 0; i--)
        {
            bool isConnected = _sockets[i].DeliverMessages();
            if (!isConnected)
                _sockets.RemoveAt(i);
        }
    }

    /// <summary>Both ends of a connection. The client uses it as its socket, the server replies through it.</summary>
    public sealed class InlineSocket(ISocketListener client) : ISocket
    {
        internal ISocketListener ServerListener;
        readonly Queue<string> _toServer = [];
        readonly Queue<string> _toClient = [];
        bool _isOpen;
        bool _isClosing;
        string _error;

        public void Send(string text)
        {
            if (!_isClosing)
                _toServer.Enqueue(text);
        }

        public void Close() => _isClosing = true;

        public void SendToClient(string text)
        {
            if (!_isClosing)
                _toClient.Enqueue(text);
        }

        /// <summary>Simulates a network failure. Messages that were not delivered yet are lost.</summary>
        public void Abort(string error = "connection lost")
        {
            _error = error;
            _isClosing = true;
            _toServer.Clear();
            _toClient.Clear();
        }

        /// <summary>Returns false when the connection has ended.</summary>
        internal bool DeliverMessages()
        {
            if (ServerListener == null)
            {
                client.OnClosed("connection refused");
                return false;
            }

            if (!_isOpen && !_isClosing)
            {
                _isOpen = true;
                ServerListener.OnOpened();
                client.OnOpened();
            }
            if (!_isOpen)
                _toServer.Clear(); // Closed before the connection was made.

            // A listener can abort the connection, which empties both queues.
            for (int left = _toServer.Count; left > 0 && _toServer.Count > 0; left--)
                ServerListener.OnReceived(_toServer.Dequeue());
            for (int left = _toClient.Count; left > 0 && _toClient.Count > 0; left--)
                client.OnReceived(_toClient.Dequeue());

            bool hasMessages = _toServer.Count + _toClient.Count > 0;
            if (!_isClosing || hasMessages)
                return true;

            ServerListener.OnClosed(_error);
            client.OnClosed(_error);
            return false;
        }
    }
}
