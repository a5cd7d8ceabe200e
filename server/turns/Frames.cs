namespace Korvo.LocalServer;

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
            SimpleBytesModel packed => Event(name, $"{{\"{nameof(packed.b)}\":[{Write(packed.b)}]}}"),
            _ => Event(name, Json.Write(body)),
        };

    /// <summary>Thousands of numbers, which the serializer would box one by one.</summary>
    static string Write(int[] numbers)
    {
        var text = new System.Text.StringBuilder();
        foreach (int number in numbers)
            text.Append(CultureInfo.InvariantCulture, $"{number},");
        return text.ToString(0, Math.Max(text.Length - 1, 0));
    }

    static string Event(RemoteEventName name, string json) => Encoder.Encode(Packet.Event(name.ToString(), json));

    /// <summary>
    /// A large push that is the same for everybody, so that it is written and held in memory only once.
    /// </summary>
    public sealed record Written(string Frame);
}
