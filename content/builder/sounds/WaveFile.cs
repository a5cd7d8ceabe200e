/*
 * Writes two channels of samples as an uncompressed 16-bit stereo WAV file: a header computed from
 * the number of samples, then the samples in pairs.
 */
namespace Korvo.ContentBuilder.Sounds;

using System.Text;
using Korvo.Engine;

/// <summary>Writes sounds as WAV files, which any player can open.</summary>
public static class WaveFile
{
    const int Channels = 2;
    const int BytesPerSample = 2;

    public static void Write(string path, float[] left, float[] right)
    {
        using var file = new BinaryWriter(File.Create(path));
        // Both channels need the same length: this counts only left, while Zip below ends with the
        // shorter one.
        int length = left.Length * Channels * BytesPerSample;
        file.Write(Encoding.ASCII.GetBytes("RIFF"));
        // The 36 bytes are "WAVEfmt " (8), the size of the format (4), the format (16), "data" (4)
        // and the length (4).
        file.Write(36 + length); // the size of the rest
        file.Write(Encoding.ASCII.GetBytes("WAVEfmt "));
        file.Write(16); // the size of the format, which follows
        file.Write((short)1); // uncompressed
        file.Write((short)Channels);
        file.Write(Mixer.SampleRate);
        file.Write(Mixer.SampleRate * Channels * BytesPerSample);
        file.Write((short)(Channels * BytesPerSample));
        file.Write((short)(8 * BytesPerSample));
        file.Write(Encoding.ASCII.GetBytes("data"));
        file.Write(length);
        foreach (var (l, r) in left.Zip(right))
        {
            file.Write(ToInt16(l));
            file.Write(ToInt16(r));
        }
    }

    /// <summary>
    /// Clamping keeps loud samples from overflowing: 1.5 gives 32767, -1 gives -32767, and 0.5
    /// gives 16383 because the cast drops the fraction.
    /// </summary>
    static short ToInt16(float value) => (short)(Math.Clamp(value, -1, 1) * short.MaxValue);
}
