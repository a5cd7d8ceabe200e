/*
 * Builds the sound banks and renders the music directly, then plays two sessions of the game and
 * records what they sound like. Run first reports the cost of building all banks and how much the
 * takes of each effect differ, then the balance of instruments in each piece of music. Finally it
 * compares effects with music in the town and in a battle, each in a new session. Those last
 * measurements work by changing the mixer's volumes, so they must run one after the other.
 */
namespace Korvo.Bench;

using System.Diagnostics;
using Korvo.ContentBuilder;
using Korvo.ContentBuilder.Sounds;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>
/// Describes the game's sound in numbers, for developers who cannot listen: each piece of music, and the sounds of the
/// town and of a battle. Loudness is in decibels, with K-weighting.
/// </summary>
static class SoundBench
{
    const string Music = "vca:/MUSIC";
    const string Effects = "vca:/UI SFX";
    const int BarsPerSample = 4;
    const double BrightFrequency = 1000;

    public static void Run()
    {
        MeasureRecording();
        foreach (var recipe in ReadRecipes().Where(IsMusic))
            ReportMusic(recipe);
        new PlaySession("late") { IsDrawn = false }.Run(game => CompareEffectsWithMusic(game.Pair, "the town"));
        new PlaySession("late") { IsDrawn = false }.Run(game =>
        {
            new SampleBattle(game.Pair, toughness: 30).StartFight();
            CompareEffectsWithMusic(game.Pair, "sixteen fighters");
        });
    }

    /// <summary>
    /// The ordinal order makes the report list the pieces in the same order on each machine, as the
    /// file system promises none.
    /// </summary>
    static IEnumerable<SourceFile> GetSoundFiles()
    {
        string content = ContentBuilder.Program.FindContentFolder();
        return Directory
            .GetFiles(Path.Combine(content, "sounds"), "*.sound", SearchOption.AllDirectories)
            .Order(StringComparer.Ordinal)
            .Select(path => new SourceFile(Path.GetRelativePath(content, path), path));
    }

    static IEnumerable<SoundRecipe> ReadRecipes() => GetSoundFiles().SelectMany(SoundRecipe.ReadFile);

    /// <summary>
    /// Looping alone is not enough, because an effect can loop too. At least one part must also
    /// have a tempo.
    /// </summary>
    static bool IsMusic(SoundRecipe recipe) => recipe.Loops && recipe.Parts.Exists(part => part.Tempo > 0);

    static void MeasureRecording()
    {
        var process = Process.GetCurrentProcess();
        var before = process.TotalProcessorTime;
        // Collecting into an array runs the lazy query here, between the two readings of the
        // processor time.
        byte[][] banks = [.. GetSoundFiles().Select(SoundsStep.BuildBank)];
        // A Process object caches its values, so without this the second reading could repeat the
        // first.
        process.Refresh();
        Console.WriteLine(
            $"  all banks               {banks.Sum(bank => bank.Length) / 1e6:0.0} MB, recorded in {(process.TotalProcessorTime - before).TotalSeconds:0.0} s of processor time"
        );
        CompareTakes(banks);
    }

    /// <summary>Reports how much the recordings of an effect differ. 0 means that they are identical.</summary>
    static void CompareTakes(byte[][] banks)
    {
        // Sorted by difference first, so that the first entry is the effect whose takes are most
        // alike.
        var effects = new List<(double Differs, string Name)>();
        foreach (var bank in banks.Select(bytes => SoundBank.Deserialize("effects", bytes)))
        foreach (var e in bank.Events.Where(e => !e.Loops))
        foreach (var takes in e.Takes.GroupBy(take => take.Label).Where(takes => takes.Count() > 1))
        {
            double[][] spectra = [.. takes.Select(take => GetSpectra(bank, take))];
            // Pairs each take with those before it, so three takes give the pairs 1-0, 2-0 and
            // 2-1, without comparing a take with itself.
            var differencesOfPairs = spectra.SelectMany(
                (one, i) => spectra.Take(i).Select(other => GetDifference(one, other))
            );
            // The closest pair counts: two nearly equal takes give a low value even if a third is
            // very different.
            effects.Add((differencesOfPairs.Min(), e.Name));
        }
        effects.Sort();
        Console.WriteLine(
            $"  takes of an effect differ by {effects[effects.Count / 2].Differs:0 %} (median), at least {effects[0].Differs:0 %} ({effects[0].Name})"
        );
    }

