namespace Korvo.Protocol;

/// <summary>The parts of a text frame of the socket protocol.</summary>
public sealed class Packet
{
    public EnginePacketType enginePacketType = EnginePacketType.UNKNOWN;
    public SocketPacketType socketPacketType = SocketPacketType.UNKNOWN;
    public int attachments = -1;
    public string nsp = "/";
    public int id = -1;
    public string json;

    public Packet() { }

    public Packet(EnginePacketType enginePacketType) => this.enginePacketType = enginePacketType;

    public Packet(
        EnginePacketType enginePacketType,
        SocketPacketType socketPacketType,
        int attachments,
        string nsp,
        int id,
        string json
    )
        : this(enginePacketType)
    {
        this.socketPacketType = socketPacketType;
        this.attachments = attachments;
        this.nsp = nsp;
        this.id = id;
        this.json = json;
    }

    /// <summary>Creates the packet for an event whose record is already JSON.</summary>
    public static Packet Event(string name, string data) =>
        new(EnginePacketType.MESSAGE, SocketPacketType.EVENT, 0, "/", -1, $"[\"{name}\",{data}]");

    public override string ToString() =>
        $"[Packet: enginePacketType={enginePacketType}, socketPacketType={socketPacketType}, attachments={attachments}, nsp={nsp}, id={id}, json={json}]";
}

/// <summary>The type of a frame. Its number is the first digit of the frame.</summary>
public enum EnginePacketType
{
    UNKNOWN = -1,
    OPEN = 0,
    CLOSE = 1,
    PING = 2,
    PONG = 3,
    MESSAGE = 4,
    UPGRADE = 5,
    NOOP = 6,
}

/// <summary>The type of a message. Its number is the second digit of the frame.</summary>
public enum SocketPacketType
{
    UNKNOWN = -1,
    CONNECT = 0,
    DISCONNECT = 1,
    EVENT = 2,
    ACK = 3,
    ERROR = 4,
    BINARY_EVENT = 5,
    BINARY_ACK = 6,
    CONTROL = 7,
}
