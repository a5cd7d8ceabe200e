namespace Korvo.Tutorial;

using Korvo.Engine;

/// <summary>Pauses the routine of a trigger until it fires.</summary>
public sealed class TutorialTriggerYieldInstruction : YieldInstruction
{
    bool _isTriggered = true;

    public override bool KeepWaiting => _isTriggered;

    public void Triggered() => _isTriggered = false;

    public override void Reset()
    {
        base.Reset();
        _isTriggered = true;
    }
}
