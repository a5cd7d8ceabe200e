namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>Reports how far the player has come in learning to craft.</summary>
public sealed class CraftTutorAnalyticsEventUnit : TutorialUnit
{
    ValueInput<string> EventName;

    protected override void Definition()
    {
        base.Definition();
        EventName = ValueInput(nameof(EventName), "");
    }

    protected override void InnerAction() => VantorLog.PrecreatedLogs.CraftTutorEvent(_flow.GetValue(EventName));
}
