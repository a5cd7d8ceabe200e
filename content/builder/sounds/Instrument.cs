namespace Korvo.ContentBuilder.Sounds;

using Korvo.Engine;

/// <summary>Makes the sound of a single note.</summary>
abstract record Instrument
{
    protected const int Rate = Mixer.Rate;

    /// <summary>The highest tone that can be recorded, in hertz.</summary>
    protected const double Highest = 0.45 * Rate;

    /// <param name="frequency">In hertz.</param>
    /// <param name="seconds">How long it is held; it may go on to ring.</param>
    public abstract float[] Play(double frequency, double seconds, Random random);

    /// <summary>
    /// How loud a sound is at a time: it rises from 0 to 1 and falls again. Where one goes while the next one comes,
    /// both together stay equally loud.
    /// </summary>
    protected static double Swell(double time, double held, double attack, double release) =>
        Math.Sqrt(Math.Clamp(time / attack, 0, 1) * Math.Clamp((held + release - time) / release, 0, 1));
}

/// <summary>Plucked or hit: many tones that die away, the high ones first.</summary>
/// <param name="Rings">Seconds until a note A4 has died away; lower ones ring longer.</param>
/// <param name="Dulls">How much faster the higher tones go.</param>
/// <param name="Knock">How loud the hit itself is.</param>
/// <param name="Tones">How high each tone is above the note, and how loud.</param>
sealed record Struck(double Rings, double Dulls, double Knock, params (double Ratio, double Volume)[] Tones)
    : Instrument
{
    const double KnockSeconds = 0.012;
    const double AttackSeconds = 0.002;

    public override float[] Play(double frequency, double seconds, Random random)
    {
        double rings = Rings * Math.Sqrt(440 / frequency);
        var note = new float[(int)(rings * Rate)];
        foreach (var (ratio, volume) in Tones)
        {
            if (frequency * ratio > Highest)
                continue;
            double time = rings / (1 + Dulls * (ratio - 1));
            double fall = Math.Pow(0.001, 1 / (time * Rate));
            double angle = Math.Tau * frequency * ratio / Rate;
            // Each value of a dying tone follows from the two before it.
            double last = 0;
            double beforeLast = -volume * Math.Sin(angle) / fall;
            double step = 2 * fall * Math.Cos(angle);
            double loss = fall * fall;
            for (int i = 0, end = Math.Min(note.Length, (int)(time * Rate)); i < end; i++)
            {
                note[i] += (float)last;
                (last, beforeLast) = (step * last - loss * beforeLast, last);
            }
        }
        double dull = 0;
        for (int i = 0; i < Math.Min(note.Length, KnockSeconds * 4 * Rate); i++)
        {
            double time = i / (double)Rate;
            dull += (random.NextDouble() * 2 - 1 - dull) * 0.3;
            note[i] = (float)(
                (note[i] + Knock * dull * Math.Exp(-time / KnockSeconds)) * Math.Min(1, time / AttackSeconds)
            );
        }
        return note;
    }
}

/// <summary>Blown or bowed: keeps sounding for as long as the note is held.</summary>
/// <param name="Trembles">How far the pitch goes up and down, as a part of it.</param>
/// <param name="TremblesPerSecond">How often.</param>
/// <param name="Players">Several are never quite in tune, which makes the sound wide.</param>
/// <param name="Tones">How loud the note is, and each multiple of it.</param>
sealed record Held(
    double Attack,
    double Release,
    double Trembles,
    double TremblesPerSecond,
    int Players,
    params double[] Tones
) : Instrument
{
    const int WaveLength = 2048;

    /// <summary>In samples; often enough for what trembles slowly.</summary>
    const int TrembleEvery = 32;
    const double OutOfTune = 0.003;

    public override float[] Play(double frequency, double seconds, Random random)
    {
        var wave = new double[WaveLength];
        for (int tone = 1; tone <= Tones.Length && tone * frequency < Highest; tone++)
        for (int i = 0; i < WaveLength; i++)
            wave[i] += Tones[tone - 1] * Math.Sin(Math.Tau * tone * i / WaveLength);

        var note = new float[(int)((seconds + Release) * Rate)];
        for (int player = 0; player < Players; player++)
        {
            double at = random.NextDouble() * WaveLength;
            double tuned = frequency * (1 + OutOfTune * (player - (Players - 1) / 2.0));
            double speed = 0;
            for (int i = 0; i < note.Length; i++)
            {
                double time = i / (double)Rate;
                // A player holds a note still before it begins to tremble.
                if (i % TrembleEvery == 0)
                    speed =
                        tuned
                        * (
                            1
                            + Trembles * Math.Min(1, time * 2) * Math.Sin(Math.Tau * TremblesPerSecond * time + player)
                        )
                        * WaveLength
                        / Rate;
                at += speed;
                if (at >= WaveLength)
                    at -= WaveLength;
                double between = at - (int)at;
                note[i] += (float)(
                    (wave[(int)at] * (1 - between) + wave[((int)at + 1) % WaveLength] * between)
                    * Swell(time, seconds, Attack, Release)
                );
            }
        }
        return note;
    }
}

/// <summary>Rushing, crackling, scratching: noise around the height of the note.</summary>
/// <param name="Width">How far around; the smaller, the more it whistles.</param>
/// <param name="Grains">How many grains a second it is made of; 0 for so many that none is heard.</param>
/// <param name="Gusts">How much it comes and goes, from 0 to 1.</param>
/// <param name="Longest">Seconds that it can be held.</param>
sealed record Rushing(
    double Attack,
    double Release,
    double Width,
    double Grains = 0,
    double Gusts = 0,
    double Longest = double.PositiveInfinity
) : Instrument
{
    public override float[] Play(double frequency, double seconds, Random random)
    {
        seconds = Math.Min(seconds, Longest);
        var note = new float[(int)((seconds + Release) * Rate)];
        double chance = Grains == 0 ? 1 : Grains / Rate;
        for (int i = 0; i < note.Length; i++)
            note[i] = random.NextDouble() < chance ? random.NextSingle() * 2 - 1 : 0;
        Narrow(note, frequency);
        // What rushes evenly hisses, unless it is narrowed twice.
        if (Grains == 0)
            Narrow(note, frequency);

        double phase = random.NextDouble() * Math.Tau;
        for (int i = 0; i < note.Length; i++)
        {
            double time = i / (double)Rate;
            double gust = 1 - Gusts * (0.5 + 0.25 * (Math.Sin(time * 0.6 + phase) + Math.Sin(time * 1.7 + phase * 2)));
            note[i] *= (float)(gust * Swell(time, seconds, Attack, Release));
        }
        return note;
    }

    void Narrow(float[] note, double frequency)
    {
        double steep = Math.Tan(Math.PI * Math.Min(frequency, Highest) / Rate);
        double share = 1 / (1 + steep * (steep + Width));
        double first = 0;
        double second = 0;
        for (int i = 0; i < note.Length; i++)
        {
            double band = share * (first + steep * (note[i] - second));
            double low = second + steep * band;
            first = 2 * band - first;
            second = 2 * low - second;
            note[i] = (float)band;
        }
    }
}
