namespace Korvo.LocalServer;

/// <summary>Events as they go over the socket.</summary>
static class Frames
{
    static readonly Encoder Encoder = new();

    public static readonly string Pong = Encoder.Encode(new(EnginePacketType.PONG));

    public static string Of(RemoteEventName name, object body) => body switch
    {
        Written written => written.Frame,
        // Thousands of numbers, which the serializer would box one by one.
        SimpleBytesModel packed => Event(name, $"{{\"{nameof(packed.b)}\":[{string.Join(',', packed.b)}]}}"),
        _ => Event(name, Json.Write(body)),
    };

    static string Event(RemoteEventName name, string json) => Encoder.Encode(Packet.Event(name.ToString(), json));

    /// <summary>A large push that is the same for everybody, so that it is written and held in memory only once.</summary>
    public sealed record Written(string Frame);
}
