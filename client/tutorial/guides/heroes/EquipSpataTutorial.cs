namespace Korvo.Tutorial;

/// <summary>Lets the player give the warrior a better sword.</summary>
[Unused]
public sealed class EquipSpataTutorial : BaseEquipTutorial
{
    protected override string _targetUnitTemplateId => "hero_3";
    protected override string _targetSlot => "MAIN_HAND";
    protected override string _targetItemId => GetBestItemId("wpn_sword_warrior_02");
}
