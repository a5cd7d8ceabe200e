namespace Korvo.Logging;

using System.Text;
using Korvo.Engine;

/// <summary>Sends datagrams to the log collector. The game does not notice if the server cannot be reached.</summary>
public static class Udpclient
{
    // The default address, until the log configuration or the realm sets another one.
    static string serverIpAddress = "localhost";
    static int port = 40100;

    /// <summary>The address as "host:port". Invalid values are ignored, and the old address stays.</summary>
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

    public static void Send(string msg) =>
        AsyncServices.Datagram.Send(serverIpAddress, port, Encoding.UTF8.GetBytes(msg));
}
