namespace Korvo.ContentBuilder.Sounds;

using Korvo.Engine;

/// <summary>
/// Two channels of sound on their way into a bank. What goes beyond the end of a loop is heard at its beginning.
/// </summary>
sealed class SoundTrack(int length, bool loops)
{
    const float Inaudible = 0.002f;
    const float Loudest = 0.9f;
    const double EchoSeconds = 1.6;
    const double FadeSeconds = 0.01;
    const double LowestHeard = 35;

    /// <summary>The sizes of a room, in samples; sound comes back from each of them.</summary>
    static readonly int[] Walls = [607, 647, 695, 738, 774, 811];

    /// <summary>What comes back is scattered by these, in samples.</summary>
    static readonly int[] Corners = [303, 241];

    const int WallsFurtherRight = 13;
    const float Returned = 0.8f;
    const float Swallowed = 0.35f;
    const float Scattered = 0.5f;

    float[] _left = new float[length];
    float[] _right = new float[length];

    public int Length => _left.Length;

    /// <param name="side">-1 is left, 1 is right.</param>
    public void Add(float[] note, int at, float volume, float side)
    {
        if (!loops && at + note.Length > Length)
            Resize(at + note.Length);
        float loudest = note.Max(Math.Abs);
        float left = volume * MathF.Sqrt((1 - side) / 2) / loudest;
        float right = volume * MathF.Sqrt((1 + side) / 2) / loudest;
        for (int i = 0, to = (at % Length + Length) % Length; i < note.Length; i++)
        {
            _left[to] += note[i] * left;
            _right[to] += note[i] * right;
            to++;
            if (to == Length)
                to = 0;
        }
    }

    /// <summary>Puts it into a room.</summary>
    public void Echo(float strength)
    {
        if (strength == 0)
            return;
        if (!loops)
            Resize(Length + (int)(EchoSeconds * Mixer.Rate));
        float[] dry = [.. _left.Zip(_right, (l, r) => l + r)];
        Echo(dry, _left, strength, 0);
        Echo(dry, _right, strength, WallsFurtherRight);
    }

    void Echo(float[] dry, float[] output, float strength, int further)
    {
        Delay[] walls = [.. Walls.Select(size => new Delay(size + further))];
        Delay[] corners = [.. Corners.Select(size => new Delay(size + further))];
        var dull = new float[walls.Length];
        // The end of a loop still echoes at its beginning, so there the room is filled first.
        for (int round = loops ? 0 : 1; round < 2; round++)
        for (int i = 0; i < dry.Length; i++)
        {
            float wet = 0;
            for (int w = 0; w < walls.Length; w++)
            {
                ref float air = ref walls[w].Next();
                wet += air;
                dull[w] += (air - dull[w]) * (1 - Swallowed);
                air = dry[i] + dull[w] * Returned;
            }
            foreach (var corner in corners)
            {
                ref float air = ref corner.Next();
                (wet, air) = (air - wet, wet + air * Scattered);
            }
            if (round == 1)
                output[i] += wet * strength / walls.Length;
        }
    }

    /// <summary>Gives back what was put in as many samples ago as it is long.</summary>
    sealed class Delay(int length)
    {
        readonly float[] _samples = new float[length];
        int _at;

        public ref float Next()
        {
            _at++;
            if (_at == _samples.Length)
                _at = 0;
            return ref _samples[_at];
        }
    }

    /// <summary>Takes out what cannot be heard, and makes the rest as loud as a recording can be.</summary>
    public (short[] Left, short[] Right) Finish()
    {
        TakeOutRumble(_left);
        TakeOutRumble(_right);
        float loudest = Math.Max(_left.Max(Math.Abs), _right.Max(Math.Abs));
        if (!loops)
        {
            int end = Length;
            while (end > 1 && Math.Abs(_left[end - 1]) + Math.Abs(_right[end - 1]) < Inaudible * loudest)
                end--;
            Resize(end);
            for (int i = 0, fade = Math.Min(end, (int)(FadeSeconds * Mixer.Rate)); i < fade; i++)
            {
                _left[end - 1 - i] *= i / (float)fade;
                _right[end - 1 - i] *= i / (float)fade;
            }
        }
        float scale = Loudest * short.MaxValue / loudest;
        return (
            Array.ConvertAll(_left, x => (short)MathF.Round(x * scale)),
            Array.ConvertAll(_right, x => (short)MathF.Round(x * scale))
        );
    }

    void TakeOutRumble(float[] channel)
    {
        double follow = 1 - Math.Exp(-Math.Tau * LowestHeard / Mixer.Rate);
        double rumble = 0;
        for (int round = loops ? 0 : 1; round < 2; round++)
        for (int i = 0; i < channel.Length; i++)
        {
            rumble += (channel[i] - rumble) * follow;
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
