namespace Korvo.Engine;

/// <summary>
/// Code that runs while an <see cref="Animator"/> is in a state. Each animator has its own instances.
/// </summary>
public abstract class StateBehaviour
{
    /// <summary>The state that this behaviour belongs to.</summary>
    public AnimatorState State { get; internal set; }

    /// <summary>Called when the animator enters the state. It must not change the state here.</summary>
    public virtual void OnEnter(Animator animator) { }

    /// <summary>Called in every frame while the animator is in the state. It can change the state here.</summary>
    public virtual void OnFrame(Animator animator) { }

    public virtual void OnExit(Animator animator) { }
}

/// <summary>A behaviour as defined in an animation file: the name of its class, and its fields as text.</summary>
public sealed record StateBehaviourSource(string Type, IReadOnlyDictionary<string, string> Fields);
