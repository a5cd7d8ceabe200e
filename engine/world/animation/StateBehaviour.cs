namespace Korvo.Engine;

/// <summary>Code that hangs on a state of an <see cref="Animator"/>. Each animator has its own instances.</summary>
public abstract class StateBehaviour
{
    /// <summary>The state that it hangs on.</summary>
    public AnimatorState State { get; internal set; }

    public virtual void OnEnter(Animator animator) { }

    /// <summary>Every frame while the animator is in the state.</summary>
    public virtual void OnFrame(Animator animator) { }

    public virtual void OnExit(Animator animator) { }
}

/// <summary>A behaviour as an animation file names it: its class, and its fields as text.</summary>
public sealed record StateBehaviourSource(string Type, IReadOnlyDictionary<string, string> Fields);
