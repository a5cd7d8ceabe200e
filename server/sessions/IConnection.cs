namespace Korvo.LocalServer;

/// <summary>Sends messages to one client. The program uses a real socket, and tests use a queue.</summary>
public interface IConnection
{
    void Send(OutgoingMessage message);

    /// <summary>Closes the connection after all queued messages are sent.</summary>
    void Close();
}
