namespace Korvo.MiniGame;

// What the rules and the panels need to know about the items: how hot they are, and where.
public sealed partial class Scenario
{
    static bool IsPlaced(DraggedItem item) => item.CurrentPlace != PlaceType.None;

    public ItemsStatistic GetItemsStatistic()
    {
        var statistic = new ItemsStatistic();
        foreach (var item in _items)
            statistic.AddItem(item.Type);
        return statistic;
    }

    // ---- heat ----

    public float GetMaxHeatInFurnace()
    {
        float maxHeat = 0;
        foreach (var item in _items)
            maxHeat = Math.Max(maxHeat, GetHeatInFurnace(item));
        return Math.Max(maxHeat, GetHeatInFurnace(_mainItem));

        static float GetHeatInFurnace(DraggedItem item) =>
            item is { CurrentPlace: PlaceType.Furnace, State: DraggedItemState.Landed } ? item.Heat : 0;
    }

    /// <summary>
    /// Returns the heat for the thermometer, and whether to compare it with the best one. How much of the heating is
    /// done is returned by <see cref="GetHeatProgress"/>.
    /// </summary>
    public HeatProgress GetHeatedProgress() =>
        IsHeatingParts
            ? new(GetMeltedPartsMinHeat(), IsUsingPerfectMark: false)
            : new(_mainItem.Heat, IsUsingPerfectMark: State is ScenarioState.Forging or ScenarioState.Heating);

    /// <summary>
    /// Returns how much of the heating is done, from 0 to 1. For the main item, 1 is its best heat, and not its highest
    /// one.
    /// </summary>
    public float GetHeatProgress() =>
        IsHeatingParts ? GetMeltedPartsMinHeat() : Math.Clamp(_mainItem.Heat / _mainItem.PerfectTempMarkValue, 0, 1);

    /// <summary>Whether the parts are being heated, and not the main item into which they are merged.</summary>
    bool IsHeatingParts => State == ScenarioState.Heating && _items.Count > 0 && !_mainItem.IsHeatingReady;

    bool IsAllMetalHot => GetMeltedPartsMinHeat() >= 1;

    /// <summary>
    /// Returns the lowest heat of all metal, or 0 if none is in a place. Despite the name, this includes cold parts and
    /// the main item.
    /// </summary>
    public float GetMeltedPartsMinHeat()
    {
        float least = float.MaxValue;
        foreach (var item in _items)
            if (item.IsPart && IsPlaced(item))
                least = Math.Min(least, item.Heat);
        if (IsPlaced(_mainItem))
            least = Math.Min(least, _mainItem.Heat);
        return least == float.MaxValue ? 0 : least;
    }

    // ---- how many parts are in a place ----

    /// <summary>
    /// Returns the fraction of the parts that are in the furnace, or the highest one of this run, which it remembers.
    /// So the progress does not decrease when the player takes a part out again.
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
            if (!item.IsPart || !IsPlaced(item))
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
            if (!item.IsPart)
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

    // ---- the anvil ----

    /// <summary>
    /// Whether the parts can be merged: they are on the anvil or on their way to it, and all special resources were
    /// added. Still true after the merge, which uses up everything.
    /// </summary>
    public bool IsAllPartsOnAnvil => _items.TrueForAll(item => item.CurrentPlace is PlaceType.Anvil or PlaceType.None);

    /// <summary>
    /// Whether special resources can be added: all parts are on the anvil or on their way to it. No longer true after
    /// the merge.
    /// </summary>
    public bool IsAllMeltedPartsOnAnvil =>
        _items.TrueForAll(item => !item.IsPart || item.CurrentPlace == PlaceType.Anvil);
    public bool IsAnySpecialResOnAnvil =>
        _items.Exists(item => item is { Type: DraggedItemType.SpecialRes, CurrentPlace: PlaceType.Anvil });

    // ---- taking an old item apart ----

    static bool IsBeingTakenApart(DraggedItem item) =>
        item is { Type: DraggedItemType.SwordIngredient, CurrentPlace: PlaceType.Anvil, DisassembleProgress: < 1 };

    public bool IsItemOnAnvilInProgress => _items.Exists(IsBeingTakenApart);
    public bool IsHaveSwordAndNotDisasambled =>
        _items.Find(item => item.Type == DraggedItemType.SwordIngredient) is { DisassembleProgress: < 1 };

    // ---- movement: an item is free while the player drags it ----

    public bool IsAnyItemDragging =>
        // The places also ask this before the main item is loaded.
        _items.Exists(item => item.State == DraggedItemState.Free) || _mainItem is { State: DraggedItemState.Free };

    /// <summary>Whether any item except the main one is being dragged, or is moving to its place.</summary>
    public bool IsHaveFreeItems =>
        _items.Exists(item => item.State is DraggedItemState.Free or DraggedItemState.Landing);
    public bool IsAllItemsLanded =>
        _items.TrueForAll(item => item.State == DraggedItemState.Landed) && IsMainItemLanded;

    bool IsMainItemLanded => _mainItem.State == DraggedItemState.Landed;
}
