namespace Korvo.Game.DTO;

/// <summary>How much the player may own and use at the present state of the account.</summary>
public sealed class PlayerLimitClientView
{
    public int SpellLimit,
        InventorySizeLimit,
        CraftSlotLimit,
        HeroMaxLevelLimit,
        WorkerMaxLevelLimit,
        BattleHeroLimit;
    public Dictionary<string, int> ResourceLimits;
    public List<ShortItemDto> TowerLimits,
        OpeningPvpRequirements,
        SpellScreenLimits,
        ShowEnergyLimits,
        ShowCatalystLimits,
        TutorFinishMission;
    public int KnBState;
}
