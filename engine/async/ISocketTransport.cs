namespace Korvo.Engine;

/// <summary>Opens connections for text messages.</summary>
public interface ISocketTransport
{
    /// <summary>
    /// Starts to connect and returns at once. <see cref="ISocketListener.OnClosed"/> is called exactly once, also if no
    /// connection could be made.
    /// </summary>
    ISocket Open(string url, ISocketListener listener);
}

/// <summary>One connection. Its methods may be called from any thread.</summary>
public interface ISocket
{
    void Send(string text);
    void Close();
}

/// <summary>Receives the events of a connection, one at a time, but not always on the main thread.</summary>
public interface ISocketListener
{
    void OnOpened();
    void OnReceived(string text);

    /// <summary>The connection has ended. The error is null if one side has closed it normally.</summary>
    void OnClosed(string error);
}
