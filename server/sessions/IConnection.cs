namespace Korvo.LocalServer;

/// <summary>The server's way back to a client: a real socket in the program, a queue in a test.</summary>
public interface IConnection
{
    void Send(OutgoingMessage message);

    /// <summary>Ends the connection after what was sent has gone out.</summary>
    void Close();
}
