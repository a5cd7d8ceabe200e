namespace Korvo.Tutorial;

/// <summary>Lets the player give his first sword to the hero who has no weapon.</summary>
public sealed class EquipForgedSwordTutorial : BarracksEquipTutorial
{
    protected override string _targetUnitTemplateId => "tutor_hero_4";
    protected override string _targetSlot => "MAIN_HAND";
    protected override string _targetBaseId => "wpn_sword_warrior_01";
    protected override string _targetItemId => GetBestItemId(_targetBaseId);
}
