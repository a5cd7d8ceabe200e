namespace Korvo.Tutorial;

using Korvo.UI;

/// <summary>One that begins in the town: it points at the way into the barracks too.</summary>
public abstract class BarracksEquipTutorial : BaseEquipTutorial
{
    protected override string _targetUnitTemplateId => "hero_3";
    protected override bool _isNeedBlockOtherUnitSlots => true;

    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        if (message is { isStarted: false, Node.Name: "TownScreenNode" })
            ShowClickHand("CityScreenView", "barracks_button", 3, 35);
        base.OnEnterNodeMessageReceive(message);
    }
}
