namespace Korvo.LocalServer;

/// <summary>Events as they go over the socket.</summary>
static class Frames
{
    static readonly Encoder Encoder = new();

    public static readonly string Pong = Encoder.Encode(new(EnginePacketType.PONG));

    public static string Of(RemoteEventName name, object body) =>
        body is Written written ? written.Frame : Encoder.Encode(Packet.Event(name.ToString(), Json.Write(body)));

    /// <summary>A large push that is the same for everybody, so that it is written and held in memory only once.</summary>
    public sealed record Written(string Frame);
}
