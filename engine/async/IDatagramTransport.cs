namespace Korvo.Engine;

/// <summary>Sends datagrams without confirmation. A datagram that cannot be sent is lost.</summary>
public interface IDatagramTransport : IDisposable
{
    /// <summary>Returns at once, without waiting for the network.</summary>
    void Send(string host, int port, byte[] data);
}
