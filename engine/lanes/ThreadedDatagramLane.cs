using System.Net;
using System.Net.Sockets;
using System.Threading.Channels;

namespace Korvo.Engine;

/// <summary>UDP over the network. Names are looked up beside the main loop, where a dead name server holds up nobody.</summary>
public sealed class ThreadedDatagramLane : IDatagramLane
{
    const int MostWaiting = 1000;
    const long AddressAge = 10_000;

    readonly Channel<(string Host, int Port, byte[] Data)> _outbox =
        System.Threading.Channels.Channel.CreateBounded<(string, int, byte[])>(new BoundedChannelOptions(MostWaiting) { FullMode = BoundedChannelFullMode.DropWrite, SingleReader = true });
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
                if (_address != null) await _socket.SendToAsync(data, new IPEndPoint(_address, port));
            }
            catch (Exception) { _address = null; } // The line is lost; the next one looks the name up again.
        }
        _socket.Dispose();
    }

    /// <summary>Looks the name up again after ten seconds, after a failure and for another host.</summary>
    async Task Resolve(string host)
    {
        if (host == _host && _address != null && Environment.TickCount64 - _resolvedAt <= AddressAge) return;
        (_host, _address) = (host, null);
        _address = (await Dns.GetHostAddressesAsync(host, AddressFamily.InterNetwork)).FirstOrDefault();
        _resolvedAt = Environment.TickCount64;
    }

    public void Dispose() => _outbox.Writer.TryComplete();
}