    /// <summary>Returns how much two sounds differ, from 0 for identical spectra to 1.</summary>
    static double GetDifference(double[] spectra, double[] otherSpectra)
    {
        // Zip stops at the shorter array, so the additional moments of a longer take are not
        // compared.
        var pairs = spectra.Zip(otherSpectra).ToList();
        // For example, (3, 1) and (1, 3) differ by 2 + 2 out of a total of 8, which gives 0.5.
        // Sounds with no band in common give 1.
        return pairs.Sum(pair => Math.Abs(pair.First - pair.Second)) / pairs.Sum(pair => pair.First + pair.Second);
    }

    /// <summary>Returns the strength of each frequency band in each twentieth of a second.</summary>
    static double[] GetSpectra(SoundBank bank, SoundTake take)
    {
        const int Moment = Mixer.SampleRate / 20;
        const int BandCount = 22;
        const double BandsPerOctave = 3.5;
        const double LowestBand = 120; // hertz

        // The bands are spaced evenly in pitch: band 0 is at 120 Hz, band 7 two octaves higher at
        // 480 Hz, and band 21 at 7680 Hz. Filters carry state from sample to sample, so each take
        // needs new ones.
        var bands = Enumerable
            .Range(0, BandCount)
            .Select(i => Filter.BandPass(LowestBand * Math.Pow(2, i / BandsPerOctave), q: 6))
            .ToArray();
        // All bands of one moment are stored together, followed by those of the next. The
        // additional moment holds the samples left over when the length is not a multiple of
        // Moment.
        var spectra = new double[(take.Length / Moment + 1) * BandCount];
        var reader = new SoundReader(bank, take);
        for (int i = 0; i < take.Length; i++)
        {
            reader.ReadSample(out float left, out float right);
            for (int band = 0; band < BandCount; band++)
            {
                double filtered = bands[band].Process(left + right);
                spectra[i / Moment * BandCount + band] += filtered * filtered;
            }
        }
        // The root turns summed power into amplitude. Scaling by the take's volume makes takes
        // that differ only in volume count as different.
        return [.. spectra.Select(power => take.Volume * Math.Sqrt(power))];
    }

    static void ReportMusic(SoundRecipe recipe)
    {
        var (left, right, _) = SoundsStep.Render(recipe, label: null, take: 0);
        Console.WriteLine(
            $"  {recipe.Name, -23} {left.Length / (double)Mixer.SampleRate:0} s, above 1 kHz {GetEnergyFractionAbove(BrightFrequency, left, right):0 %}"
        );

        foreach (var part in recipe.Parts.Where(part => part.Layers.Exists(layer => layer.Notes.Count > 0)))
        {
            // Each instrument is rendered on its own, so that its loudness can be measured without
            // the others.
            var renderer = new LayerRenderer(part, take: 0, repeats: true);
            double[][] blockPowers =
            [
                .. part.Layers.Select((layer, i) => Loudness.GetBlockPowers(renderer.Render(layer, i))),
            ];
            var instruments = part.Layers.Zip(
                blockPowers,
                (layer, powers) => $"{layer.Name} {(int)Math.Round(Loudness.Measure(powers))}"
            );
            Console.WriteLine(
                $"    {part.Name, -32} {DescribeMelodyLead(part, blockPowers), -24} {string.Join("  ", instruments)}"
            );
        }
    }

