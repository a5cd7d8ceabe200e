namespace Korvo.MiniGame;

using Korvo.Logging;

/// <summary>Finds a free position in a place for each item, and reserves it.</summary>
public sealed class LandingPointsController(LandingPath[] landingPaths, PlaceType placeType)
{
    const int COMPLEX_MERGE_INDEX_SHIFT = 100;

    /// <summary>Reserves a position for an item, and returns the path to it.</summary>
    /// <param name="count">The number of items of this type in the run.</param>
    /// <returns>Null if no position is free.</returns>
    public LandingPath TryGetLandingPoint(DraggedItem item, int count, bool isComplexMerge)
    {
        bool isAnvil = placeType == PlaceType.Anvil;
        bool isPart = item.Type is DraggedItemType.Bar or DraggedItemType.SwordIngredient;

        // On the anvil, a scene can have separate positions for the parts of a complex merge, with higher indices.
        int specialIndex = count;
        if (isComplexMerge && isAnvil && isPart)
            specialIndex += COMPLEX_MERGE_INDEX_SHIFT;

        LandingPointType[] spots = item.Type switch
        {
            DraggedItemType.Bar => [LandingPointType.Bar],
            DraggedItemType.SwordIngredient when IsTakenApart(item) => [LandingPointType.Sword],
            DraggedItemType.SwordIngredient => [LandingPointType.Assemble, LandingPointType.Sword],
            DraggedItemType.MainItem when item.ForgingProgress == 0 && !isAnvil => [LandingPointType.Bar],
            DraggedItemType.MainItem => [LandingPointType.Sword],
            DraggedItemType.SpecialRes => [LandingPointType.Special],
            _ => [LandingPointType.Any],
        };

        // Several special resources can use the same position on the anvil, because they are used up there.
        bool sharesSpot = item.Type == DraggedItemType.SpecialRes && isAnvil;
        var path = GetByTypeOrAny(spots, onlyFree: !sharesSpot, specialIndex);
        if (path != null)
            path.OccupiedBy = item;
        return path;

        static bool IsTakenApart(DraggedItem item) => item.DisassembleProgress.IsNear(1);
    }

    /// <param name="types">The types of positions to search. If several are free, the first type is preferred.</param>
    /// <param name="count">
    /// The <see cref="LandingPath.SpecialIndex"/> of the position. Positions with the index 0 are also allowed. If this
    /// is 0, all positions are allowed.
    /// </param>
    /// <returns>Null if there is no such position.</returns>
    public LandingPath GetByTypeOrAny(LandingPointType[] types, bool onlyFree, int count)
    {
        foreach (var type in types)
        {
            foreach (var path in landingPaths)
            {
                bool isIndexAllowed = count == 0 || path.SpecialIndex == 0 || path.SpecialIndex == count;
                bool isAvailable = !onlyFree || !path.OccupiedBy;
                if (path.Type == type && isIndexAllowed && isAvailable)
                    return path;
            }
        }

        VantorLog.LogError(LogCategory.UI, "MiniGame GetByTypeOrAny points not found for place: " + placeType);
        return null;
    }

    public void FreeLandingPoint(DraggedItem item)
    {
        if (Array.Find(landingPaths, path => path.OccupiedBy == item) is { } path)
            path.OccupiedBy = null;
    }

    public void FreeAll()
    {
        foreach (var path in landingPaths)
            path.OccupiedBy = null;
    }
}
