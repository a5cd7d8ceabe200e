namespace Korvo.ContentBuilder.Sounds;

using Korvo.Engine;

/// <summary>The reverb of a room: a few early reflections, and then echoes that mix and fade out.</summary>
static class Reverb
{
    /// <summary>Seconds until the reverb has faded out.</summary>
    public const double DecaySeconds = 1.1;

    /// <summary>The delays of the echoes in samples. None is a multiple of another.</summary>
    static readonly int[] DelayLengths = [563, 641, 709, 797, 863, 947, 1031, 1109];

    /// <summary>The early reflections: the delay in samples, and the volume on the left and on the right.</summary>
    static readonly (int Late, float Left, float Right)[] EarlyReflections =
    [
        (211, 0.5f, 0.2f),
        (293, 0.2f, 0.45f),
        (419, 0.35f, 0.1f),
        (523, 0.1f, 0.35f),
        (677, 0.22f, 0.2f),
    ];

    const float Damping = 0.2f;
    const float TailVolume = 0.35f;

    /// <param name="dry">The sound without reverb.</param>
    /// <param name="start">The sample at which the output starts. Earlier samples are only heard as reverb.</param>
    public static void Apply(float[] dry, int start, float volume, float[] left, float[] right)
    {
        var lines = Array.ConvertAll(DelayLengths, length => new float[length]);
        var at = new int[DelayLengths.Length];
        var damped = new float[DelayLengths.Length];
        float[] feedback = Array.ConvertAll(
            DelayLengths,
            length => (float)Math.Pow(0.001, length / (DecaySeconds * Mixer.SampleRate))
        );
        for (int i = 0; i < dry.Length; i++)
        {
            float sum = 0;
            float wetLeft = 0;
            float wetRight = 0;
            for (int line = 0; line < lines.Length; line++)
            {
                float echo = lines[line][at[line]];
                damped[line] += (echo - damped[line]) * (1 - Damping);
                sum += damped[line];
                if ((line & 1) == 0)
                    wetLeft += (line & 2) == 0 ? damped[line] : -damped[line];
                else
                    wetRight += (line & 2) == 0 ? damped[line] : -damped[line];
            }
            // Each delay line also receives the echoes of all others.
            sum *= 2f / lines.Length;
            for (int line = 0; line < lines.Length; line++)
            {
                lines[line][at[line]] = dry[i] + (damped[line] - sum) * feedback[line];
                if (++at[line] == lines[line].Length)
                    at[line] = 0;
            }
            if (i < start)
                continue;
            float earlyLeft = 0;
            float earlyRight = 0;
            foreach (var (delay, l, r) in EarlyReflections)
                if (i >= delay)
                {
                    earlyLeft += dry[i - delay] * l;
                    earlyRight += dry[i - delay] * r;
                }
            left[i - start] += (wetLeft * TailVolume + earlyLeft) * volume;
            right[i - start] += (wetRight * TailVolume + earlyRight) * volume;
        }
    }
}
