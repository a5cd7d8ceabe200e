namespace Korvo.Game.Player;

using Korvo.Battle.Model;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Settings.Content;
using Korvo.UI;

/// <summary>The player's heroes and workers. Updates do not replace their objects, because screens hold them.</summary>
public sealed class UnitStorage(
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
    public List<SimpleWorkerSlotData> TownhallWorkers { get; } = [];

    /// <summary>The selected list: heroes, or workers if the selected tab is 1. No screen reads it yet.</summary>
    public List<BaseUnit> ProfileUnits { get; private set; } = [];

    /// <summary>The same as <see cref="AllWorkers"/>, but of the type that <see cref="ProfileUnits"/> needs.</summary>
    public List<BaseUnit> Workers { get; } = [];
    public SpecialReactiveProperty<int> StrongholdSelectedTab { get; } = new(0);

    [Unused]
    public int WorkersEfficiency => _workers.Sum(worker => worker.EfficiencyWithoutBoost);

    /// <summary>The efficiency of all workers without boosts, and what boosts add to this.</summary>
    [Unused]
    public int[] WorkersEfficiencyValueData =>
        [WorkersEfficiency, _workers.Sum(worker => worker.Efficiency) - WorkersEfficiency];

    /// <summary>
    /// The ratings of the heroes who have joined. Other heroes cannot fight, so the server ignores them when it
    /// computes the price of a battle.
    /// </summary>
    IEnumerable<int> Ratings => _battleUnits.Where(hero => hero.GetRealAvailableStatus()).Select(hero => hero.Rating);

    public int UnitsPower => Ratings.Sum();

    /// <summary>The total power of the strongest heroes. Includes as many heroes as can fight together.</summary>
    public int UnitsPowerForDeck => GetMaxUnitsPowerForDeck(playerLimits.BattleHeroLimit);

    /// <summary>The strongest heroes. The list contains as many heroes as can fight together.</summary>
    public IEnumerable<PlayerUnit> StrongestUnits =>
        JoinedUnits.OrderByDescending(hero => hero.Rating).Take(playerLimits.BattleHeroLimit);

    public int GetMaxUnitsPowerForDeck(int deckSize) => HeroRules.GetSquadPower(Ratings, deckSize);

    public PlayerUnit GetBattleUnit(string uid) => _battleUnits.Find(unit => unit.Id == uid);

    public PlayerUnit GetBattleUnitByTemplateId(string id) => _battleUnits.Find(unit => unit.TemplateId == id);

    public WorkerUnit GetWorker(string uid) => _workers.Find(unit => unit.Id == uid);

    public WorkerUnit GetWorkerByTemplate(string templateId) => _workers.Find(unit => unit.TemplateId == templateId);

    public UnitDeckSlotModel GetBattleDeckSlotModel(string id) =>
        GetBattleUnit(id) is { } hero ? new PlayerUnitDeckSlotModel { Id = id, PlayerUnit = hero } : null;

    public List<UnitDeckSlotModel> GetAllDeckSlotUnits() =>
        _battleUnits.ConvertAll(hero => GetBattleDeckSlotModel(hero.Id));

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

            // A hero who has not joined is hidden until the player has come far enough in the tower.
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

        Workers.Clear();
        Workers.AddRange(_workers);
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

    public void Clear()
    {
        _battleUnits.Clear();
        _workers.Clear();
        Workers.Clear();
        BattleUnits.Clear();
        FreeWorkers.Clear();
    }

    // ---- the profile screens ----

    /// <summary>
    /// Makes the selected worker the unit of the profile screen, and selects the list of workers. Returns false if no
    /// worker is selected.
    /// </summary>
    public bool PrepareWorkerProfile()
    {
        if (cacheController.GetData(UIConst.SELECTED_WORKER_CACHE_NAME) is not WorkerUnit worker)
        {
            VantorLog.LogError(LogCategory.PLAYER_STATE, "SelectedWorker is null");
            return false;
        }
        cacheController.AddCacheData(UIConst.SELECTED_UNIT_CACHE_NAME, worker);
        AddUnitsToSelectedProfile(isWorkerProfile: true);
        return true;
    }

    public void AddUnitsToSelectedProfile(bool isWorkerProfile)
    {
        ProfileUnits = isWorkerProfile ? Workers : BattleUnits;
        StrongholdSelectedTab.Value = isWorkerProfile ? 1 : 0;
    }

    /// <summary>Returns the next hero who has joined; null at the end of the list.</summary>
    public BaseUnit GetNextUnit(BaseUnit currentUnit) => FindNeighbour(currentUnit, direction: 1);

    public BaseUnit GetPreviousUnit(BaseUnit currentUnit) => FindNeighbour(currentUnit, direction: -1);

    BaseUnit FindNeighbour(BaseUnit unit, int direction)
    {
        int index = BattleUnits.FindIndex(known => known.Id == unit?.Id);
        if (index < 0)
            return null;
        int next = GetNextUnitIndex(index, direction, isCanOverlap: false);
        return next == index ? null : BattleUnits[next];
    }

    /// <summary>
    /// Returns the index of the next hero who has joined. If there is none, returns the current index.
    /// </summary>
    /// <param name="isCanOverlap">If true, continues at the other end of the list.</param>
    public int GetNextUnitIndex(int currentIndex, int changeDirection, bool isCanOverlap)
    {
        int index = currentIndex;
        for (int step = 0; step < BattleUnits.Count; step++)
        {
            index += changeDirection;
            if (index < 0 || index >= BattleUnits.Count)
            {
                if (!isCanOverlap)
                    return currentIndex;
                index = index < 0 ? BattleUnits.Count - 1 : 0;
            }
            if (index == currentIndex || BattleUnits[index] is PlayerUnit { IsAvailable: true })
                break;
        }
        return index;
    }

    public void MarkUnitsAsViewed()
    {
        foreach (var hero in _battleUnits.Where(hero => hero.IsAvailable))
            hero.UpdateViewStatus();
    }

    // ---- the town hall ----

    /// <summary>
    /// The town hall has a seat for each worker. The free workers sit there, and the other seats are empty.
    /// </summary>
    public void RecalculateTownhallWorkers()
    {
        TownhallWorkers.Clear();
        for (int seat = 0; seat < _workers.Count; seat++)
            TownhallWorkers.Add(new() { IsBusy = seat < FreeWorkersCount });
    }

    /// <summary>
    /// Creates a new worker who can be shown before the server's list arrives. Returns null if the list already
    /// contains the worker.
    /// </summary>
    public WorkerUnit CreateFakeWorker(WorkerTemplateDto templateDto)
    {
        if (GetWorkerByTemplate(templateDto.Id) != null)
            return null;

        var worker = CreateWorker();
        worker.UpdateConfig(templateDto);
        return worker;
    }

    /// <summary>Adds an empty seat to the town hall for a worker who is arriving.</summary>
    public void AddFakeWorker() => TownhallWorkers.Add(new());

    /// <summary>Gives the arriving worker the seat.</summary>
    public void MakeFakeWorkerBusy() => TownhallWorkers.Find(seat => !seat.IsBusy)?.IsBusy = true;
}
