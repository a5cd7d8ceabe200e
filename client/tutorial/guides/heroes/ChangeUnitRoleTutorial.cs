namespace Korvo.Tutorial;

using Korvo.Core.Signals;
using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>Lets the player turn the warrior into a guardian, with a mace and then a shield.</summary>
public sealed class ChangeUnitRoleTutorial : BaseEquipTutorial
{
    readonly string _maceId = "wpn_hammer_tank_02";
    readonly string _shieldId = "arm_shield_02";

    protected override string _targetUnitTemplateId => "hero_3";
    protected override string _targetSlot => HasMace ? "OFF_HAND" : "MAIN_HAND";
    protected override string _targetItemId => GetBestItemId(HasMace ? _shieldId : _maceId);

    // Ignores a mace that the hero is only trying on.
    bool HasMace => TargetUnit?.OriginalItemBySlot(ArtifactSlot.MAIN_HAND)?.BaseId == _maceId;

    protected override void OnItemEquipped(HeroEquipSignal signal) => UpdateProfileState();

    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        base.OnEnterNodeMessageReceive(message);
        if (message is { isStarted: false, Node.Name: TownNode })
            SelectObject("CityScreenView", "barracks_button", TutorialObject.SelectorType.Circle, isShowBlocker: false);
    }
}
