namespace Korvo.Game.Player;

using Korvo.Const;
using Korvo.Core.DataProvider;
using Korvo.Game.DTO;

/// <summary>
/// How far the player may go for now, as the server last said. Until it has spoken, the numbers are 0 and nothing is
/// required.
/// </summary>
[DataRoot("PlayerLimits")]
public sealed class PlayerLimits
{
    public const int DEFAULT_LIMIT = -1;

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

    // Requirements, not amounts.
    public List<ShortItemDto> TowerLimits => _limits.TowerLimits;
    public List<ShortItemDto> SpellScreenLimits => _limits.SpellScreenLimits;
    public List<ShortItemDto> ShowEnergyLimits => _limits.ShowEnergyLimits;
    public List<ShortItemDto> ShowCatalystLimits => _limits.ShowCatalystLimits;
    public List<ShortItemDto> PvpLimits => _limits.OpeningPvpRequirements;
    public List<ShortItemDto> SoftTutorFinishMission => _limits.TutorFinishMission;

    /// <summary>How much of a currency can be stored, or -1 if there is no limit.</summary>
    public int GetResourceLimit(string currencyDtoId) =>
        _limits.ResourceLimits.GetValueOrDefault(currencyDtoId, DEFAULT_LIMIT);

    /// <summary>
    /// Replaces everything. What opens spells and catalysts is known here if the server leaves it out.
    /// </summary>
    public void UpdateLimits(PlayerLimitClientView newLimits)
    {
        newLimits.SpellScreenLimits ??= [ItemType.TECH.Of("tech_bomb")];
        newLimits.ShowCatalystLimits ??=
        [
            ItemType.TECH.Of("tech_bomb"),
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
