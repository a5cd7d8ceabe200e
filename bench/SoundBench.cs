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
        foreach (var recipe in ReadRecipes().Where(recipe => recipe.Parts.Any(part => part.Tempo > 0) && recipe.Loops))
            ReportMusic(recipe);
        new PlaySession("late") { IsDrawn = false }.Run(game => CompareEffectsWithMusic(game.Pair, "the town"));
        new PlaySession("late") { IsDrawn = false }.Run(game =>
        {
            new SampleBattle(game.Pair, toughness: 30).StartFight();
            CompareEffectsWithMusic(game.Pair, "sixteen fighters");
        });
    }

    static IEnumerable<SourceFile> GetSoundFiles()
    {
        string content = ContentBuilder.Program.FindContentFolder();
        return Directory
            .GetFiles(Path.Combine(content, "sounds"), "*.sound", SearchOption.AllDirectories)
            .Order(StringComparer.Ordinal)
            .Select(path => new SourceFile(Path.GetRelativePath(content, path), path));
    }

    static IEnumerable<SoundRecipe> ReadRecipes() => GetSoundFiles().SelectMany(SoundRecipe.ReadFile);

    static void MeasureRecording()
    {
        var process = Process.GetCurrentProcess();
        var before = process.TotalProcessorTime;
        byte[][] banks = [.. GetSoundFiles().Select(SoundsStep.BuildBank)];
        process.Refresh();
        Console.WriteLine(
            $"  all banks               {banks.Sum(bank => bank.Length) / 1e6:0.0} MB, recorded in {(process.TotalProcessorTime - before).TotalSeconds:0.0} s of processor time"
        );
        CompareTakes(banks);
    }

    /// <summary>Reports how much the recordings of an effect differ. 0 means that they are identical.</summary>
    static void CompareTakes(byte[][] banks)
    {
        var effects = new List<(double Differs, string Name)>();
        foreach (var bank in banks.Select(bytes => SoundBank.Deserialize("effects", bytes)))
        foreach (var e in bank.Events.Where(e => !e.Loops))
        foreach (var takes in e.Takes.GroupBy(take => take.Label).Where(takes => takes.Count() > 1))
        {
            double[][] heard = [.. takes.Select(take => GetSpectra(bank, take))];
            effects.Add(
                (heard.SelectMany((one, i) => heard.Take(i).Select(other => GetDifference(one, other))).Min(), e.Name)
            );
        }
        effects.Sort();
        Console.WriteLine(
            $"  takes of an effect differ by {effects[effects.Count / 2].Differs:0 %} (median), at least {effects[0].Differs:0 %} ({effects[0].Name})"
        );
    }

    static double GetDifference(double[] one, double[] other)
    {
        int length = Math.Min(one.Length, other.Length);
        return one.Take(length).Zip(other, (a, b) => Math.Abs(a - b)).Sum()
            / one.Take(length).Zip(other, (a, b) => a + b).Sum();
    }

    /// <summary>Returns the strength of each frequency band in each twentieth of a second.</summary>
    static double[] GetSpectra(SoundBank bank, SoundTake take)
    {
        const int Moment = Mixer.SampleRate / 20;
        var heights = Enumerable.Range(0, 22).Select(i => Filter.BandPass(120 * Math.Pow(2, i / 3.5), 6)).ToArray();
        var spectra = new double[(take.Length / Moment + 1) * heights.Length];
        var reader = new SoundReader(bank, take);
        for (int i = 0; i < take.Length; i++)
        {
            reader.ReadSample(out float left, out float right);
            for (int height = 0; height < heights.Length; height++)
            {
                double heard = heights[height].Process(left + right);
                spectra[i / Moment * heights.Length + height] += heard * heard;
            }
        }
        return [.. spectra.Select(power => take.Volume * Math.Sqrt(power))];
    }

    static void ReportMusic(SoundRecipe recipe)
    {
        var (left, right, _) = SoundsStep.Render(recipe, null, 0);
        Console.WriteLine(
            $"  {recipe.Name, -23} {left.Length / (double)Mixer.SampleRate:0} s, above 1 kHz {GetEnergyFractionAbove(BrightFrequency, left, right):0 %}"
        );
        foreach (var part in recipe.Parts.Where(part => part.Layers.Exists(layer => layer.Notes.Count > 0)))
        {
            var performance = new LayerRenderer(part, 0, repeats: true);
            double[][] layers =
            [
                .. part.Layers.Select((layer, i) => Loudness.GetBlockPowers(performance.Render(layer, i))),
            ];
            string others = string.Join(
                "  ",
                part.Layers.Zip(layers, (layer, heard) => $"{layer.Name} {Math.Round(Loudness.Measure(heard)) + 0:0}")
            );
            Console.WriteLine($"    {part.Name, -32} {DescribeMelodyLead(part, layers), -24} {others}");
        }
    }

    /// <summary>Returns by how many decibels the melody is the loudest part, for every four bars.</summary>
    static string DescribeMelodyLead(SoundPart part, double[][] layers)
    {
        int step = (int)(10 * part.ToSeconds(part.BeatsPerBar * BarsPerSample));
        var leads = new List<double>();
        for (int at = 0; at + step / 2 < 10 * part.Seconds && layers.Length > 1; at += step)
        {
            double[] heard =
            [
                .. layers.Select(layer =>
                    Loudness.Measure(layer.AsSpan(Math.Min(at, layer.Length), Math.Clamp(layer.Length - at, 0, step)))
                ),
            ];
            leads.Add(heard[0] - heard[1..].Max());
        }
        return string.Join(" ", leads.Select(lead => $"{lead:+0.0;-0.0}"));
    }

    static double GetEnergyFractionAbove(double frequency, params float[][] channels)
    {
        double all = 0;
        double above = 0;
        foreach (float[] channel in channels)
        {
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
        int sounds = 0;
        using var counting = pair.GetService<GameMessenger>()
            .Subscribe<PlayAudioEventOnTransformSignal>(signal => sounds += signal.EventReference.IsNull ? 0 : 1);
        var effects = MeasureSound(Effects);
        double often = sounds / effects.Seconds;
        Console.WriteLine(
            $"  {place, -23} {effects.Loudness:0.0}, music {MeasureSound(Music).Loudness:0.0}; {often:0.0} sounds per second"
        );

        (double Loudness, double Seconds) MeasureSound(string only)
        {
            Mixer.SetVolume(Music, only == Music ? 1 : 0);
            Mixer.SetVolume(Effects, only == Effects ? 1 : 0);
            pair.Step(200);
            sounds = 0;
            using var ears = new AudioRecorder(pair);
            pair.Step(1000);
            return (ears.Loudness, ears.Seconds);
        }
    }
}
