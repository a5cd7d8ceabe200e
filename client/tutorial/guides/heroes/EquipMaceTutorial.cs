namespace Korvo.Tutorial;

/// <summary>Lets the player give the warrior a mace.</summary>
[Unused]
public sealed class EquipMaceTutorial : BarracksEquipTutorial
{
    protected override string _targetSlot => "MAIN_HAND";
    protected override string _targetBaseId => "wpn_hammer_tank_02";
    protected override string _targetItemId => GetBestItemId(_targetBaseId);
}
