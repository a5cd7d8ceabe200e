namespace Korvo.Engine;

/// <summary>One thing that a figure can be doing.</summary>
/// <param name="Trigger">Leads here; empty if only other states or code do.</param>
/// <param name="From">The only state in which the trigger counts; empty for any.</param>
/// <param name="Speed">The float that multiplies the clip's speed; empty for none.</param>
/// <param name="Offset">
/// The float that says how far into its loop the clip is shifted, from 0 to 1; empty for none.
/// </param>
/// <param name="Then">The state that follows when the clip has ended; empty to stay at its last pose.</param>
/// <param name="Blend">Seconds in which the last pose fades into this state.</param>
public sealed record AnimatorState(
    string Name,
    Clip Clip,
    string Trigger = "",
    string From = "",
    string Speed = "",
    string Offset = "",
    string Then = "",
    float Blend = 0.12f
)
{
    public int Hash { get; } = Animator.Hash(Name);
    public StateBehaviourSource[] Behaviours { get; init; } = [];
}

/// <summary>What an <see cref="Animator"/> can do: a table of states, of which the first is where it starts.</summary>
public sealed class AnimatorController
{
    public AnimatorController(string name, AnimatorState[] states, IReadOnlyDictionary<string, float> floats)
    {
        Name = name;
        States = states;
        Floats = floats;
        Triggers = states.Select(s => s.Trigger).Where(t => t != "").ToHashSet();
        Nodes = [.. states.SelectMany(s => s.Clip.Nodes).Distinct()];
    }

    public string Name { get; }
    public AnimatorState[] States { get; }

    /// <summary>The float parameters with their first values.</summary>
    public IReadOnlyDictionary<string, float> Floats { get; }
    public IReadOnlySet<string> Triggers { get; }

    /// <summary>Everything that any of its clips moves.</summary>
    internal string[] Nodes { get; }

    public override string ToString() => Name;
}
