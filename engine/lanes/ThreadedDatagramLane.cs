namespace Korvo.Engine;

using System.Net;
using System.Net.Sockets;
using System.Threading.Channels;

/// <summary>
/// UDP over the network. Names are looked up beside the main loop, where a dead name server holds up nobody.
/// </summary>
/// <param name="lookUp">Finds the addresses of a host; the system's name service unless a test brings its own.</param>
public sealed class ThreadedDatagramLane(Func<string, Task<IPAddress[]>> lookUp = null) : IDatagramLane
{
    const int MostWaiting = 1000;
    const long AddressAge = 10_000;

    readonly Channel<(string Host, int Port, byte[] Data)> _outbox = System.Threading.Channels.Channel.CreateBounded<(
        string,
        int,
        byte[]
    )>(new BoundedChannelOptions(MostWaiting) { FullMode = BoundedChannelFullMode.DropWrite, SingleReader = true });
    readonly Socket _socket = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
    Task _sending;
    string _host;
    IPAddress _address;
    long _resolvedAt;

    public void Send(string host, int port, byte[] data)
    {
        _outbox.Writer.TryWrite((host, port, data));
        _sending ??= Task.Run(SendAll);
    }

    async Task SendAll()
    {
        await foreach (var (host, port, data) in _outbox.Reader.ReadAllAsync())
        {
            try
            {
                await Resolve(host);
                if (_address != null)
                    await _socket.SendToAsync(data, new IPEndPoint(_address, port));
            }
            catch (Exception)
            {
                _address = null;
            }
            // The line is lost, and so are those that came while it waited: each would wait as long. A later one looks
            // the name up again.
            while (_address == null && _outbox.Reader.TryPeek(out var next) && (next.Host, next.Port) == (host, port))
                _outbox.Reader.TryRead(out _);
        }
        _socket.Dispose();
    }

    /// <summary>Looks the name up again after ten seconds, after a failure and for another host.</summary>
    async Task Resolve(string host)
    {
        if (host == _host && _address != null && Environment.TickCount64 - _resolvedAt <= AddressAge)
            return;
        _host = host;
        _address = null;
        _address = (
            await (lookUp?.Invoke(host) ?? Dns.GetHostAddressesAsync(host, AddressFamily.InterNetwork))
        ).FirstOrDefault();
        _resolvedAt = Environment.TickCount64;
    }

    public void Dispose() => _outbox.Writer.TryComplete();
}
