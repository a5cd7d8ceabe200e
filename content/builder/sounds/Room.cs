namespace Korvo.ContentBuilder.Sounds;

using Korvo.Engine;

/// <summary>The reverb of a room: a few early reflections, and then echoes that mix and fade out.</summary>
static class Room
{
    /// <summary>Seconds until the reverb has faded out.</summary>
    public const double Rings = 1.1;

    /// <summary>The delays of the echoes in samples. None is a multiple of another.</summary>
    static readonly int[] Ways = [563, 641, 709, 797, 863, 947, 1031, 1109];

    /// <summary>The early reflections: the delay in samples, and the volume on the left and on the right.</summary>
    static readonly (int Late, float Left, float Right)[] Walls =
    [
        (211, 0.5f, 0.2f),
        (293, 0.2f, 0.45f),
        (419, 0.35f, 0.1f),
        (523, 0.1f, 0.35f),
        (677, 0.22f, 0.2f),
    ];

    const float Swallowed = 0.2f;
    const float Hall = 0.35f;

    /// <param name="dry">The sound without reverb.</param>
    /// <param name="start">The sample at which the output starts. Earlier samples are only heard as reverb.</param>
    public static void Answer(float[] dry, int from, float strength, float[] left, float[] right)
    {
        var lines = Array.ConvertAll(Ways, way => new float[way]);
        var at = new int[Ways.Length];
        var dull = new float[Ways.Length];
        float[] kept = Array.ConvertAll(Ways, way => (float)Math.Pow(0.001, way / (Rings * Mixer.SampleRate)));
        for (int i = 0; i < dry.Length; i++)
        {
            float sum = 0;
            float wetLeft = 0;
            float wetRight = 0;
            for (int line = 0; line < lines.Length; line++)
            {
                float air = lines[line][at[line]];
                dull[line] += (air - dull[line]) * (1 - Swallowed);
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
            if (i < from)
                continue;
            float near = 0;
            float far = 0;
            foreach (var (late, l, r) in Walls)
                if (i >= late)
                {
                    near += dry[i - late] * l;
                    far += dry[i - late] * r;
                }
            left[i - from] += (wetLeft * Hall + near) * strength;
            right[i - from] += (wetRight * Hall + far) * strength;
        }
    }
}
