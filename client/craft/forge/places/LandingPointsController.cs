namespace Korvo.MiniGame;

using Korvo.Logging;

/// <summary>Finds a free position in a place for each item, and reserves it.</summary>
public sealed class LandingPointsController(LandingPath[] landingPaths, PlaceType placeType)
{
    const int COMPLEX_MERGE_INDEX_SHIFT = 100;

    /// <summary>Reserves a position for an item, and returns the path to it.</summary>
    /// <param name="count">
    /// The number of items of this type in the run. A scene can have other positions for two bars than for three.
    /// </param>
    /// <returns>Null if the scene has too few positions.</returns>
    public LandingPath TryGetLandingPoint(DraggedItem item, int count, bool isComplexMerge)
    {
        bool isAnvil = placeType == PlaceType.Anvil;

        // The index of a position is the number of items for which it is meant. On the anvil, a scene can have separate
        // positions for the parts of a complex merge, with higher indices.
        int specialIndex = count;
        if (isComplexMerge && isAnvil && item.IsPart)
            specialIndex += COMPLEX_MERGE_INDEX_SHIFT;

        LandingPointType[] types = item.Type switch
        {
            DraggedItemType.Bar => [LandingPointType.Bar],
            DraggedItemType.SwordIngredient when IsTakenApart(item) => [LandingPointType.Sword],
            DraggedItemType.SwordIngredient => [LandingPointType.Assemble, LandingPointType.Sword],
            // Before the first hit, the main item is still a bar. Only on the anvil, it already lies where the finished
            // item will.
            DraggedItemType.MainItem when item.ForgingProgress == 0 && !isAnvil => [LandingPointType.Bar],
            DraggedItemType.MainItem => [LandingPointType.Sword],
            DraggedItemType.SpecialRes => [LandingPointType.Special],
            _ => [LandingPointType.Any],
        };

        // Several special resources can use the same position on the anvil, because they are used up there.
        bool sharesPosition = item.Type == DraggedItemType.SpecialRes && isAnvil;
        var path = GetByTypeOrAny(types, onlyFree: !sharesPosition, specialIndex);
        if (path != null)
            path.OccupiedBy = item;
        return path;

        static bool IsTakenApart(DraggedItem item) => item.DisassembleProgress.IsNear(1);
    }

    /// <summary>Finds a position of one of these types, and never of another one, despite the name.</summary>
    /// <param name="types">The first type is preferred.</param>
    /// <param name="count">
    /// The <see cref="LandingPath.SpecialIndex"/> of the position. Positions with the index 0 are also allowed. If this
    /// is 0, all positions are allowed.
    /// </param>
    /// <returns>
    /// Null if there is no such position. This is a mistake in the scene, so it is logged as an error.
    /// </returns>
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
