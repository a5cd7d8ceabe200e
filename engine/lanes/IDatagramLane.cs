namespace Korvo.Engine;

/// <summary>Sends datagrams that nobody waits for: what cannot be sent is lost.</summary>
public interface IDatagramLane : IDisposable
{
    /// <summary>Returns at once, whatever the network does.</summary>
    void Send(string host, int port, byte[] data);
}
