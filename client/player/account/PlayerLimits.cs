namespace Korvo.Game.Player;

using Korvo.Const;
using Korvo.Core.DataProvider;
using Korvo.Game.DTO;

/// <summary>
/// The player's limits, and the requirements of some features. Until the server has sent them, all numbers are 0, and
/// there are no requirements.
/// </summary>
[DataRoot("PlayerLimits")]
public sealed class PlayerLimits
{
    public const int DEFAULT_LIMIT = -1;
    const string SpellTechnology = "tech_bomb";

    PlayerLimitClientView _limits = new()
    {
        ResourceLimits = [],
        TowerLimits = [],
        OpeningPvpRequirements = [],
        SpellScreenLimits = [],
        ShowEnergyLimits = [],
        ShowCatalystLimits = [],
        TutorFinishMission = [],
    };

    public int CraftSlotsCount => _limits.CraftSlotLimit;
    public int InventorySlotsCount => _limits.InventorySizeLimit;
    public int HeroMaxLevelLimit => _limits.HeroMaxLevelLimit;
    public int WorkerMaxLevelLimit => _limits.WorkerMaxLevelLimit;
    public int BattleHeroLimit => _limits.BattleHeroLimit;

    [Unused]
    public int KnBState => _limits.KnBState;

    // Despite their names, the following lists are the requirements of features, not limits.
    public List<ShortItemDto> TowerLimits => _limits.TowerLimits;
    public List<ShortItemDto> SpellScreenLimits => _limits.SpellScreenLimits;
    public List<ShortItemDto> ShowEnergyLimits => _limits.ShowEnergyLimits;
    public List<ShortItemDto> ShowCatalystLimits => _limits.ShowCatalystLimits;
    public List<ShortItemDto> PvpLimits => _limits.OpeningPvpRequirements;
    public List<ShortItemDto> SoftTutorFinishMission => _limits.TutorFinishMission;

    /// <summary>Returns how much of a currency the player can store; -1 if there is no limit.</summary>
    public int GetResourceLimit(string currencyDtoId) =>
        _limits.ResourceLimits.GetValueOrDefault(currencyDtoId, DEFAULT_LIMIT);

    /// <summary>
    /// Replaces all limits. If the server sends no requirements for spells and catalysts, uses defaults.
    /// </summary>
    public void UpdateLimits(PlayerLimitClientView newLimits)
    {
        newLimits.SpellScreenLimits ??= [ItemType.TECH.Of(SpellTechnology)];
        newLimits.ShowCatalystLimits ??=
        [
            ItemType.TECH.Of(SpellTechnology),
            ItemType.BUILD.Of(HousesConst.LABORATORY_HOUSE),
        ];
        newLimits.ResourceLimits ??= [];
        newLimits.TowerLimits ??= [];
        newLimits.OpeningPvpRequirements ??= [];
        newLimits.ShowEnergyLimits ??= [];
        newLimits.TutorFinishMission ??= [];
        _limits = newLimits;
    }
}
