namespace Korvo.Engine;

/// <summary>Opens sockets that carry text messages.</summary>
public interface ISocketLane
{
    /// <summary>
    /// Starts to connect and returns at once. The listener hears exactly one <see cref="ISocketListener.Closed"/> at
    /// the end, also when no connection came about.
    /// </summary>
    ISocket Open(string url, ISocketListener listener);
}

/// <summary>One connection. Its methods may be called from any thread.</summary>
public interface ISocket
{
    void Send(string text);
    void Close();
}

/// <summary>
/// Hears what happens on a socket, possibly on another thread than the main one, but never two things at a time.
/// </summary>
public interface ISocketListener
{
    void Opened();
    void Received(string text);

    /// <summary>
    /// The connection has ended; <paramref name="error"/> is null when one of the two sides closed it as usual.
    /// </summary>
    void Closed(string error);
}
