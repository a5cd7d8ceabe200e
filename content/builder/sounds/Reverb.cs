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
        var lines = Array.ConvertAll(DelayLengths, way => new float[way]);
        var at = new int[DelayLengths.Length];
        var dull = new float[DelayLengths.Length];
        float[] kept = Array.ConvertAll(
            DelayLengths,
            way => (float)Math.Pow(0.001, way / (DecaySeconds * Mixer.SampleRate))
        );
        for (int i = 0; i < dry.Length; i++)
        {
            float sum = 0;
            float wetLeft = 0;
            float wetRight = 0;
            for (int line = 0; line < lines.Length; line++)
            {
                float air = lines[line][at[line]];
                dull[line] += (air - dull[line]) * (1 - Damping);
                sum += dull[line];
                if ((line & 1) == 0)
                    wetLeft += (line & 2) == 0 ? dull[line] : -dull[line];
                else
                    wetRight += (line & 2) == 0 ? dull[line] : -dull[line];
            }
            // Each delay line also receives the echoes of all others.
            sum *= 2f / lines.Length;
            for (int line = 0; line < lines.Length; line++)
            {
                lines[line][at[line]] = dry[i] + (dull[line] - sum) * kept[line];
                if (++at[line] == lines[line].Length)
                    at[line] = 0;
            }
            if (i < start)
                continue;
            float near = 0;
            float far = 0;
            foreach (var (late, l, r) in EarlyReflections)
                if (i >= late)
                {
                    near += dry[i - late] * l;
                    far += dry[i - late] * r;
                }
            left[i - start] += (wetLeft * TailVolume + near) * volume;
            right[i - start] += (wetRight * TailVolume + far) * volume;
        }
    }
}
