namespace Korvo.MiniGame;

// The progress of the run, computed from the state of the items.
public sealed partial class Scenario
{
    // ---- reports ----

    /// <summary>Reports the progress to the panels.</summary>
    public void UpdateProgress()
    {
        if (OnChangeProgress != null && GetProgress() is { } progress)
            OnChangeProgress(progress);
    }

    CurrentProgress? GetProgress() =>
        State switch
        {
            ScenarioState.Preparing => new(0, GetItemsInFurnacePercentage(), "Preparing", 0),
            ScenarioState.Disassembling => GetDisassemblingProgress(),
            ScenarioState.Heating => GetHeatingProgress(),
            ScenarioState.Merge => new(0, GetFusionPercentage(), "Fusion", 2),
            ScenarioState.Forging => GetForgingProgress(),
            ScenarioState.Cooling when (1 - _mainItem.Heat).IsNear(1) => new(0, 0, "Assembly", 0),
            ScenarioState.Cooling => new(0, 1 - _mainItem.Heat, "Cooling", 0),
            ScenarioState.Assembly => new(0, _mainItem.AssembleProgress, "Assembly", IsMainItemLanded ? 1 : 0),
            _ => null,
        };

    CurrentProgress GetDisassemblingProgress()
    {
        var old = _items.Find(item => item.Type == DraggedItemType.SwordIngredient);
        bool isOnAnvil = _items.Exists(item =>
            item is { Type: DraggedItemType.SwordIngredient, CurrentPlace: PlaceType.Anvil }
        );
        return new(0, old?.DisassembleProgress ?? 0, "Disassembly", isOnAnvil ? 1 : 0);
    }

    CurrentProgress GetHeatingProgress()
    {
        float heat = GetHeatProgress();
        if (!heat.IsNear(1))
            return new(0, heat, "Heating", 0);
        if (!_items.Exists(IsPlaced))
            return new(0, _mainItem.ForgingProgress, "Forging", GetItemsOnAnvilPercentage().IsNear(1) ? 1 : 0);
        int step = 0;
        if (IsAllMeltedPartsOnAnvil)
            step = IsAllPartsOnAnvil ? 2 : 1;
        return new(0, GetFusionPercentage(), "Fusion", step);
    }

    CurrentProgress GetForgingProgress()
    {
        float forged = _mainItem.ForgingProgress;
        if (!IsMainItemLanded)
            return new(0, forged, "Forging", GetHeatProgress().IsNear(1) ? 4 : 3);
        return forged.IsNear(1) ? new(0, 0, "Cooling", 0) : new(0, forged, "Forging", 2);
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
        float most = 0;
        foreach (var item in _items)
            CheckHeat(item);
        CheckHeat(_mainItem);
        return most;

        void CheckHeat(DraggedItem item)
        {
            if (item is { CurrentPlace: PlaceType.Furnace, State: DraggedItemState.Landed })
                most = Math.Max(most, item.Heat);
        }
    }

    /// <summary>Returns the heat that the thermometer shows.</summary>
    public HeatProgress GetHeatedProgress() =>
        IsHeatingParts
            ? new(GetMeltedPartsMinHeat(), false)
            : new(_mainItem.Heat, State is ScenarioState.Forging or ScenarioState.Heating);

    public float GetHeatProgress() =>
        IsHeatingParts ? GetMeltedPartsMinHeat() : Math.Clamp(_mainItem.Heat / _mainItem.PerfectTempMarkValue, 0, 1);

    bool IsHeatingParts => State == ScenarioState.Heating && _items.Count > 0 && !_mainItem.IsHeatingReady;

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
    /// Returns the highest fraction of the parts that were in the furnace at the same time during this run.
    /// </summary>
    public float GetItemsInFurnacePercentage()
    {
        float share = GetFractionOn(PlaceType.Furnace, out bool isAnyPlaced);
        if (!isAnyPlaced)
            return share;
        _maxItemCountInFurnace = Math.Max(_maxItemCountInFurnace, share);
        return _maxItemCountInFurnace;
    }

    public float GetItemsOnAnvilPercentage() => GetFractionOn(PlaceType.Anvil, out _);

    /// <summary>
    /// Returns the fraction of the parts that are in this place. If there are no parts, returns 1 if the main item is
    /// there, otherwise 0.
    /// </summary>
    float GetFractionOn(PlaceType place, out bool isAnyPlaced)
    {
        int all = 0;
        int there = 0;
        foreach (var item in _items)
        {
            if (!IsPart(item) || !IsPlaced(item))
                continue;
            all++;
            if (item.CurrentPlace == place)
                there++;
        }
        isAnyPlaced = all > 0;
        if (isAnyPlaced)
            return there / (float)all;
        return _mainItem.CurrentPlace == place ? 1 : 0;
    }

    public float GetFusionPercentage()
    {
        int parts = 0;
        int onAnvil = 0;
        int special = 0;
        foreach (var item in _items)
        {
            if (!IsPlaced(item))
                continue;
            if (item.Type == DraggedItemType.SpecialRes)
                special++;
            if (!IsPart(item))
                continue;
            parts++;
            if (item.CurrentPlace == PlaceType.Anvil)
                onAnvil++;
        }
        return parts == 0 ? 0 : Math.Clamp(onAnvil / (parts + special + 1f), 0, 1);
    }

    /// <summary>Whether all items are on the anvil, on their way to it, or used up.</summary>
    public bool IsAllPartsOnAnvil => _items.TrueForAll(item => item.CurrentPlace is PlaceType.Anvil or PlaceType.None);
    public bool IsAllMeltedPartsOnAnvil =>
        _items.TrueForAll(item => !IsPart(item) || item.CurrentPlace == PlaceType.Anvil);
    public bool IsAnySpecialResOnAnvil =>
        _items.Exists(item => item is { Type: DraggedItemType.SpecialRes, CurrentPlace: PlaceType.Anvil });

    /// <summary>Whether an old item on the anvil is being taken apart.</summary>
    public bool IsItemOnAnvilInProgress => _items.Exists(IsInProgressOnAnvil);
    public bool IsHaveSwordAndNotDisasambled =>
        _items.Find(item => item.Type == DraggedItemType.SwordIngredient) is { DisassembleProgress: < 1 };
    public bool IsHaveFreeItems =>
        _items.Exists(item => item.State is DraggedItemState.Free or DraggedItemState.Landing);
    public bool IsAnyItemDragging =>
        _items.Exists(item => item.State == DraggedItemState.Free) || _mainItem is { State: DraggedItemState.Free };
    public bool IsAllItemsLanded =>
        _items.TrueForAll(item => item.State == DraggedItemState.Landed) && IsMainItemLanded;
}
