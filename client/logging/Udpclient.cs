namespace Korvo.Logging;

using System.Text;
using Korvo.Engine;

/// <summary>
/// Sends datagrams to the log collector. There are no replies, so an unreachable server does not cause errors.
/// </summary>
public static class Udpclient
{
    // The default address, until the log configuration or the realm sets another one.
    static string serverIpAddress = "localhost";
    static int port = 40100;

    /// <summary>The address as "host:port". Invalid values are ignored.</summary>
    public static string Host
    {
        set
        {
            string[] parts = value?.Split(':') ?? [];
            if (parts.Length != 2 || parts[0] == "" || !ushort.TryParse(parts[1], out ushort newPort))
                return;

            serverIpAddress = parts[0];
            port = newPort;
        }
    }

    public static void Send(string msg) =>
        AsyncServices.Datagram.Send(serverIpAddress, port, Encoding.UTF8.GetBytes(msg));
}
