namespace Korvo.Tutorial;

/// <summary>Lets the player give the warrior a shield.</summary>
public sealed class EquipShieldTutorial : BarracksEquipTutorial
{
    protected override string _targetSlot => "OFF_HAND";
    protected override string _targetBaseId => "arm_shield_02";
    protected override string _targetItemId => GetBestItemId(_targetBaseId);
}
