namespace Korvo.Game.Labyrinth;

using Korvo.Battle.Model;
using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.UI;

// The squad in this run, its bounties, and the price of healing.
public sealed partial class LabyrinthEntity
{
    readonly LabyrinthUnit.Factory _unitFactory;
    readonly BountyEntity.Factory _bountyFactory;
    readonly ArtifactsStorage _artifactsStorage;
    readonly CacheDataController _cache;
    readonly PlayerLimits _playerLimits;
    readonly ItemBase _healCost;

    // ---- the squad ----

    /// <summary>Sorted by <see cref="LabyrinthUnit.UnitNumber"/>.</summary>
    public List<LabyrinthUnit> PlayerUnits { get; } = [];

    /// <summary>
    /// The total power of the strongest units. Includes as many units as can fight at a time. Wounds reduce their
    /// power.
    /// </summary>
    public int SquadPower =>
        (int)PlayerUnits.Select(unit => unit.PowerLeft).OrderDescending().Take(_playerLimits.BattleHeroLimit).Sum();

    /// <summary>Whether the enemies in the selected cell are stronger than the squad.</summary>
    public bool IsOutmatched => SelectedCell is BattleLabyrinthCell battle && SquadPower < battle.GearScore;

    /// <summary>All dead and wounded units: first the dead, then those with the least health.</summary>
    public List<LabyrinthUnit> UnitsForResurrect =>
        [
            .. PlayerUnits
                .Where(unit => unit.IsInjured)
                .OrderByDescending(unit => unit.IsDead)
                .ThenBy(unit => unit.CurrentHealh)
                .ThenBy(unit => unit.UnitNumber),
        ];
    public bool IsHaveInjuredUnits => PlayerUnits.Exists(unit => unit.IsInjured);

    /// <summary>
    /// Whether all health bars are empty. Unlike IsDead, this does not change after a healing until the screen has filled
    /// them.
    /// </summary>
    public bool IsAllUnitsDead => PlayerUnits.TrueForAll(unit => unit.CurrentHealh <= 0);

    /// <summary>Adds new units and updates the others. Units that are missing in the list are not removed.</summary>
    public void UpdateUnits(List<LabyrinthCharacterDto> units)
    {
        _labyrinthData.UsedCharacters = units;
        foreach (var record in units ?? [])
        {
            if (TryGetUnit(record.Id, out var unit))
                unit.Update(record);
            else
                PlayerUnits.Add(_unitFactory.Create(record, true)); // Stores the portrait on the device.
        }
        PlayerUnits.Sort();
    }

    public bool TryGetUnit(string id, out LabyrinthUnit unit)
    {
        unit = PlayerUnits.Find(known => known.Id == id);
        return unit != null;
    }

    /// <summary>Sets the leader of the squad, who stays the same during a run.</summary>
    public void SetAvatarUnit(string uid)
    {
        if (TryGetUnit(uid, out var unit))
            unit.IsAvatarUnit = true;
    }

    /// <summary>The leader, whose model represents the squad in the dungeon; null if the squad is empty.</summary>
    public LabyrinthUnit GetMainHeroUnit() =>
        PlayerUnits.Find(unit => unit.IsAvatarUnit) ?? PlayerUnits.FirstOrDefault();

    public UnitDeckSlotModel GetBattleDeckSlotModel(string id) =>
        TryGetUnit(id, out var unit) ? CreateCard(unit) : null;

    public List<UnitDeckSlotModel> GetAllDeckSlotUnits() => PlayerUnits.ConvertAll(CreateCard);

    static UnitDeckSlotModel CreateCard(LabyrinthUnit unit) =>
        new LabyrinthUnitDeckSlotModel { Id = unit.Id, LabyrinthUnit = unit };

    // ---- healing ----

    /// <summary>The price of healing; null if the server has not sent one.</summary>
    [Unused]
    public ItemBase HealCost => _healCost;
    public long ResurrectCost => _healCost?.ItemCount ?? 0;

    [Unused]
    public string ResurrectIcon => _healCost?.ItemIconSmall ?? "";
    public bool IsHaveResourcesForHeal =>
        _healCost != null && _artifactsStorage.IsHaveItem(_healCost, out _, compareVisualIdForArtifacts: false);

    /// <summary>Whether the selected unit is wounded or dead, and the player can pay for healing.</summary>
    [Unused]
    public bool IsHealButtonEnabled =>
        _cache.GetData(UIConst.SELECTED_LABYRINTH_UNIT_CACHE_NAME) is LabyrinthUnit { IsInjured: true }
        && IsHaveResourcesForHeal;

    // ---- bounties ----

    public List<BountyEntity> Bounties { get; } = [];

    [Unused]
    public bool IsNeedShowBounties => Bounties.Count > 0;

    public void UpdateBounties(List<BountyDto> bounties)
    {
        _labyrinthData.ActiveBounties = bounties;
        Bounties.Clear();
        Bounties.AddRange((bounties ?? []).Select(_bountyFactory.Create));
    }

    public bool TryGetBounty(string templateId, out BountyEntity bounty)
    {
        bounty = Bounties.Find(known => known.TemplateId == templateId);
        return bounty != null;
    }
}
