namespace Korvo.Game.Player;

using Korvo.Const;
using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.UI;

// What the profile screens have selected, and the seats of the workers in the town hall.
public sealed partial class UnitStorage
{
    /// <summary>How many heroes a search passes at most. Never so many in a row have not joined.</summary>
    const int MaxSteps = 10;

    // ---- the profile screens ----

    /// <summary>0 for heroes, 1 for workers.</summary>
    public SpecialReactiveProperty<int> StrongholdSelectedTab { get; } = new(0);

    /// <summary>The units of the selected tab; empty until a profile was opened. No screen reads it yet.</summary>
    public List<BaseUnit> ProfileUnits { get; private set; } = [];

    /// <summary>The same as <see cref="AllWorkers"/>, but of the type that <see cref="ProfileUnits"/> needs.</summary>
    public List<BaseUnit> Workers => [.. _workers];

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

    /// <summary>Selects the list of the workers or that of the heroes.</summary>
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
        for (int step = 0; step < MaxSteps; step++)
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

    public List<SimpleWorkerSlotData> TownhallWorkers { get; } = [];

    /// <summary>
    /// The town hall has a seat for each worker. The free workers sit there, so their seats are busy. The other seats
    /// are empty.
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

    /// <summary>
    /// Gives the arriving worker the first empty seat, which <see cref="RecalculateTownhallWorkers"/> then fills, too.
    /// </summary>
    public void MakeFakeWorkerBusy() => TownhallWorkers.Find(seat => !seat.IsBusy)?.IsBusy = true;
}
