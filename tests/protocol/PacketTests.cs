/*
 * Checks the text frames of the socket in both directions: Encoder turns a Packet into a frame,
 * while Decoder cuts the JSON out of a frame and Parser splits it into the name and data of an
 * event. A frame starts with the digit of the engine type. A message (4) goes on with the socket
 * type, an optional namespace with a comma, an optional id and the JSON.
 */
namespace Korvo.Tests.Protocol;

using Korvo.Protocol;

public sealed class PacketTests
{
    [Fact]
    public void Packets_are_encoded_as_text_frames()
    {
        var encoder = new Encoder();
        Assert.Equal("2", encoder.Encode(new(EnginePacketType.PING)));
        Assert.Equal("""42["time",{"ID":1}]""", encoder.Encode(Packet.Event("time", """{"ID":1}""")));

        var goodbye = new Packet(
            EnginePacketType.MESSAGE,
            SocketPacketType.DISCONNECT,
            attachments: 0,
            nsp: "/", // the default, which is left out
            id: -1, // none
            json: ""
        );
        Assert.Equal("41", encoder.Encode(goodbye));

        var numbered = new Packet(
            EnginePacketType.MESSAGE,
            SocketPacketType.EVENT,
            attachments: 0,
            nsp: "/city",
            id: 7,
            json: "[]"
        );
        Assert.Equal("42/city,7[]", encoder.Encode(numbered));
    }

    /// <summary>
    /// The namespace and the id 17 do not reach the event. The data stays JSON text, so commas
    /// inside it must not split it.
    /// </summary>
    [Theory]
    [InlineData("""42["chat",{"a":[1,2],"b":"x,y"}]""", "chat", """{"a":[1,2],"b":"x,y"}""")]
    [InlineData("""42/city,17["chat",{}]""", "chat", "{}")]
    [InlineData("""42["kick_by_device"]""", "kick_by_device", null)]
    public void Event_frames_are_decoded(string frame, string name, string data) =>
        Assert.Equal(new SocketEvent(name, data), new Parser().Parse(new Decoder().Decode(frame).json));

    /// <summary>
    /// These are no errors: a null json is how a caller tells them from events.
    /// </summary>
    [Theory]
    [InlineData("2")]
    [InlineData("3probe")]
    [InlineData("""0{"sid":"a"}""")]
    [InlineData("40")]
    [InlineData("""43["a"]""")]
    [InlineData("42")]
    public void Other_frames_contain_no_event(string frame) => Assert.Null(new Decoder().Decode(frame).json);

    /// <summary>
    /// Either Decoder or Parser may refuse. The id 99999999999 is too large for an int, and "42[]"
    /// is an event without a name.
    /// </summary>
    [Theory]
    [InlineData(null)]
    [InlineData("")]
    [InlineData("4")]
    [InlineData("4x")]
    [InlineData("hello")]
    [InlineData("""4299999999999["a"]""")]
    [InlineData("42[]")]
    [InlineData("42[,]")]
    [InlineData("""42[""]""")]
    [InlineData("""42["",{}]""")]
    [InlineData("""42["chat",{}""")]
    [InlineData("""42{"chat",{}]""")]
    [InlineData("42x")]
    public void Malformed_frames_are_refused(string frame) =>
        Assert.Throws<SocketProtocolError>(() => new Parser().Parse(new Decoder().Decode(frame).json));

    [Fact]
    public void An_oversized_frame_is_refused_and_not_repeated_in_the_error()
    {
        // Only its length is wrong, by one character.
        string frame = """42["chat",""".PadRight(Decoder.MaxLength, '1') + "]";

        // The padding fills the frame up to MaxLength, and the bracket is the one character too
        // many. The ones form a number, so the JSON itself is valid.
        var error = Assert.Throws<SocketProtocolError>(() => new Decoder().Decode(frame));
        Assert.True(error.Message.Length < 1000);
    }
}
