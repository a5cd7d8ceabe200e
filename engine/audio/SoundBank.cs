namespace Korvo.Engine;

using System.Buffers.Binary;
using System.Text.Json;

/// <summary>A file with a list of sound events, followed by their recordings.</summary>
public sealed class SoundBank
{
    public const string Extension = ".bank";
    const uint Mark = 0x4B534E32;
    const int HeadLength = 8;

    /// <summary>The sounds that were created from this bank and not released yet.</summary>
    internal readonly List<Sound> Sounds = [];

    SoundBank(SoundEvent[] events, byte[] bytes, int recordings)
    {
        Events = events;
        Bytes = bytes;
        Recordings = recordings;
    }

    public IReadOnlyList<SoundEvent> Events { get; }
    internal byte[] Bytes { get; }

    /// <summary>The offset of the recordings in <see cref="Bytes"/>.</summary>
    internal int Recordings { get; }

    public static byte[] Write(IEnumerable<SoundEvent> events, ReadOnlySpan<byte> recordings)
    {
        byte[] list = JsonSerializer.SerializeToUtf8Bytes(events);
        var bytes = new byte[HeadLength + list.Length + recordings.Length];
        BinaryPrimitives.WriteUInt32BigEndian(bytes, Mark);
        BinaryPrimitives.WriteInt32BigEndian(bytes.AsSpan(4), list.Length);
        list.CopyTo(bytes, HeadLength);
        recordings.CopyTo(bytes.AsSpan(HeadLength + list.Length));
        return bytes;
    }

    /// <exception cref="ContentException">The file is damaged.</exception>
    public static SoundBank Read(string name, byte[] bytes)
    {
        try
        {
            if (bytes.Length < HeadLength || BinaryPrimitives.ReadUInt32BigEndian(bytes) != Mark)
                throw new InvalidDataException();
            int start = checked(HeadLength + BinaryPrimitives.ReadInt32BigEndian(bytes.AsSpan(4)));
            var events = JsonSerializer.Deserialize<SoundEvent[]>(bytes.AsSpan(HeadLength..start));
            foreach (var take in events.SelectMany(e => e.Takes))
                if (take.Start < 0 || take.Length <= 0 || take.Bytes > bytes.Length - start - take.Start)
                    throw new InvalidDataException();
            return new(events, bytes, start);
        }
        catch (Exception e) // Damaged data can cause any exception.
        {
            throw new ContentException($"The sound bank \"{name}\" is damaged.", e);
        }
    }
}
