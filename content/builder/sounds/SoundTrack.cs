namespace Korvo.ContentBuilder.Sounds;

using Korvo.Engine;

/// <summary>
/// The two channels into which the layers of a sound are mixed. In a loop, sound beyond the end continues at the
/// beginning.
/// </summary>
sealed class SoundTrack(int length, bool loops)
{
    const float InaudibleLevel = 0.006f;
    const float PeakLevel = 0.9f;
    const double AttackSeconds = 0.001;
    const double FadeSeconds = 0.04;
    const double MinAudibleFrequency = 35;

    float[] _left = new float[length];
    float[] _right = new float[length];

    public int Length => _left.Length;

    /// <param name="pan">-1 is left, 1 is right.</param>
    public void MixIn(float[] sound, int start, float pan)
    {
        if (!loops && start + sound.Length > Length)
            Resize(start + sound.Length);
        float left = MathF.Sqrt((1 - pan) / 2);
        float right = MathF.Sqrt((1 + pan) / 2);
        for (int i = 0, to = start % Length; i < sound.Length; i++)
        {
            _left[to] += sound[i] * left;
            _right[to] += sound[i] * right;
            to++;
            if (to == Length)
                to = 0;
        }
    }

    public void AddReverb(float volume)
    {
        if (volume == 0)
            return;
        int reverbLength = (int)(Reverb.DecaySeconds * Mixer.SampleRate);
        if (!loops)
            Resize(Length + reverbLength);

        // In a loop, the reverb of the end continues at the beginning. So the end is also put in front of the loop.
        int lengthInFront = loops ? Math.Min(Length, reverbLength) : 0;
        var dry = new float[lengthInFront + Length];
        for (int i = 0; i < dry.Length; i++)
        {
            int from = (i - lengthInFront + Length) % Length;
            dry[i] = _left[from] + _right[from];
        }
        Reverb.Apply(dry, start: lengthInFront, volume, _left, _right);
    }

    /// <summary>
    /// Removes inaudible parts, and amplifies the rest as far as a recording allows. Also returns the loudness of the
    /// result in decibels.
    /// </summary>
    public (float[] Left, float[] Right, double Loudness) Finish()
    {
        RemoveRumble(_left);
        RemoveRumble(_right);
        float loudest = Math.Max(_left.Max(Math.Abs), _right.Max(Math.Abs));
        if (!loops)
        {
            int end = Length;
            while (end > 1 && Math.Abs(_left[end - 1]) + Math.Abs(_right[end - 1]) < InaudibleLevel * loudest)
                end--;
            Resize(end);
            foreach (float[] channel in (float[][])[_left, _right])
            {
                for (int i = 0, fade = Math.Min(end, (int)(AttackSeconds * Mixer.SampleRate)); i < fade; i++)
                    channel[i] *= i / (float)fade;
                for (int i = 0, fade = Math.Min(end, (int)(FadeSeconds * Mixer.SampleRate)); i < fade; i++)
                    channel[end - 1 - i] *= i / (float)fade;
            }
        }
        float scale = PeakLevel / loudest;
        for (int i = 0; i < Length; i++)
        {
            _left[i] *= scale;
            _right[i] *= scale;
        }
        return (_left, _right, Loudness.Measure(_left, _right));
    }

    void RemoveRumble(float[] channel)
    {
        double smoothing = 1 - Math.Exp(-Math.Tau * MinAudibleFrequency / Mixer.SampleRate);
        double rumble = 0;
        for (int round = loops ? 0 : 1; round < 2; round++)
        for (int i = 0; i < channel.Length; i++)
        {
            rumble += (channel[i] - rumble) * smoothing;
            if (round == 1)
                channel[i] -= (float)rumble;
        }
    }

    void Resize(int length)
    {
        Array.Resize(ref _left, length);
        Array.Resize(ref _right, length);
    }
}
