namespace Korvo.MiniGame;

using Korvo.Engine;

public enum ScenarioState
{
    None = 0,
    Preparing = 1,
    Furnace = 2,
    Forging = 3,
    Bucket = 4,
    Assembly = 5,
    Complete = 6,
    Start = 7,
    Merge = 8,
    Heating = 9,
    Cooling = 10,
    Disassembling = 11,
}

/// <summary>The progress of a run, for the panels.</summary>
/// <param name="Value">The progress within the stage, from 0 to 1.</param>
/// <param name="Name">The id of the stage.</param>
/// <param name="PartIndex">The index of the current step in the stage.</param>
public readonly record struct CurrentProgress(float OverallProgressValue, float Value, string Name, int PartIndex)
{
    /// <summary>The progress before the first report.</summary>
    public static readonly CurrentProgress None = new(OverallProgressValue: 0, Value: 0, Name: "", PartIndex: 0);

    /// <summary>Adds the progress of the whole run, in which all stages count the same.</summary>
    /// <param name="stage">The index of the current stage.</param>
    public CurrentProgress WithOverallProgress(int stage, int stageCount) =>
        this with
        {
            OverallProgressValue = (stage + Value) / stageCount,
        };
}

/// <param name="IsUsingPerfectMark">
/// Whether the player is heating or forging the main item, so that the perfect temperature is marked.
/// </param>
public readonly record struct HeatProgress(float HeatValue, bool IsUsingPerfectMark);

/// <summary>
/// The rules of the forge. In each frame, the stage is computed from the positions and states of the items, so the
/// player can do things in any order.
/// </summary>
public sealed partial class Scenario
{
    const float MergePause = 0.2f;

    /// <summary>The lowest heat at which an old item can be merged, from 0 to 1.</summary>
    const float MinHeatForMerge = 0.5f;

    public event Action<ScenarioState> OnChangeState;
    public event Action<CurrentProgress> OnChangeProgress;

    /// <summary>The highest fraction of the parts that were in the furnace at once, despite the name.</summary>
    float _maxItemCountInFurnace;
    readonly List<DraggedItem> _items = [];
    DraggedItem _mainItem;

    public ScenarioState State { get; private set; } = ScenarioState.Start;

    /// <summary>All items except the one that is being made.</summary>
    public IReadOnlyList<DraggedItem> Items => _items;
    public DraggedItem MainItem => _mainItem;

    [Unused]
    public bool MainItemIsActive => _mainItem.Object.ActiveSelf;

    /// <param name="forTestScene">
    /// True if the item was placed in the scene for a test. The first main item is then hidden, and all further ones
    /// become ingredients. In a real run, <see cref="MiniGameMain"/> has already done this, so that there is only one
    /// main item.
    /// </param>
    public void AddItem(DraggedItem item, bool forTestScene)
    {
        bool isMainItem = item.Type == DraggedItemType.MainItem;
        if (isMainItem && _mainItem == null)
        {
            _mainItem = item;
            if (forTestScene)
                item.Hide();
            return;
        }

        if (isMainItem && forTestScene)
        {
            item.Type = DraggedItemType.SwordIngredient;
            item.InitAsDisassemble(); // The player takes it apart before he uses its metal.
        }
        _items.Add(item);
    }

    public void Update()
    {
        UpdateState();
        UpdateProgress();
    }

    public void Reset()
    {
        foreach (var item in _items)
        {
            if (item)
                item.Object.Destroy();
        }
        if (_mainItem)
            _mainItem.Object.Destroy();

        _items.Clear();
        _mainItem = null;
        State = ScenarioState.Start;
        _maxItemCountInFurnace = 0;
    }

    // ---- stages ----

    /// <summary>Changes the stage at most once per frame.</summary>
    public void UpdateState()
    {
        if (State == ScenarioState.Start)
        {
            ChangeState(IsHaveSwordAndNotDisasambled ? ScenarioState.Disassembling : ScenarioState.Preparing);
            return;
        }

        if (State == ScenarioState.Disassembling && !IsHaveSwordAndNotDisasambled)
        {
            ChangeState(ScenarioState.Preparing);
            return;
        }

        // A main item that is already hot has been merged before, and is only heated again.
        bool isReadyToMerge =
            State == ScenarioState.Heating && IsAllPartsOnAnvil && _items.Count > 0 && !_mainItem.IsHeatingReady;
        if (isReadyToMerge)
        {
            ChangeState(ScenarioState.Merge);
            return;
        }

        // Not during the merge, because the percentage stays at 1 after the parts have left the furnace.
        bool canStartHeating = State is not (ScenarioState.Heating or ScenarioState.Merge);
        if (canStartHeating && GetItemsInFurnacePercentage().IsNear(1))
        {
            ChangeState(ScenarioState.Heating);
            return;
        }

        if (State != ScenarioState.Complete && TryWorkOnMainItem())
            return;
        StartCoolingIfForged();
    }

