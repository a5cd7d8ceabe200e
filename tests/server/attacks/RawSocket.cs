namespace Korvo.Tests.Server;

using System.Net;
using System.Net.Sockets;
using System.Text;
using Korvo.Game.DTO;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>
/// A connection to a server on this machine that can break the protocol, for example by not reading, or by sending only
/// a part of a message.
/// </summary>
public sealed class RawSocket : IDisposable
{
    public const string Upgrade =
        "Upgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Version: 13\r\nSec-WebSocket-Key: AAAAAAAAAAAAAAAAAAAAAA==\r\n";

    readonly Socket _socket = new(SocketType.Stream, ProtocolType.Tcp) { SendTimeout = 2000, ReceiveTimeout = 60_000 };

    public RawSocket(string address) => _socket.Connect(IPAddress.Loopback, IPEndPoint.Parse(address).Port);

    public static RawSocket OpenWebSocket(string address)
    {
        var socket = new RawSocket(address);
        socket.GetResponseStatus($"GET /socket.io/ HTTP/1.1\r\nHost: {address}\r\n{Upgrade}\r\n");
        return socket;
    }

    /// <summary>Sends the sign-in of a new guest, without waiting for the reply.</summary>
    public static RawSocket SignIn(string address)
    {
        string token = new TestClient(address).FetchToken();
        var socket = OpenWebSocket(address);
        socket.Send(RemoteEventName.login, new LoginDto { Token = token });
        return socket;
    }

    /// <summary>Whether the server has closed the connection. Discards everything that it has sent.</summary>
    public bool IsClosed
    {
        get
        {
            try
            {
                while (_socket.Poll(0, SelectMode.SelectRead))
                    if (_socket.Receive(new byte[4096]) == 0)
                        return true;
                return false;
            }
            catch (SocketException)
            {
                return true;
            }
        }
    }

    /// <summary>Sends an HTTP request, and returns the status of the reply.</summary>
    public int GetResponseStatus(string request)
    {
        Write(Encoding.UTF8.GetBytes(request));
        var reply = new byte[1024];
        return int.Parse(Encoding.UTF8.GetString(reply, 0, _socket.Receive(reply)).Split(' ')[1]);
    }

    public bool Send(RemoteEventName name, object body) => Send($"42[\"{name}\",{Json.Write(body)}]");

    /// <returns>False if the server does not accept any more data.</returns>
    public bool Send(string text, bool isFinished = true)
    {
        byte[] bytes = Encoding.UTF8.GetBytes(text);
        byte[] length = bytes.Length switch
        {
            < 126 => [(byte)(0x80 | bytes.Length)],
            < 1 << 16 => [0xFE, .. BitConverter.GetBytes(IPAddress.HostToNetworkOrder((short)bytes.Length))],
            _ => [0xFF, .. BitConverter.GetBytes(IPAddress.HostToNetworkOrder((long)bytes.Length))],
        };
        return Write([(byte)(isFinished ? 0x81 : 0x01), .. length, 0, 0, 0, 0, .. bytes]);
    }

    public bool Write(byte[] bytes)
    {
        _socket.Send(bytes, SocketFlags.None, out var error);
        return error == SocketError.Success;
    }

    public void Dispose() => _socket.Dispose();
}
