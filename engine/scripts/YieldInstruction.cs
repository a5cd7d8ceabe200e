namespace Korvo.Engine;

/// <summary>A condition for which a routine waits. It is checked once per frame.</summary>
public abstract class YieldInstruction
{
    public abstract bool KeepWaiting { get; }

    /// <summary>Resets the condition, so that a routine can wait for it again.</summary>
    public virtual void Reset() { }
}
