/*
 * Packs sound events and their recordings into one byte array and reads them back. Serialize
 * writes a header of signature and list length, then the events as JSON, then the recordings.
 * Deserialize checks these in the same order and keeps the whole array, from which SoundReader
 * later decodes samples at RecordingsOffset plus the start of a take.
 */
namespace Korvo.Engine;

using System.Buffers.Binary;
using System.Text.Json;

/// <summary>A file with a list of sound events, followed by their recordings.</summary>
public sealed class SoundBank
{
    public const string Extension = ".bank";
    const uint Signature = 0x4B534E32; // "KSN2"
    const int HeaderLength = 8;

    /// <summary>The sounds that were created from this bank and not released yet.</summary>
    internal readonly List<Sound> Sounds = [];

    SoundBank(SoundEvent[] events, byte[] bytes, int recordingsOffset)
    {
        Events = events;
        // Kept without a copy, so the caller must not change the array afterwards.
        Bytes = bytes;
        RecordingsOffset = recordingsOffset;
    }

    public IReadOnlyList<SoundEvent> Events { get; }
    internal byte[] Bytes { get; }

    /// <summary>The offset of the recordings in <see cref="Bytes"/>.</summary>
    internal int RecordingsOffset { get; }

    public static byte[] Serialize(IEnumerable<SoundEvent> events, ReadOnlySpan<byte> recordings)
    {
        byte[] list = JsonSerializer.SerializeToUtf8Bytes(events);
        var bytes = new byte[HeaderLength + list.Length + recordings.Length];
        BinaryPrimitives.WriteUInt32BigEndian(bytes, Signature);
        BinaryPrimitives.WriteInt32BigEndian(bytes.AsSpan(4), list.Length);
        list.CopyTo(bytes, HeaderLength);
        recordings.CopyTo(bytes.AsSpan(HeaderLength + list.Length));
        return bytes;
    }

    /// <exception cref="ContentException">The file is damaged.</exception>
    public static SoundBank Deserialize(string name, byte[] bytes)
    {
        try
        {
            // The length comes first, because both header reads need these eight bytes.
            if (bytes.Length < HeaderLength || BinaryPrimitives.ReadUInt32BigEndian(bytes) != Signature)
                throw new InvalidDataException();

            int listLength = BinaryPrimitives.ReadInt32BigEndian(bytes.AsSpan(4));
            // A huge length throws here instead of wrapping around, and a negative one makes the
            // slice below throw.
            int recordingsOffset = checked(HeaderLength + listLength);
            var events = JsonSerializer.Deserialize<SoundEvent[]>(bytes.AsSpan(HeaderLength..recordingsOffset));

            int recordingsLength = bytes.Length - recordingsOffset;
            foreach (var take in events.SelectMany(e => e.Takes))
            {
                // Subtracting the start avoids a sum that could overflow. With 100 bytes of
                // recordings, a mono take at 90 may have 20 samples (10 bytes), but not 21 (11
                // bytes).
                if (take.Start < 0 || take.Length <= 0 || take.ByteCount > recordingsLength - take.Start)
                    throw new InvalidDataException();
            }
            return new(events, bytes, recordingsOffset);
        }
        catch (Exception e) // Damaged data can cause any exception.
        {
            throw new ContentException($"The sound bank \"{name}\" is damaged.", e);
        }
    }
}
