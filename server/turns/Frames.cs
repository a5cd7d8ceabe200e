namespace Korvo.LocalServer;

using System.Buffers;
using System.Globalization;

/// <summary>Events as they go over the socket.</summary>
static class Frames
{
    static readonly Encoder Encoder = new();

    public static readonly string Pong = Encoder.Encode(new(EnginePacketType.PONG));

    public static string Of(RemoteEventName name, object body) =>
        body switch
        {
            Written written => written.Frame,
            State state => Of(name, SimpleBytesModel.Pack(state.Player, state.Memo)),
            SimpleBytesModel packed => Event(name, $"{{\"{nameof(packed.b)}\":[{Write(packed.b)}]}}"),
            _ => Event(name, Json.Write(body)),
        };

    /// <summary>Writes thousands of numbers without the serializer, which would box them one by one.</summary>
    static string Write(int[] numbers)
    {
        char[] text = ArrayPool<char>.Shared.Rent(numbers.Length * $"{int.MinValue},".Length);
        int length = 0;
        foreach (int number in numbers)
        {
            number.TryFormat(text.AsSpan(length), out int digits, provider: CultureInfo.InvariantCulture);
            length += digits;
            text[length++] = ',';
        }
        string written = new(text, 0, Math.Max(length - 1, 0));
        ArrayPool<char>.Shared.Return(text);
        return written;
    }

    static string Event(RemoteEventName name, string json) => Encoder.Encode(Packet.Event(name.ToString(), json));

    /// <summary>A player's whole state, which travels packed.</summary>
    public sealed record State(PlayerDTO Player, JsonMemo Memo);

    /// <summary>
    /// A large push that is the same for everybody, so that it is written and held in memory only once.
    /// </summary>
    public sealed record Written(string Frame);
}