    /// <summary>Returns by how many decibels the melody is the loudest part, for every four bars.</summary>
    /// <param name="blockPowers">The power of each instrument in each tenth of a second. The melody is first.</param>
    static string DescribeMelodyLead(SoundPart part, double[][] blockPowers)
    {
        // With a single instrument there is nothing to compare the melody with, and Max below
        // would throw on an empty array.
        if (blockPowers.Length < 2)
            return "";

        const int BlocksPerSecond = 10;
        // If four bars last 8 seconds, a sample has 80 blocks, and a part of 22 seconds is sampled
        // from blocks 0, 80 and 160.
        int blocksPerSample = (int)(BlocksPerSecond * part.ToSeconds(part.BeatsPerBar * BarsPerSample));
        var leads = new List<double>();
        // The last sample can be shorter than the others. It is left out if less than half of it remains.
        for (int start = 0; start + blocksPerSample / 2 < BlocksPerSecond * part.Seconds; start += blocksPerSample)
        {
            double[] loudness =
            [
                .. blockPowers.Select(powers =>
                {
                    // An instrument can have fewer blocks than the part's length suggests.
                    // Limiting both values gives a shorter or empty span instead of an exception.
                    int first = Math.Min(start, powers.Length);
                    int count = Math.Min(blocksPerSample, powers.Length - first);
                    return Loudness.Measure(powers.AsSpan(first, count));
                }),
            ];
            // Compared with the loudest other instrument, not their sum: a melody at -20 against
            // -23 and -26 leads by 3. A negative lead means that another instrument covers it.
            leads.Add(loudness[0] - loudness[1..].Max());
        }
        return string.Join(" ", leads.Select(lead => $"{lead:+0.0;-0.0}"));
    }

    /// <summary>
    /// Returns a share of energy from 0 to about 1, summed over the channels before dividing, so
    /// the louder channel weighs more. Each channel gets new filters, because their state must not
    /// carry over from the other.
    /// </summary>
    static double GetEnergyFractionAbove(double frequency, params float[][] channels)
    {
        double all = 0;
        double above = 0;
        foreach (float[] channel in channels)
        {
            // Together, these are a Butterworth filter of the fourth order.
            var first = Filter.HighPass(frequency, 0.54);
            var second = Filter.HighPass(frequency, 1.31);
            foreach (float sample in channel)
            {
                double high = second.Process(first.Process(sample));
                all += sample * sample;
                above += high * high;
            }
        }
        return above / all;
    }

    /// <summary>Compares the loudness of the sound effects in a place with that of its music.</summary>
    static void CompareEffectsWithMusic(ClientServerPair pair, string place)
    {
        int sounds = 0; // since the beginning of the last measurement
        // Signals without an event make no sound and are not counted. The subscription ends with
        // this method.
        using var counting = pair.GetService<GameMessenger>()
            .Subscribe<PlayAudioEventOnTransformSignal>(signal => sounds += signal.EventReference.IsNull ? 0 : 1);
        var effects = MeasureSound(Effects);
        // Has to be computed before the music is measured, because MeasureSound sets the counter
        // back to 0.
        double soundsPerSecond = sounds / effects.Seconds;
        var music = MeasureSound(Music);
        Console.WriteLine(
            $"  {place, -23} {effects.Loudness:0.0}, music {music.Loudness:0.0}; {soundsPerSecond:0.0} sounds per second"
        );

        (double Loudness, double Seconds) MeasureSound(string only)
        {
            // Both volumes are set each time, because the previous measurement leaves its own at 1
            // and the other at 0.
            Mixer.SetVolume(Music, only == Music ? 1 : 0);
            Mixer.SetVolume(Effects, only == Effects ? 1 : 0);
            // These steps pass with the new volumes before the counter is reset and the recorder
            // created, so neither includes them.
            pair.Step(200);
            sounds = 0;
            using var ears = new AudioRecorder(pair);
            pair.Step(1000);
            return (ears.Loudness, ears.Seconds);
        }
    }
}
