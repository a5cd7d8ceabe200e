namespace Korvo.Game.Labyrinth;

using Korvo.Battle.Model;
using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.UI;

// Who walks through the labyrinth, with what advantages, and what healing costs him.
public sealed partial class LabyrinthEntity
{
    readonly LabyrinthUnit.Factory _unitFactory;
    readonly BountyEntity.Factory _bountyFactory;
    readonly ArtifactsStorage _artifactsStorage;
    readonly CacheDataController _cache;
    readonly PlayerLimits _playerLimits;
    readonly ItemBase _healCost;

    // ---- the squad ----

    /// <summary>The squad, sorted by the units' numbers.</summary>
    public List<LabyrinthUnit> PlayerUnits { get; } = [];

    /// <summary>What the units are worth with their wounds, as many as can fight at a time.</summary>
    public int SquadPower =>
        (int)PlayerUnits.Select(unit => unit.PowerLeft).OrderDescending().Take(_playerLimits.BattleHeroLimit).Sum();

    /// <summary>Whoever waits in the chosen cell is mightier.</summary>
    public bool IsOutmatched => SelectedCell is BattleLabyrinthCell battle && SquadPower < battle.GearScore;

    /// <summary>Everybody whom healing would help: the dead first, then those with the least health.</summary>
    public List<LabyrinthUnit> UnitsForResurrect =>
        [
            .. PlayerUnits
                .Where(unit => unit.IsInjured)
                .OrderByDescending(unit => unit.IsDead)
                .ThenBy(unit => unit.CurrentHealh)
                .ThenBy(unit => unit.UnitNumber),
        ];
    public bool IsHaveInjuredUnits => PlayerUnits.Exists(unit => unit.IsInjured);
    public bool IsAllUnitsDead => PlayerUnits.TrueForAll(unit => unit.CurrentHealh <= 0);

    /// <summary>Takes over what the server says of the units; one that it leaves out stays in the squad.</summary>
    public void UpdateUnits(List<LabyrinthCharacterDto> units)
    {
        _labyrinthData.UsedCharacters = units;
        foreach (var record in units ?? [])
            if (TryGetUnit(record.Id, out var unit))
                unit.Update(record);
            else
                PlayerUnits.Add(_unitFactory.Create(record, true));
        PlayerUnits.Sort();
    }

    public bool TryGetUnit(string id, out LabyrinthUnit unit)
    {
        unit = PlayerUnits.Find(known => known.Id == id);
        return unit != null;
    }

    public void SetAvatarUnit(string uid)
    {
        if (TryGetUnit(uid, out var unit))
            unit.IsAvatarUnit = true;
    }

    /// <summary>The unit whose figure walks through the dungeon; null without a squad.</summary>
    public LabyrinthUnit GetMainHeroUnit() =>
        PlayerUnits.Find(unit => unit.IsAvatarUnit) ?? PlayerUnits.FirstOrDefault();

    public UnitDeckSlotModel GetBattleDeckSlotModel(string id) => TryGetUnit(id, out var unit) ? CardOf(unit) : null;

    public List<UnitDeckSlotModel> GetAllDeckSlotUnits() => PlayerUnits.ConvertAll(CardOf);

    static UnitDeckSlotModel CardOf(LabyrinthUnit unit) =>
        new LabyrinthUnitDeckSlotModel { Id = unit.Id, LabyrinthUnit = unit };

    // ---- healing ----

    /// <summary>Null if the server has named no price.</summary>
    [Unused]
    public ItemBase HealCost => _healCost;
    public long ResurrectCost => _healCost?.ItemCount ?? 0;

    [Unused]
    public string ResurrectIcon => _healCost?.ItemIconSmall ?? "";
    public bool IsHaveResourcesForHeal =>
        _healCost != null && _artifactsStorage.IsHaveItem(_healCost, out _, compareVisualIdForArtifacts: false);

    /// <summary>The unit that the player looks at is hurt, and he can pay.</summary>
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
