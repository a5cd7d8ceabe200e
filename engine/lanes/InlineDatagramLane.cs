namespace Korvo.Engine;

/// <summary>Passes each datagram to a function instead of sending it.</summary>
public sealed class InlineDatagramLane(Action<string, int, byte[]> receive) : IDatagramLane
{
    public void Send(string host, int port, byte[] data) => receive(host, port, data);

    public void Dispose() { }
}
