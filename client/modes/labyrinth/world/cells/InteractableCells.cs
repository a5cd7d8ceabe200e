/*
 * Chooses the object that stands on five types of cells by passing Piece a selector for one set of
 * the cell's theme. The base method returns an empty text and leaves the random generator alone,
 * whereas these overrides let Piece draw from it. The squad cell also picks its marker, icon and
 * texts by IsCage, where the base class looks them up by cell type.
 */
namespace Korvo.Game.Labyrinth;

using Korvo.Extensions;

public sealed partial class FountainLabyrinthCell
{
    public override string GetIntractableContentKey(SeededRandom random) => Piece(random, theme => theme.FountainSet);
}

public sealed partial class RelicLabyrinthCell
{
    public override string GetIntractableContentKey(SeededRandom random) => Piece(random, theme => theme.BountySet);
}

public sealed partial class ResurrectLabyrinthCell
{
    public override string GetIntractableContentKey(SeededRandom random) =>
        Piece(random, theme => theme.DragonBloodSet);
}

public sealed partial class RewardLabyrinthCell
{
    public override string GetIntractableContentKey(SeededRandom random) => Piece(random, theme => theme.ChestSet);
}

public sealed partial class SquadLabyrinthCell
{
    /// <summary>
    /// IsCage is read inside the selector, so a cage and a tent both make one Piece call and
    /// advance the random generator equally.
    /// </summary>
    public override string GetIntractableContentKey(SeededRandom random) =>
        Piece(random, theme => IsCage ? theme.CageSet : theme.TentSet);

    public override string GetCellTypeMarkerSprite() =>
        (IsCage ? TileSetConfig.CageAsset : TileSetConfig.TentAsset).GetKeyOrEmpty();

    public override string GetCellTooltipIcon() =>
        (IsCage ? TileSetConfig.CageTooltipIcon : TileSetConfig.TentTooltipIcon).GetKeyOrEmpty();

    public override string GetTooltipDescription() =>
        TranslateOrEmpty(IsCage ? TileSetConfig.CageDescriptionKey : TileSetConfig.TentDescriptionKey);

    public override string GetTooltipNotActiveDescription() =>
        TranslateOrEmpty(
            IsCage ? TileSetConfig.CageNotActiveDescriptionKey : TileSetConfig.TentNotActiveDescriptionKey
        );

    /// <summary>Returns the effect of the tents, because cages have no effect of their own.</summary>
    public override string GetIntractableFxContentKey() => TileSetConfig.TentInteractableFx.GetKeyOrEmpty();
}
