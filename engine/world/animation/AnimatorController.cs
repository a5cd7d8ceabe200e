namespace Korvo.Engine;

/// <summary>A state of an <see cref="Animator"/>, such as walking, with the clip that it plays.</summary>
/// <param name="Trigger">The trigger that enters this state; empty if only other states or code do.</param>
/// <param name="From">The only state in which the trigger works; empty for any state.</param>
/// <param name="SpeedParameter">The float parameter that multiplies the clip's speed; empty for none.</param>
/// <param name="OffsetParameter">
/// The float parameter that shifts the clip's time, as a fraction of its length; empty for none.
/// </param>
/// <param name="Then">The state that follows at the end of the clip; empty to stay in the last pose.</param>
/// <param name="Blend">How many seconds it takes to blend from the last pose into this state.</param>
public sealed record AnimatorState(
    string Name,
    AnimationClip Clip,
    string Trigger = "",
    string From = "",
    string SpeedParameter = "",
    string OffsetParameter = "",
    string Then = "",
    float Blend = 0.12f
)
{
    public int Hash { get; } = Animator.GetStateHash(Name);
    public StateBehaviourSource[] Behaviours { get; init; } = [];
}

/// <summary>The states that an <see cref="Animator"/> can play. It starts with the first one.</summary>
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

    /// <summary>The float parameters with their initial values.</summary>
    public IReadOnlyDictionary<string, float> Floats { get; }
    public IReadOnlySet<string> Triggers { get; }

    /// <summary>The names of all transforms that the clips move.</summary>
    internal string[] Nodes { get; }

    public override string ToString() => Name;
}
