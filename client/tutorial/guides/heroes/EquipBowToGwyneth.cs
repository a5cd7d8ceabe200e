namespace Korvo.Tutorial;

/// <summary>Lets the player give the archer a better bow.</summary>
public sealed class EquipBowToGwyneth : BaseEquipTutorial
{
    protected override string _targetUnitTemplateId => "hero_1";
    protected override string _targetSlot => "MAIN_HAND";
    protected override string _targetBaseId => "wpn_bow_archer_02";
    protected override string _targetItemId => GetBestItemId(_targetBaseId);
    protected override bool _isNeedBlockOtherUnitSlots => true;
}
