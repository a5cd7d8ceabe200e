namespace Korvo.Engine;

/// <summary>What a routine waits for. It is asked once a frame.</summary>
public abstract class YieldInstruction
{
    public abstract bool KeepWaiting { get; }

    /// <summary>Makes it ready to be waited for again.</summary>
    public virtual void Reset() { }
}
