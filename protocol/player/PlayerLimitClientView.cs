namespace Korvo.Game.DTO;

/// <summary>How much the player may own and use at the present state of the account.</summary>
public sealed class PlayerLimitClientView
{
    public int SpellLimit;
    public int InventorySizeLimit;
    public int CraftSlotLimit;
    public int HeroMaxLevelLimit;
    public int WorkerMaxLevelLimit;
    public int BattleHeroLimit;
    public Dictionary<string, int> ResourceLimits;
    public List<ShortItemDto> TowerLimits;
    public List<ShortItemDto> OpeningPvpRequirements;
    public List<ShortItemDto> SpellScreenLimits;
    public List<ShortItemDto> ShowEnergyLimits;
    public List<ShortItemDto> ShowCatalystLimits;
    public List<ShortItemDto> TutorFinishMission;
    public int KnBState;
}
