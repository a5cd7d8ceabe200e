namespace Korvo.MiniGame;

using Korvo.Logging;

/// <summary>Finds a free spot of a place for each piece, and keeps it for that piece.</summary>
public sealed class LandingPointsController(LandingPath[] landingPaths, PlaceType placeType)
{
    const int COMPLEX_MERGE_INDEX_SHIFT = 100;

    /// <param name="count">How many pieces of its kind the run has.</param>
    /// <returns>Null if there is no room.</returns>
    public LandingPath TryGetLandingPoint(DraggedItem item, int count, bool isComplexMerge)
    {
        bool isAnvil = placeType == PlaceType.Anvil;
        if (isComplexMerge && isAnvil && item.Type is DraggedItemType.Bar or DraggedItemType.SwordIngredient)
            count += COMPLEX_MERGE_INDEX_SHIFT;
        LandingPointType[] spots = item.Type switch
        {
            DraggedItemType.Bar => [LandingPointType.Bar],
            DraggedItemType.SwordIngredient when item.DisassembleProgress.IsNear(1) => [LandingPointType.Sword],
            DraggedItemType.SwordIngredient => [LandingPointType.Assemble, LandingPointType.Sword],
            DraggedItemType.MainItem when item.ForgingProgress == 0 && !isAnvil => [LandingPointType.Bar],
            DraggedItemType.MainItem => [LandingPointType.Sword],
            DraggedItemType.SpecialRes => [LandingPointType.Special],
            _ => [LandingPointType.Any],
        };
        // A special resource is used up on the anvil, so several may take the same spot there.
        bool sharesSpot = item.Type == DraggedItemType.SpecialRes && isAnvil;
        var path = GetByTypeOrAny(spots, onlyFree: !sharesSpot, count);
        if (path != null)
            path.OccupiedBy = item;
        return path;
    }

    /// <param name="types">The first that has a spot wins.</param>
    /// <param name="count">0 for spots that are meant for any number of pieces or for some.</param>
    public LandingPath GetByTypeOrAny(LandingPointType[] types, bool onlyFree, int count)
    {
        foreach (var type in types)
        foreach (var path in landingPaths)
            if (
                path.Type == type
                && (count == 0 || path.SpecialIndex == 0 || path.SpecialIndex == count)
                && (!onlyFree || !path.OccupiedBy)
            )
                return path;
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
