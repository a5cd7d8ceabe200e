namespace Korvo.Engine;

/// <summary>Sends datagrams without confirmation. If one cannot be sent, it is lost.</summary>
public interface IDatagramTransport : IDisposable
{
    /// <summary>Returns at once, without waiting for the network.</summary>
    void Send(string host, int port, byte[] data);
}
