namespace Korvo.Game.DTO;

/// <summary>The player's limits, and the requirements of features that he may not have unlocked yet.</summary>
public sealed class PlayerLimitClientView
{
    public int SpellLimit;
    public int InventorySizeLimit;
    public int CraftSlotLimit;
    public int HeroMaxLevelLimit;
    public int WorkerMaxLevelLimit;
    public int BattleHeroLimit;

    /// <summary>The limits by the id of the resource. A resource without an entry is not limited.</summary>
    public Dictionary<string, int> ResourceLimits;

    /// <summary>The requirements for the tower. The lists after this one are for other features.</summary>
    public List<ShortItemDto> TowerLimits;
    public List<ShortItemDto> OpeningPvpRequirements;
    public List<ShortItemDto> SpellScreenLimits;
    public List<ShortItemDto> ShowEnergyLimits;
    public List<ShortItemDto> ShowCatalystLimits;

    /// <summary>Until the player meets these requirements, speeding up crafts is free.</summary>
    public List<ShortItemDto> TutorFinishMission;
    public int KnBState;
}
