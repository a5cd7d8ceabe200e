namespace Korvo.Tutorial;

using Korvo.Engine;

/// <summary>Fires when it is a good time for a hint.</summary>
public sealed class QuietMomentTrigger : TutorialTrigger
{
    QuietMoments _quietMoments;

    [Inject]
    void Construct(QuietMoments quietMoments) => _quietMoments = quietMoments;

    protected override void Subscribe() => _quietMoments.Wait(Fire);

    protected override void Unsubscribe() => _quietMoments.RemoveHint(Fire);
}
