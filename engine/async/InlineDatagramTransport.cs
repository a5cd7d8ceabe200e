namespace Korvo.Engine;

/// <summary>Passes each datagram to a function instead of sending it.</summary>
public sealed class InlineDatagramTransport(Action<string, int, byte[]> receive) : IDatagramTransport
{
    public void Send(string host, int port, byte[] data) => receive(host, port, data);

    public void Dispose() { }
}
