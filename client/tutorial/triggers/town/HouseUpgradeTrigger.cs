namespace Korvo.Tutorial;

using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>Fires when the upgrade of a building to this level has started.</summary>
[Unused]
public sealed class HouseUpgradeTrigger : SignalTrigger<HouseUpgradeStartedSignal>
{
    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> HouseUpgradeToId;

    protected override void Definition()
    {
        base.Definition();
        HouseUpgradeToId = ValueInput(nameof(HouseUpgradeToId), "");
    }

    protected override bool IsTriggered(HouseUpgradeStartedSignal signal) =>
        signal.ToHouseId == _flow.GetValue(HouseUpgradeToId);
}
