namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>Logs the player's progress in the crafting tutorial for analytics.</summary>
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
