namespace Korvo.Tests.Server;

/// <summary>
/// Damages valid packets in ways that have broken parsers before. The same seed always creates the same packets.
/// </summary>
public sealed class PacketMutator(int seed)
{
    static readonly string[] InvalidFragments =
    [
        "",
        "\"",
        "\\",
        "{",
        "}",
        "[",
        "]",
        ",",
        ":",
        "null",
        "true",
        "0",
        "-1",
        "1e999",
        "99999999999999999999",
        "NaN",
        "\0",
        "\uD800",
        "é",
        "\"\\u0000\"",
        "[]",
        "{}",
        "{\"ID\":",
        "\"ID\":\"x\"",
        "\"DataType\":{}",
        "\"$type\":\"System.Object\"",
        "/*",
        "'",
        "42[",
        "\r\n",
        new('[', 5000),
        new('9', 5000),
    ];

    readonly Random _random = new(seed);

    /// <param name="packets">Valid examples. One of them is damaged in one to four places.</param>
    public string Mutate(IReadOnlyList<string> packets)
    {
        string packet = PickRandom(packets);
        for (int times = _random.Next(1, 5); times > 0; times--)
        {
            int from = _random.Next(packet.Length + 1);
            int to = from + _random.Next(Math.Min(packet.Length - from, 12) + 1);
            packet = _random.Next(5) switch
            {
                0 => packet[..from],
                1 => packet[..from] + packet[to..],
                2 => packet[..to] + packet[from..],
                3 => packet[..from] + (char)_random.Next(1, 0x180) + packet[to..],
                _ => packet[..from] + PickRandom(InvalidFragments) + packet[to..],
            };
        }
        return packet;
    }

    T PickRandom<T>(IReadOnlyList<T> items) => items[_random.Next(items.Count)];
}
