namespace Korvo.Game.Player;

using Korvo.Battle.Model;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Settings.Content;
using Korvo.UI;

/// <summary>
/// The player's heroes and workers. Updates do not replace their objects, because screens hold them. The other part of
/// this class contains what the profile screens and the town hall have selected or show.
/// </summary>
public sealed partial class UnitStorage(
    Formulas formulas,
    GameMessenger gameMessenger,
    PlayerUnit.PlayerUnitFactory playerUnitFactory,
    WorkerUnit.WorkerUnitFactory workerUnitFactory,
    PlayerLimits playerLimits,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    PlayerAccountInfo playerAccountInfo,
    CacheDataController cacheController
) : IBattleUnitSource
{
    // In the order in which they were added.
    readonly List<PlayerUnit> _battleUnits = [];
    readonly List<WorkerUnit> _workers = [];

    /// <summary>Raised after each update of the heroes, but not of the workers.</summary>
    public event Action OnUnitsUpdated;

    /// <summary>The heroes, sorted for lists. Also contains heroes who have not joined the player.</summary>
    public List<BaseUnit> BattleUnits { get; } = [];

    /// <summary>The heroes who have joined, followed by those who can still be invited.</summary>
    public List<BaseUnit> BarracksUnits =>
        [.. BattleUnits.OrderByDescending(hero => hero is PlayerUnit { IsAvailable: true })];
    public List<PlayerUnit> JoinedUnits => [.. BattleUnits.OfType<PlayerUnit>().Where(hero => hero.IsAvailable)];
    public int JoinedUnitsCount => JoinedUnits.Count;

    public IReadOnlyList<WorkerUnit> AllWorkers => _workers;

    /// <summary>The workers who do not work in a building.</summary>
    public List<WorkerUnit> FreeWorkers { get; } = [];
    public int FreeWorkersCount => FreeWorkers.Count;

    [Unused]
    public int WorkersEfficiency => _workers.Sum(worker => worker.EfficiencyWithoutBoost);

    /// <summary>The efficiency of all workers without boosts, and what boosts add to this.</summary>
    [Unused]
    public int[] WorkersEfficiencyValueData =>
        [WorkersEfficiency, _workers.Sum(worker => worker.Efficiency) - WorkersEfficiency];

    /// <summary>
    /// The ratings of the heroes who have joined, even if their cards have not been revealed yet. Other heroes cannot
    /// fight, so the server ignores them when it computes the price of a battle.
    /// </summary>
    IEnumerable<int> Ratings => _battleUnits.Where(hero => hero.GetRealAvailableStatus()).Select(hero => hero.Rating);

    public int UnitsPower => Ratings.Sum();

    /// <summary>The total power of the strongest heroes. Includes as many heroes as can fight together.</summary>
    public int UnitsPowerForDeck => GetMaxUnitsPowerForDeck(playerLimits.BattleHeroLimit);

    /// <summary>The strongest heroes. The list contains as many heroes as can fight together.</summary>
    public IEnumerable<PlayerUnit> StrongestUnits =>
        JoinedUnits.OrderByDescending(hero => hero.Rating).Take(playerLimits.BattleHeroLimit);

    public int GetMaxUnitsPowerForDeck(int deckSize) => PowerRules.GetSquadPower(Ratings, deckSize);

    public PlayerUnit GetBattleUnit(string uid) => _battleUnits.Find(unit => unit.Id == uid);

    public PlayerUnit GetBattleUnitByTemplateId(string id) => _battleUnits.Find(unit => unit.TemplateId == id);

    public WorkerUnit GetWorker(string uid) => _workers.Find(unit => unit.Id == uid);

    public WorkerUnit GetWorkerByTemplate(string templateId) => _workers.Find(unit => unit.TemplateId == templateId);

    public UnitDeckSlotModel GetBattleDeckSlotModel(string id) =>
        GetBattleUnit(id) is { } hero ? CreateDeckSlot(hero) : null;

    public List<UnitDeckSlotModel> GetAllDeckSlotUnits() => _battleUnits.ConvertAll(CreateDeckSlot);

    static UnitDeckSlotModel CreateDeckSlot(PlayerUnit hero) =>
        new PlayerUnitDeckSlotModel { Id = hero.Id, PlayerUnit = hero };

    /// <summary>Updates the heroes. If there are new ones, only reports the last of them.</summary>
    public void UpdateBattleUnits(
        List<PlayerUnitDto> battleUnitsDto,
        DynamicConfig cfg,
        OrderedDictionary<string, ItemBase> equippedItems
    )
    {
        _battleUnits.RemoveAll(unit => !battleUnitsDto.Exists(dto => dto.Id == unit.Id));
        PlayerUnit newUnit = null;
        foreach (var dto in battleUnitsDto)
        {
            if (clientConfigs.Value.Characters.GetCharacter(dto.VisualId) is not { } character)
            {
                VantorLog.LogError(LogCategory.PLAYER_STATE, $"Can't find character config {dto.VisualId}");
                continue;
            }

            // A hero who has not joined is hidden until the player's level in the tower is higher than this one.
            bool isHidden = !dto.IsAvailable && character.ShowOnTowerLevel >= playerAccountInfo.TowerLevel;
            if (isHidden)
                continue;

            var unit = GetBattleUnit(dto.Id);
            if (unit == null)
            {
                unit = playerUnitFactory.Create();
                unit.OverrideFunctions = formulas.OverrideFunctions;
                _battleUnits.Add(unit);
                newUnit = unit;
            }
            unit.UpdateData(dto, cfg, equippedItems);
        }

        BattleUnits.Clear();
        BattleUnits.AddRange(_battleUnits);
        BattleUnits.Sort();

        Faults.InvokeHandlers(OnUnitsUpdated, "A handler of OnUnitsUpdated failed");
        if (newUnit != null)
            gameMessenger.RaiseEvent(new NewHeroAddedSignal(newUnit));
    }

    public void UpdateWorkers(
        List<AccountWorkerModel> workersDto,
        DynamicConfig cfg,
        OrderedDictionary<string, ItemBase> equippedItems
    )
    {
        _workers.RemoveAll(unit => !workersDto.Exists(dto => dto.Id == unit.Id));
        foreach (var dto in workersDto)
        {
            var known = GetWorker(dto.Id);
            if (known != null)
            {
                known.UpdateData(dto, cfg, equippedItems);
                continue;
            }

            var newWorker = CreateWorker();
            bool isInConfig = newWorker.UpdateData(dto, cfg, equippedItems);
            if (isInConfig)
                _workers.Add(newWorker);
        }

        UpdateFreeWorkers();
    }

    WorkerUnit CreateWorker()
    {
        var worker = workerUnitFactory.Create();
        worker.OverrideFunctions = formulas.OverrideFunctions;
        return worker;
    }

    public void UpdateFreeWorkers()
    {
        FreeWorkers.Clear();
        FreeWorkers.AddRange(_workers.Where(worker => string.IsNullOrEmpty(worker.WorkerSlotData.BuildingType)));
    }

    /// <summary>Only called for another player, whose town hall is never shown.</summary>
    public void Clear()
    {
        _battleUnits.Clear();
        _workers.Clear();
        BattleUnits.Clear();
        FreeWorkers.Clear();
    }
}
