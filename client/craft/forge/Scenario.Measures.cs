namespace Korvo.MiniGame;

// The progress of the run, computed from the state of the items.
public sealed partial class Scenario
{
    // The steps of the stage "Fusion", as in forge-steps.txt.
    const int MetalOut = 0;
    const int AddRest = 1;
    const int Fuse = 2;

    // The steps of the stage "Forging".
    const int HotOut = 0;
    const int StrikeFirst = 1;
    const int Strike = 2;
    const int HeatAgain = 3;
    const int BackToAnvil = 4;

    // ---- reports ----

    /// <summary>Reports the progress to the panels.</summary>
    public void UpdateProgress()
    {
        if (OnChangeProgress != null && GetProgress() is { } progress)
            OnChangeProgress(progress);
    }

    /// <summary>
    /// Most stages begin with moving the items to their place. So as soon as the goal of a state is reached, the next
    /// stage is reported.
    /// </summary>
    CurrentProgress? GetProgress() =>
        State switch
        {
            ScenarioState.Preparing => CreateProgress("Preparing", GetItemsInFurnacePercentage(), step: 0),
            ScenarioState.Disassembling => GetDisassemblingProgress(),
            ScenarioState.Heating => GetHeatingProgress(),
            ScenarioState.Merge => CreateProgress(FusionStage, GetFusionPercentage(), Fuse),
            ScenarioState.Forging => GetForgingProgress(),
            ScenarioState.Cooling => GetCoolingProgress(),
            ScenarioState.Assembly => CreateProgress("Assembly", _mainItem.AssembleProgress, IsMainItemLanded ? 1 : 0),
            _ => null,
        };

    /// <summary>
    /// Creates a report without the overall progress. Each panel calculates it from the stages that it shows.
    /// </summary>
    /// <param name="step">The index of the step within its stage, as in forge-steps.txt.</param>
    static CurrentProgress CreateProgress(string stage, float value, int step) =>
        new(OverallProgressValue: 0, value, stage, step);

    CurrentProgress GetDisassemblingProgress()
    {
        var oldItem = _items.Find(item => item.Type == DraggedItemType.SwordIngredient);
        bool isOnAnvil = _items.Exists(item =>
            item is { Type: DraggedItemType.SwordIngredient, CurrentPlace: PlaceType.Anvil }
        );
        return CreateProgress("Disassembly", oldItem?.DisassembleProgress ?? 0, step: isOnAnvil ? 1 : 0);
    }

    CurrentProgress GetHeatingProgress()
    {
        float heat = GetHeatProgress();
        if (!heat.IsNear(1))
            return CreateProgress("Heating", heat, step: 0);

        // After the merge, or in a run with a single ingredient, there is only the main item.
        bool isOnlyMainItemLeft = !_items.Exists(IsPlaced);
        if (isOnlyMainItemLeft)
        {
            bool isOnAnvil = GetItemsOnAnvilPercentage().IsNear(1);
            return CreateProgress("Forging", _mainItem.ForgingProgress, isOnAnvil ? StrikeFirst : HotOut);
        }

        int step = MetalOut;
        if (IsAllMeltedPartsOnAnvil)
            step = IsAllPartsOnAnvil ? Fuse : AddRest;
        return CreateProgress(FusionStage, GetFusionPercentage(), step);
    }

    CurrentProgress GetForgingProgress()
    {
        float forged = _mainItem.ForgingProgress;
        if (!IsMainItemLanded)
        {
            // If the item has cooled a little, HeatAgain is also reported on the way to the anvil.
            bool hasBestHeat = GetHeatProgress().IsNear(1);
            return CreateProgress("Forging", forged, hasBestHeat ? BackToAnvil : HeatAgain);
        }

        if (forged.IsNear(1))
            return CreateProgress("Cooling", 0, step: 0);
        return CreateProgress("Forging", forged, Strike);
    }

    CurrentProgress GetCoolingProgress()
    {
        float cooled = 1 - _mainItem.Heat;
        if (cooled.IsNear(1))
            return CreateProgress("Assembly", 0, step: 0);
        return CreateProgress("Cooling", cooled, step: 0);
    }

    // ---- measurements ----

    static bool IsPart(DraggedItem item) => item.Type is DraggedItemType.Bar or DraggedItemType.SwordIngredient;

    static bool IsPlaced(DraggedItem item) => item.CurrentPlace != PlaceType.None;

    static bool IsInProgressOnAnvil(DraggedItem item) =>
        item is { Type: DraggedItemType.SwordIngredient, CurrentPlace: PlaceType.Anvil, DisassembleProgress: < 1 };

    bool IsMainItemLanded => _mainItem.State == DraggedItemState.Landed;

    public ItemsStatistic GetItemsStatistic()
    {
        var statistic = new ItemsStatistic();
        foreach (var item in _items)
            statistic.AddItem(item.Type);
        return statistic;
    }

    public float GetMaxHeatInFurnace()
    {
        float maxHeat = 0;
        foreach (var item in _items)
            maxHeat = Math.Max(maxHeat, GetHeatInFurnace(item));
        return Math.Max(maxHeat, GetHeatInFurnace(_mainItem));

        static float GetHeatInFurnace(DraggedItem item) =>
            item is { CurrentPlace: PlaceType.Furnace, State: DraggedItemState.Landed } ? item.Heat : 0;
    }

