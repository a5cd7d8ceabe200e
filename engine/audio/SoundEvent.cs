namespace Korvo.Engine;

/// <summary>What a bank says about one sound that the game can ask for by name.</summary>
public sealed class SoundEvent
{
    public string Name { get; init; }

    public bool Loops { get; init; }

    /// <summary>Started again, a loop goes on where it was stopped.</summary>
    public bool GoesOn { get; init; }

    /// <summary>Seconds of silence before a loop comes, in which what was heard before can go.</summary>
    public float Waits { get; init; }

    /// <summary>Seconds in which it does not begin a second time: equal sounds at once are only louder.</summary>
    public float Apart { get; init; }

    /// <summary>The seconds in which a loop comes, and in which any sound goes that is stopped gently.</summary>
    public float Fade { get; init; }

    /// <summary>
    /// The groups that make it louder and quieter, by the names that <see cref="Mixer.SetVolume"/> takes.
    /// </summary>
    public string[] Groups { get; init; } = [];

    /// <summary>Up to this distance a placed sound is heard in full.</summary>
    public float Near { get; init; }

    /// <summary>From this distance on it is not heard at all; 0: its place does not matter.</summary>
    public float Far { get; init; }

    /// <summary>
    /// The recordings. Those with the same label are played in turn; a parameter chooses the label.
    /// </summary>
    public SoundTake[] Takes { get; init; } = [];

    /// <summary>
    /// A parameter that makes the sound louder, from silence at 0 to its full volume at <see cref="FullAt"/>.
    /// </summary>
    public string Swells { get; init; }
    public float FullAt { get; init; } = 1;

    /// <summary>Not a sound but a state of the mix: while it plays, these groups are as loud as this.</summary>
    public Dictionary<string, float> Mix { get; init; }

    double _begun = double.NegativeInfinity;
    int _count;

    /// <summary>Which play of the event each recording has served last.</summary>
    int[] _served;

    /// <summary>
    /// The recording that has not been heard for longest; null if there is none, or if the event has only just begun.
    /// </summary>
    internal SoundTake NextTake(string label)
    {
        if (Math.Abs(Clock.UnscaledTime - _begun) < Apart)
            return null;
        _served ??= new int[Takes.Length];
        int next = -1;
        for (int i = 0; i < Takes.Length; i++)
            if (Takes[i].Label == label && (next < 0 || _served[i] < _served[next]))
                next = i;
        if (next < 0)
            return null;
        _begun = Clock.UnscaledTime;
        _served[next] = ++_count;
        return Takes[next];
    }
}

/// <summary>One recording in a bank.</summary>
/// <param name="Label">The value of a parameter that it belongs to, or null.</param>
/// <param name="Volume">Makes it as loud as its event should be; recordings use all that they can hold.</param>
/// <param name="Start">In bytes.</param>
/// <param name="Length">In samples.</param>
/// <param name="IsWide">Left and right differ.</param>
/// <param name="Middle">The state from which what both sides share is unpacked.</param>
/// <param name="Side">The state from which their difference is unpacked.</param>
public sealed record SoundTake(string Label, float Volume, int Start, int Length, bool IsWide, long Middle, long Side)
{
    internal static int BytesOfMiddle(int length) => (length + 1) / 2;

    /// <summary>What a recording takes in its bank.</summary>
    internal int Bytes =>
        BytesOfMiddle(Length) + (IsWide ? (Length + 2 * SoundReader.SideEvery - 1) / (2 * SoundReader.SideEvery) : 0);
}
