namespace Korvo.Engine;

/// <summary>A sound that the game can play by its name: the recordings, and how they are played.</summary>
public sealed class SoundEvent
{
    public string Name { get; init; }

    public bool Loops { get; init; }

    /// <summary>
    /// If true, the sound continues where it was stopped when it is started again. Only for events with one recording.
    /// </summary>
    public bool ResumesAtLastPosition { get; init; }

    /// <summary>Seconds of silence before a loop fades in, so that the previous sound can fade out.</summary>
    public float StartDelay { get; init; }

    /// <summary>The minimum time between two starts, in seconds. Starts in quick succession are too loud.</summary>
    public float MinStartInterval { get; init; }

    /// <summary>The time in which a loop fades in and any sound fades out, in seconds.</summary>
    public float FadeSeconds { get; init; }

    /// <summary>The groups whose volumes apply to this sound, such as "vca:/MUSIC".</summary>
    public string[] Groups { get; init; } = [];

    /// <summary>Up to this distance, a positional sound has its full volume.</summary>
    public float MinDistance { get; init; }

    /// <summary>From this distance on, a positional sound is silent. If 0, the position has no effect.</summary>
    public float MaxDistance { get; init; }

    /// <summary>
    /// The recordings. A parameter selects a label, and the recordings with this label are played in turn.
    /// </summary>
    public SoundTake[] Takes { get; init; } = [];

    /// <summary>
    /// A parameter that controls the volume, from silence at 0 to the full volume at <see cref="FullVolumeValue"/>.
    /// </summary>
    public string VolumeParameter { get; init; }
    public float FullVolumeValue { get; init; } = 1;

    /// <summary>
    /// The factors for the volumes of groups, by the groups' names. If set, this event plays no sound, but changes
    /// these volumes.
    /// </summary>
    public Dictionary<string, float> GroupVolumeFactors { get; init; }

    double _lastStartTime = double.NegativeInfinity;
    int _playCount;

    /// <summary>When each recording was last played: a low number means long ago, and 0 never.</summary>
    int[] _lastPlayNumbers;

    /// <summary>
    /// Selects the recording with this label that was not played for the longest time, and counts it as played. Null if
    /// there is none, or if the last start was less than <see cref="MinStartInterval"/> seconds ago.
    /// </summary>
    internal SoundTake SelectNextTake(string label)
    {
        if (Clock.UnscaledTime - _lastStartTime < MinStartInterval)
            return null;

        _lastPlayNumbers ??= new int[Takes.Length];
        int next = -1;
        for (int i = 0; i < Takes.Length; i++)
        {
            if (Takes[i].Label == label && (next < 0 || _lastPlayNumbers[i] < _lastPlayNumbers[next]))
                next = i;
        }
        if (next < 0)
            return null;

        _lastStartTime = Clock.UnscaledTime;
        _playCount++;
        _lastPlayNumbers[next] = _playCount;
        return Takes[next];
    }
}

/// <summary>One recording in a bank.</summary>
/// <param name="Label">
/// The parameter and the value that select this recording, as "parameter=value"; null if none does.
/// </param>
/// <param name="Volume">The samples are stored as loud as possible. This factor gives them the intended volume.</param>
/// <param name="Start">The offset among the recordings of the bank, in bytes.</param>
/// <param name="Length">In samples.</param>
/// <param name="IsStereo">Whether the recording is stereo.</param>
/// <param name="MidState">The codec's state at the start of the mid channel, the average of left and right.</param>
/// <param name="SideState">
/// The codec's state at the start of the side channel, half the difference between left and right.
/// </param>
public sealed record SoundTake(
    string Label,
    float Volume,
    int Start,
    int Length,
    bool IsStereo,
    long MidState,
    long SideState
)
{
    internal static int GetMidByteCount(int length) => length / 2 + length % 2; // Without an overflow in damaged banks.

    static int GetSideByteCount(int length)
    {
        const int samplesPerByte = 2 * SoundReader.SideInterval;
        return (length + samplesPerByte - 1) / samplesPerByte;
    }

    /// <summary>The size of the recording in the bank, in bytes.</summary>
    internal int ByteCount => GetMidByteCount(Length) + (IsStereo ? GetSideByteCount(Length) : 0);
}
