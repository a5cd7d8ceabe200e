namespace Korvo.Tutorial;

using Korvo.UI;

/// <summary>A tutorial for equipping a hero. It starts in the town, where it points at the barracks.</summary>
public abstract class BarracksEquipTutorial : BaseEquipTutorial
{
    protected override string _targetUnitTemplateId => "hero_3";
    protected override bool _isNeedBlockOtherUnitSlots => true;

    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        if (message is { isStarted: false, Node.Name: TownNode })
            ShowClickHand("CityScreenView", "barracks_button", TapInterval, angle: 35);
        base.OnEnterNodeMessageReceive(message);
    }
}
