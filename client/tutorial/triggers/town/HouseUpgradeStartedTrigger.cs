namespace Korvo.Tutorial;

using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>Fires when the upgrade of a building to this level has started.</summary>
[Unused]
public sealed class HouseUpgradeStartedTrigger : SignalTrigger<HouseUpgradeStartedSignal>
{
    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> ToHouseId;

    protected override void Definition()
    {
        base.Definition();
        ToHouseId = ValueInput(nameof(ToHouseId), "");
    }

    protected override bool IsTriggered(HouseUpgradeStartedSignal signal) =>
        signal.ToHouseId == _flow.GetValue(ToHouseId);
}