    /// <summary>Returns the heat for the thermometer.</summary>
    public HeatProgress GetHeatedProgress() =>
        IsHeatingParts
            ? new(GetMeltedPartsMinHeat(), IsUsingPerfectMark: false)
            : new(_mainItem.Heat, IsUsingPerfectMark: State is ScenarioState.Forging or ScenarioState.Heating);

    /// <summary>
    /// Returns the progress of heating the metal, from 0 to 1. For the main item, 1 is its best heat.
    /// </summary>
    public float GetHeatProgress() =>
        IsHeatingParts ? GetMeltedPartsMinHeat() : Math.Clamp(_mainItem.Heat / _mainItem.PerfectTempMarkValue, 0, 1);

    /// <summary>Whether the parts are being heated, and not the main item into which they are merged.</summary>
    bool IsHeatingParts => State == ScenarioState.Heating && _items.Count > 0 && !_mainItem.IsHeatingReady;

    bool IsAllMetalHot => GetMeltedPartsMinHeat() >= 1;

    /// <summary>Returns the lowest heat of the parts and the main item, or 0 if none of them is in a place.</summary>
    public float GetMeltedPartsMinHeat()
    {
        float least = float.MaxValue;
        foreach (var item in _items)
            if (IsPart(item) && IsPlaced(item))
                least = Math.Min(least, item.Heat);
        if (_mainItem && IsPlaced(_mainItem))
            least = Math.Min(least, _mainItem.Heat);
        return least == float.MaxValue ? 0 : least;
    }

    /// <summary>
    /// Records the fraction of the parts that are in the furnace now, and returns the highest one of this run.
    /// </summary>
    public float GetItemsInFurnacePercentage()
    {
        float fraction = GetFractionOn(PlaceType.Furnace, out bool isAnyPartPlaced);

        // Without parts, this is about the main item. It can be heated several times, so only its current place counts.
        if (!isAnyPartPlaced)
            return fraction;

        _maxItemCountInFurnace = Math.Max(_maxItemCountInFurnace, fraction);
        return _maxItemCountInFurnace;
    }

    public float GetItemsOnAnvilPercentage() => GetFractionOn(PlaceType.Anvil, out _);

    /// <summary>
    /// Returns the fraction of the parts that are in this place. If there are no parts, returns 1 if the main item is
    /// there, otherwise 0.
    /// </summary>
    float GetFractionOn(PlaceType place, out bool isAnyPartPlaced)
    {
        int parts = 0;
        int partsThere = 0;
        foreach (var item in _items)
        {
            if (!IsPart(item) || !IsPlaced(item))
                continue;
            parts++;
            if (item.CurrentPlace == place)
                partsThere++;
        }

        isAnyPartPlaced = parts > 0;
        if (isAnyPartPlaced)
            return partsThere / (float)parts;
        return _mainItem.CurrentPlace == place ? 1 : 0;
    }

    /// <summary>Returns the progress until all items on the anvil are merged, from 0 to 1.</summary>
    public float GetFusionPercentage()
    {
        int parts = 0;
        int partsOnAnvil = 0;
        int specialResources = 0;
        foreach (var item in _items)
        {
            if (!IsPlaced(item))
                continue;

            if (item.Type == DraggedItemType.SpecialRes)
                specialResources++;
            if (!IsPart(item))
                continue;

            parts++;
            if (item.CurrentPlace == PlaceType.Anvil)
                partsOnAnvil++;
        }

        if (parts == 0)
            return 0;

        // The player also has to add the special resources, and to merge everything with a hit. Used resources are no
        // longer counted, so the progress grows with each of them.
        float steps = parts + specialResources + 1;
        return Math.Clamp(partsOnAnvil / steps, 0, 1);
    }

    /// <summary>Whether all items are on the anvil, on their way to it, or used up.</summary>
    public bool IsAllPartsOnAnvil => _items.TrueForAll(item => item.CurrentPlace is PlaceType.Anvil or PlaceType.None);

    /// <summary>Whether all parts are on the anvil, so that special resources can be added.</summary>
    public bool IsAllMeltedPartsOnAnvil =>
        _items.TrueForAll(item => !IsPart(item) || item.CurrentPlace == PlaceType.Anvil);
    public bool IsAnySpecialResOnAnvil =>
        _items.Exists(item => item is { Type: DraggedItemType.SpecialRes, CurrentPlace: PlaceType.Anvil });

    /// <summary>Whether an old item on the anvil is being taken apart.</summary>
    public bool IsItemOnAnvilInProgress => _items.Exists(IsInProgressOnAnvil);
    public bool IsHaveSwordAndNotDisasambled =>
        _items.Find(item => item.Type == DraggedItemType.SwordIngredient) is { DisassembleProgress: < 1 };

    /// <summary>Whether any item except the main one is being dragged, or is moving to its place.</summary>
    public bool IsHaveFreeItems =>
        _items.Exists(item => item.State is DraggedItemState.Free or DraggedItemState.Landing);
    public bool IsAnyItemDragging =>
        _items.Exists(item => item.State == DraggedItemState.Free) || _mainItem is { State: DraggedItemState.Free };
    public bool IsAllItemsLanded =>
        _items.TrueForAll(item => item.State == DraggedItemState.Landed) && IsMainItemLanded;
}
