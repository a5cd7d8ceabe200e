/*
 * Builds a frame from left to right: type digits, attachment count for binary types, namespace,
 * id, JSON. An event without an id in the namespace "/" becomes 42["name",data].
 */
namespace Korvo.Protocol;

using System.Globalization;
using System.Text;

/// <summary>Writes packets as text frames.</summary>
public sealed class Encoder
{
    public string Encode(Packet packet)
    {
        string type = ((int)packet.enginePacketType).ToString(CultureInfo.InvariantCulture);
        if (packet.enginePacketType != EnginePacketType.MESSAGE)
            return type;
        var frame = new StringBuilder(type);
        frame.Append(CultureInfo.InvariantCulture, $"{(int)packet.socketPacketType}");
        if (packet.socketPacketType is SocketPacketType.BINARY_EVENT or SocketPacketType.BINARY_ACK)
            frame.Append(CultureInfo.InvariantCulture, $"{packet.attachments}-");
        // The default namespace is omitted, because Decoder assumes "/" without one.
        if (!string.IsNullOrEmpty(packet.nsp) && packet.nsp != "/")
            frame.Append(packet.nsp).Append(',');
        if (packet.id >= 0)
            frame.Append(CultureInfo.InvariantCulture, $"{packet.id}");
        // A null json adds nothing.
        return frame.ToString() + packet.json;
    }
}