    /// <summary>Changes the stage if the main item on the anvil is ready for the next one.</summary>
    /// <returns>False if the main item does not decide the stage.</returns>
    bool TryWorkOnMainItem()
    {
        bool isOnAnvil = _mainItem is { CurrentPlace: PlaceType.Anvil, State: DraggedItemState.Landed };
        if (!isOnAnvil)
            return false;

        if (_mainItem.AssembleProgress.IsNear(1))
        {
            OnChangeProgress?.Invoke(CreateProgress(PutTogether, 1));
            OnChangeProgress?.Invoke(CreateProgress(Done, 1) with { OverallProgressValue = 1 });
            ChangeState(ScenarioState.Complete);
            return true;
        }

        bool canBeAssembled = _mainItem.IsForgingComplete && _mainItem.IsAssemblyReady;
        if (canBeAssembled && State != ScenarioState.Assembly)
        {
            ChangeState(ScenarioState.Assembly);
            return true;
        }

        bool canBeForged = _mainItem.IsHeatingReady && !_mainItem.IsForgingComplete;
        if (canBeForged && State != ScenarioState.Forging)
        {
            ChangeState(ScenarioState.Forging);
            return true;
        }

        return false;
    }

    void StartCoolingIfForged()
    {
        if (State is ScenarioState.Cooling or ScenarioState.Assembly || !_mainItem.IsForgingComplete)
            return;

        // A finished item stays finished. It is never dragged again, so it is not free.
        if (State == ScenarioState.Complete && _mainItem.State != DraggedItemState.Free)
            return;

        ChangeState(ScenarioState.Cooling);
    }

    void ChangeState(ScenarioState state)
    {
        State = state;
        OnChangeState?.Invoke(state);
    }

    // ---- allowed actions ----

    /// <summary>Whether an item can be dropped in a place.</summary>
    public bool IsLandingValid(DraggedItem item, PlaceType zoneType)
    {
        if (zoneType == PlaceType.Anvil && IsItemOnAnvilInProgress)
            return false;

        switch (item.Type, zoneType)
        {
            case (DraggedItemType.Bar, PlaceType.Furnace):
                return true;
            case (DraggedItemType.Bar, PlaceType.Anvil):
                return IsAllMetalHot;

            case (DraggedItemType.SwordIngredient, PlaceType.Anvil):
                // An old item comes to the anvil twice: first to be taken apart, and later to be merged.
                bool isWhole = item.DisassembleProgress == 0;
                bool canBeMerged = item.DisassembleProgress.IsNear(1) && item.Heat > MinHeatForMerge;
                return isWhole || canBeMerged;
            case (DraggedItemType.SwordIngredient, PlaceType.Furnace):
                return item.DisassembleProgress.IsNear(1);

            case (DraggedItemType.MainItem, PlaceType.Anvil):
                return true;
            case (DraggedItemType.MainItem, PlaceType.Bucket):
                return item.Heat > 0 && item.IsForgingComplete;
            case (DraggedItemType.MainItem, PlaceType.Furnace):
                return State is not (ScenarioState.Assembly or ScenarioState.Cooling);

            case (DraggedItemType.SpecialRes, PlaceType.Anvil):
                return IsAllMeltedPartsOnAnvil && !IsAnySpecialResOnAnvil;
            default:
                return false;
        }
    }

    /// <summary>Whether the player can take an item from its place.</summary>
    public bool IsCanFreed(DraggedItem item)
    {
        // The player must take the old item apart first.
        if (State == ScenarioState.Disassembling && item.Type != DraggedItemType.SwordIngredient)
            return false;

        // The parts stay in the furnace until all of them are hot.
        if (item.IsPart && item.CurrentPlace == PlaceType.Furnace && !IsAllMetalHot)
            return false;

        if (item.CurrentPlace != PlaceType.Anvil)
            return true;

        // Hot parts stay on the anvil, because they are merged there.
        return item.Type switch
        {
            DraggedItemType.Bar => false,
            DraggedItemType.SwordIngredient => item.Heat == 0,
            _ => true,
        };
    }

    /// <summary>Handles a hit beside the marked point.</summary>
    /// <param name="hitPoint">The object under the pointer.</param>
    public void Forging(Transform hitPoint)
    {
        var hitPointsControl = MiniGameMain.Instance.HitPointsControl;
        _mainItem.AddForgingProgress(isOnHitPoint: false, hitPoint.Position);
        _mainItem.SetRarityProgress(isOnHitPoint: false, out var increment);

        hitPointsControl.HideHitpoint();
        var nearestHitPoint = _mainItem.TryGetNearestHitPoint(hitPoint.Position);
        hitPointsControl.ShowHitResultIndicator(nearestHitPoint, increment);
        if (!_mainItem.IsForgingComplete)
            _mainItem.TryCreateHitPoint(DraggedItem.RandomHitPointDelay);
    }

    public void Assembling() => _mainItem.NextAssembleStep();

    public void TryDisassemble() => _items.Find(IsBeingTakenApart)?.NextDisassembleStep();

    /// <summary>Hides the bars, and shows the item that they have become on the anvil.</summary>
    public void ShowMainItem(Place place)
    {
        foreach (var item in _items)
        {
            // Special resources hide themselves as soon as they have landed on the anvil.
            if (item.Type != DraggedItemType.SpecialRes)
                item.Hide();
        }

        var main = _mainItem;
        main.ShowForMerge(GetItemsStatistic().IsComplexMerge);
        Clock.After(MergePause, () => main.ChangeHome(place, instant: false), main);
    }
}
