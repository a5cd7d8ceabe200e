namespace Korvo.Logging;

using System.Text;
using Korvo.Engine;

/// <summary>
/// Knows where the log collector is and sends it datagrams. A collector that cannot be reached costs the game nothing.
/// </summary>
public static class Udpclient
{
    // Where lines go until the log configuration or the realm names a collector.
    static string serverIpAddress = "localhost";
    static int port = 40100;

    /// <summary>
    /// Host and port, joined by a colon. Anything else is ignored: the address comes from outside, and the old one
    /// still works.
    /// </summary>
    public static string Host
    {
        set
        {
            var parts = value?.Split(':');
            if (parts is not [{ Length: > 0 }, var number] || !ushort.TryParse(number, out ushort newPort))
                return;
            serverIpAddress = parts[0];
            port = newPort;
        }
    }

    public static void Send(string msg) => Lanes.Datagram.Send(serverIpAddress, port, Encoding.UTF8.GetBytes(msg));
}
