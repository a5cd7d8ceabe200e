/*
 * Matches each HouseUpdateCompleteSignal against one configured building id: Definition declares
 * the input with an empty default, and IsTriggered reads it again for every signal and requires
 * exact equality.
 */
namespace Korvo.Tutorial;

using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>Fires when a building has reached this level.</summary>
[Unused]
public sealed class HouseUpgradeCompleteTrigger : SignalTrigger<HouseUpdateCompleteSignal>
{
    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> HouseUpgradeToId;

    protected override void Definition()
    {
        base.Definition();
        HouseUpgradeToId = ValueInput(nameof(HouseUpgradeToId), "");
    }

    protected override bool IsTriggered(HouseUpdateCompleteSignal signal) =>
        signal.ToHouseId == _flow.GetValue(HouseUpgradeToId);
}
