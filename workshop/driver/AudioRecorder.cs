/*
 * Pulls sound from the mixer after each completed frame of the pair and collects it in memory, one
 * list per channel. Creating a recorder turns on the mixer's output, which is shared state, and
 * disposing turns it off. Recorded samples outlive disposal, so they can still be measured or
 * saved.
 */
namespace Korvo.Workshop;

using Korvo.ContentBuilder.Sounds;
using Korvo.Engine;

/// <summary>Records everything that the game plays, until it is disposed.</summary>
public sealed class AudioRecorder : IDisposable
{
    readonly ClientServerPair _pair;
    readonly List<float> _left = [];
    readonly List<float> _right = [];

    public AudioRecorder(ClientServerPair pair)
    {
        _pair = pair;
        Mixer.HasOutput = true;
        pair.FrameCompleted += RecordFrame;
    }

    public double Seconds => _left.Count / (double)Mixer.SampleRate;

    public double Loudness => ContentBuilder.Sounds.Loudness.Measure([.. _left], [.. _right]);

    public void Clear()
    {
        _left.Clear();
        _right.Clear();
    }

    void RecordFrame()
    {
        // The length follows the unscaled frame time: at 48000 samples a second, 0.02 seconds need
        // 960 per channel, so 1920 values, with left and right alternating.
        var heard = new float[2 * (int)Math.Round(Clock.UnscaledDelta * Mixer.SampleRate)];
        Mixer.FillBuffer(heard);
        for (int i = 0; i < heard.Length; i += 2)
        {
            _left.Add(heard[i]);
            _right.Add(heard[i + 1]);
        }
    }

    public void Save(string path) => WaveFile.Write(path, [.. _left], [.. _right]);

    public void Dispose()
    {
        _pair.FrameCompleted -= RecordFrame;
        Mixer.HasOutput = false;
    }
}
