namespace Korvo.Tests.Engine;

using Korvo.Engine;

/// <summary>Sound banks in which every recording is the same tone of a tenth of a second.</summary>
static class TestBank
{
    public const int Length = Mixer.SampleRate / 10;
    public const float Loudness = 0.5f;
    const int WavePeriod = 60;

    /// <summary>The largest difference between two neighbouring samples of the tone.</summary>
    public const float MaxStep = Loudness * MathF.Tau / WavePeriod;

    /// <summary>Creates one take for each label, or a single take without a label.</summary>
    public static SoundTake[] CreateTakes(params string[] labels)
    {
        EncodeTone(out long state);
        return [.. labels.DefaultIfEmpty().Select(label => new SoundTake(label, 1, 0, Length, false, state, 0))];
    }

    public static byte[] CreateBank(params SoundEvent[] events) => SoundBank.Serialize(events, EncodeTone(out _));

    /// <summary>Creates a bank with one short sound for each name.</summary>
    public static byte[] CreateBank(params string[] names) =>
        CreateBank([.. names.Select(name => new SoundEvent { Name = name, Takes = CreateTakes() })]);

    static byte[] EncodeTone(out long state)
    {
        AdpcmCodec code = default;
        var codes = new byte[Length / 2];
        state = 0;
        // The second round starts with the state at the end of the first, so that the tone can repeat without a click.
        for (int round = 0; round < 2; round++)
        {
            state = code.State;
            for (int i = 0; i < Length; i += 2)
                codes[i / 2] = (byte)(Next(i) | Next(i + 1) << 4);
        }
        return codes;

        int Next(int i) => code.EncodeSample((short)(Loudness * short.MaxValue * Math.Sin(Math.Tau * i / WavePeriod)));
    }
}
