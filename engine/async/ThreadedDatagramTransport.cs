namespace Korvo.Engine;

using System.Net;
using System.Net.Sockets;
using System.Threading.Channels;

/// <summary>Sends datagrams over UDP. Host names are resolved on another thread, because that can take long.</summary>
/// <param name="lookUp">
/// Finds the addresses of a host. By default, the system's DNS. Tests use their own function.
/// </param>
public sealed class ThreadedDatagramTransport(Func<string, Task<IPAddress[]>> lookUp = null) : IDatagramTransport
{
    const int MaxUnsentDatagrams = 1000;
    const long AddressLifetimeInMilliseconds = 10_000;

    readonly Channel<(string Host, int Port, byte[] Data)> _outbox = System.Threading.Channels.Channel.CreateBounded<(
        string,
        int,
        byte[]
    )>(
        new BoundedChannelOptions(MaxUnsentDatagrams)
        {
            FullMode = BoundedChannelFullMode.DropWrite,
            SingleReader = true,
        }
    );
    readonly Socket _socket = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
    Task _sending;
    string _host;
    IPAddress _address;
    long _resolvedAt;

    public void Send(string host, int port, byte[] data)
    {
        _outbox.Writer.TryWrite((host, port, data));
        _sending ??= Task.Run(RunSendLoop);
    }

    async Task RunSendLoop()
    {
        await foreach (var (host, port, data) in _outbox.Reader.ReadAllAsync())
        {
            bool wasSent = false;
            try
            {
                await UpdateAddress(host);
                if (_address != null)
                {
                    await _socket.SendToAsync(data, new IPEndPoint(_address, port));
                    wasSent = true;
                }
            }
            catch (Exception)
            {
                _address = null; // Lets the next datagram resolve the host name again.
            }

            // If the host cannot be reached, the queued datagrams for it are dropped as well, because each would wait
            // just as long for the same error.
            while (!wasSent && _outbox.Reader.TryPeek(out var next) && (next.Host, next.Port) == (host, port))
                _outbox.Reader.TryRead(out _);
        }
        _socket.Dispose();
    }

    /// <summary>
    /// Sets the address to that of this host, or to null if it has none. A result for the same host is used for ten
    /// seconds.
    /// </summary>
    async Task UpdateAddress(string host)
    {
        bool isRecent = Environment.TickCount64 - _resolvedAt <= AddressLifetimeInMilliseconds;
        if (host == _host && _address != null && isRecent)
            return;

        var addresses =
            lookUp != null ? await lookUp(host) : await Dns.GetHostAddressesAsync(host, AddressFamily.InterNetwork);
        _host = host;
        _address = addresses.FirstOrDefault();
        _resolvedAt = Environment.TickCount64;
    }

    public void Dispose() => _outbox.Writer.TryComplete();
}
