/*
 * Reads a frame from left to right into a Packet, with one index that moves past each optional
 * part: type digits, namespace, id, JSON. A part that is absent keeps the default of Packet. For
 * example, 42/a,7["x"] gives MESSAGE, EVENT, "/a", 7 and ["x"].
 */
namespace Korvo.Protocol;

using System.Globalization;

/// <summary>Parses text frames.</summary>
public sealed class Decoder
{
    /// <summary>The maximum length of a frame in characters, several times that of the largest configuration.</summary>
    public const int MaxLength = 64 << 20;

    /// <exception cref="SocketProtocolError">The frame is malformed or too long.</exception>
    public Packet Decode(string frame)
    {
        if (string.IsNullOrEmpty(frame) || frame.Length > MaxLength || !char.IsAsciiDigit(frame[0]))
            throw CreateException(frame);

        var packet = new Packet((EnginePacketType)(frame[0] - '0'));
        var at = 1;
        if (packet.enginePacketType == EnginePacketType.MESSAGE)
        {
            if (frame.Length < 2 || !char.IsAsciiDigit(frame[1]))
                throw CreateException(frame);
            packet.socketPacketType = (SocketPacketType)(frame[1] - '0');
            at = 2;
        }

        if (at < frame.Length && frame[at] == '/')
        {
            var end = frame.IndexOf(',', at);
            if (end < 0)
                end = frame.Length;
            packet.nsp = frame[at..end];
            // Without a comma, this is one past the end of the frame, so the checks below must
            // compare before they index.
            at = end + 1;
        }

        int idEnd = at;
        while (idEnd < frame.Length && char.IsAsciiDigit(frame[idEnd]))
            idEnd++;
        if (idEnd > at && packet.enginePacketType == EnginePacketType.MESSAGE)
        {
            var number = frame.AsSpan(at, idEnd - at);
            // Digits alone can still exceed the range of int, and such a frame is rejected.
            if (!int.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out packet.id))
                throw CreateException(frame);
            at = idEnd;
        }

        // Other types keep a null json, and the rest of their text is ignored.
        if (at < frame.Length && packet.socketPacketType == SocketPacketType.EVENT)
            packet.json = frame[at..];
        return packet;
    }

    static SocketProtocolError CreateException(string frame) =>
        new("Packet decoding failed: " + SocketProtocolError.GetExcerpt(frame));
}
