namespace Korvo.Tutorial;

using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>The upgrade of a building to a level has begun.</summary>
[Unused]
public sealed class HouseUpgradeTrigger : SignalTrigger<HouseUpgradeStartedSignal>
{
    [Names(NamesAttribute.Id)]
    ValueInput<string> HouseUpgradeToId;

    protected override void Definition()
    {
        base.Definition();
        HouseUpgradeToId = ValueInput(nameof(HouseUpgradeToId), "");
    }

    protected override bool IsTriggered(HouseUpgradeStartedSignal signal) =>
        signal.ToHouseId == _flow.GetValue(HouseUpgradeToId);
}
