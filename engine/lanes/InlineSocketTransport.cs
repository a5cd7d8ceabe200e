namespace Korvo.Engine;

/// <summary>
/// Connects sockets to a server in the same process. Messages in both directions wait until
/// <see cref="DeliverMessages"/> is called.
/// </summary>
public sealed class InlineSocketTransport(Func<string, InlineSocketTransport.Link, ISocketListener> connect)
    : ISocketTransport
{
    readonly List<Link> _sockets = [];

    public ISocket Open(string url, ISocketListener listener)
    {
        var link = new Link(listener);
        link.Peer = connect(url, link);
        _sockets.Add(link);
        return link;
    }

    /// <summary>Delivers the messages that both sides have sent since the last call.</summary>
    public void DeliverMessages()
    {
        for (int i = _sockets.Count - 1; i >= 0; i--)
            if (!_sockets[i].DeliverMessages())
                _sockets.RemoveAt(i);
    }

    /// <summary>Both ends of a connection. The client uses it as its socket, the server replies through it.</summary>
    public sealed class Link(ISocketListener client) : ISocket
    {
        internal ISocketListener Peer;
        readonly Queue<string> _toPeer = [];
        readonly Queue<string> _toClient = [];
        bool _isOpen;
        bool _isClosing;
        string _error;

        public void Send(string text)
        {
            if (!_isClosing)
                _toPeer.Enqueue(text);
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
            _toPeer.Clear();
            _toClient.Clear();
        }

        internal bool DeliverMessages()
        {
            if (Peer == null)
            {
                client.Closed("connection refused");
                return false;
            }
            if (!_isOpen && !_isClosing)
            {
                _isOpen = true;
                Peer.Opened();
                client.Opened();
            }
            if (!_isOpen)
                _toPeer.Clear(); // Closed before the connection was made.
            for (int left = _toPeer.Count; left > 0 && _toPeer.Count > 0; left--)
                Peer.Received(_toPeer.Dequeue());
            for (int left = _toClient.Count; left > 0 && _toClient.Count > 0; left--)
                client.Received(_toClient.Dequeue());
            if (!_isClosing || _toPeer.Count + _toClient.Count > 0)
                return true;
            Peer.Closed(_error);
            client.Closed(_error);
            return false;
        }
    }
}
