namespace Korvo.ContentBuilder.Sounds;

/// <summary>A chord, created from its usual name, such as "Dm", "A7" or "C/E".</summary>
sealed class Chord
{
    static readonly Dictionary<string, int[]> Intervals = new()
    {
        [""] = [0, 4, 7],
        ["m"] = [0, 3, 7],
        ["5"] = [0, 7],
        ["6"] = [0, 4, 7, 9],
        ["m6"] = [0, 3, 7, 9],
        ["7"] = [0, 4, 7, 10],
        ["m7"] = [0, 3, 7, 10],
        ["maj7"] = [0, 4, 7, 11],
        ["add9"] = [0, 2, 4, 7],
        ["madd9"] = [0, 2, 3, 7],
        ["sus2"] = [0, 2, 7],
        ["sus4"] = [0, 5, 7],
        ["7sus4"] = [0, 5, 7, 10],
        ["dim"] = [0, 3, 6],
        ["dim7"] = [0, 3, 6, 9],
        ["m7b5"] = [0, 3, 6, 10],
    };

    /// <summary>Keys are counted in semitones from C0.</summary>
    const int KeyOfA4 = 57;

    readonly int _bass;
    readonly bool[] _tones = new bool[12];

    public Chord(string name)
    {
        // "F#m7/E" has the root F#, the type m7 and the bass tone E. Without a bass tone, it is the root.
        string[] parts = name.Split('/');
        if (parts.Contains(""))
            throw CreateException();

        int rootLength = parts[0] is [_, '#' or 'b', ..] ? 2 : 1;
        string rootName = parts[0][..rootLength];
        string type = parts[0][rootLength..];
        string bassName = parts[^1] == parts[0] ? rootName : parts[^1];

        int? root = SoundLayer.FindSemitone(rootName);
        int? bass = SoundLayer.FindSemitone(bassName);
        if (root == null || bass == null || !Intervals.TryGetValue(type, out int[] intervals))
            throw CreateException();

        _bass = (bass.Value + 12) % 12; // "Cb" is -1.
        _tones[_bass] = true;
        foreach (int interval in intervals)
            _tones[(root.Value + interval + 12) % 12] = true;

        FormatException CreateException() => new($"\"{name}\" is not a chord; examples: D, F#m7, C/E");
    }

    /// <summary>Returns the frequency of a tone of the chord in hertz. Tones are counted upwards from 1.</summary>
    /// <param name="minFrequency">The frequency in hertz from which tones are counted.</param>
    /// <param name="fromBass">
    /// If true, the first tone is the bass tone of the chord, otherwise any of its tones.
    /// </param>
    public double GetFrequency(int toneNumber, double minFrequency, bool fromBass)
    {
        // The small number keeps rounding errors from skipping a key that has exactly this frequency.
        double semitonesAboveA4 = 12 * Math.Log2(minFrequency / 440) - 0.01;
        int key = KeyOfA4 + (int)Math.Ceiling(semitonesAboveA4);
        while (fromBass ? key % 12 != _bass : !_tones[key % 12])
            key++;

        for (int tone = 1; tone < toneNumber; tone++)
        {
            key++;
            while (!_tones[key % 12])
                key++;
        }
        return 440 * Math.Pow(2, (key - KeyOfA4) / 12.0);
    }
}
