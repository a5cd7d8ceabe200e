namespace Korvo.Engine;

/// <summary>What a bank says about one sound that the game can ask for by name.</summary>
public sealed class SoundEvent
{
    public string Name { get; init; }

    /// <summary>How far its loudest moment reaches, from 0 to 1.</summary>
    public float Volume { get; init; } = 1;
    public bool Loops { get; init; }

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

    /// <summary>The recordings; the first is played unless a parameter has chosen another by its label.</summary>
    public SoundTake[] Takes { get; init; } = [];

    /// <summary>
    /// A parameter that makes the sound louder, from silence at 0 to its full volume at <see cref="FullAt"/>.
    /// </summary>
    public string Swells { get; init; }
    public float FullAt { get; init; } = 1;

    /// <summary>Not a sound but a state of the mix: while it plays, these groups are as loud as this.</summary>
    public Dictionary<string, float> Mix { get; init; }
}

/// <summary>
/// One recording in a bank: where it starts and how long it is, and the states from which its two channels are
/// unpacked.
/// </summary>
public sealed record SoundTake(string Label, int Start, int Length, long Left, long Right);
