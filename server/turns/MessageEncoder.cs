namespace Korvo.LocalServer;

using System.Buffers;
using System.Globalization;

/// <summary>Writes events as text messages for the socket.</summary>
static class MessageEncoder
{
    static readonly Encoder Encoder = new();

    public static readonly string Pong = Encoder.Encode(new(EnginePacketType.PONG));

    public static string Encode(RemoteEventName name, object body) =>
        body switch
        {
            EncodedMessage written => written.Text,
            PlayerState state => Encode(name, SimpleBytesModel.Pack(state.Player, state.Cache)),
            SimpleBytesModel packed => EncodeEvent(name, $"{{\"{nameof(packed.b)}\":[{FormatNumbers(packed.b)}]}}"),
            _ => EncodeEvent(name, Json.Write(body)),
        };

    /// <summary>Writes thousands of numbers without the serializer, which would box each of them.</summary>
    static string FormatNumbers(int[] numbers)
    {
        int maxNumberLength = $"{int.MinValue},".Length;
        char[] text = ArrayPool<char>.Shared.Rent(numbers.Length * maxNumberLength);
        int length = 0;
        foreach (int number in numbers)
        {
            number.TryFormat(text.AsSpan(length), out int digits, provider: CultureInfo.InvariantCulture);
            length += digits;
            text[length++] = ',';
        }
        string written = new(text, 0, Math.Max(length - 1, 0)); // without the last comma
        ArrayPool<char>.Shared.Return(text);
        return written;
    }

    static string EncodeEvent(RemoteEventName name, string json) => Encoder.Encode(Packet.Event(name.ToString(), json));

    /// <summary>A player's complete state, which is sent compressed.</summary>
    public sealed record PlayerState(PlayerDTO Player, JsonCache Cache);

    /// <summary>A large message that is the same for all players, so that it is written and stored only once.</summary>
    public sealed record EncodedMessage(string Text);
}
