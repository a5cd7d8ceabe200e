namespace Korvo.Game.Labyrinth;

using Korvo.Core;
using Korvo.Extensions;

// The models, icons and texts of a cell.
public abstract partial class LabyrinthCell
{
    static readonly TileSet NoPieces = new();

    LabyrinthCellBehaviour _labyrinthCellBehaviour;

    /// <summary>Null while the dungeon is not built.</summary>
    public LabyrinthCellBehaviour LabyrinthCellBehaviour => _labyrinthCellBehaviour;

    public void SetBehaviourScript(LabyrinthCellBehaviour view) => _labyrinthCellBehaviour = view;

    protected LabyrinthTileSetConfig TileSetConfig => _clientConfigs.Value.LabyrinthTileSetConfig;

    // ---- pieces; each call draws one random number, unless the theme is unknown ----

    public virtual string GetLowerFloorContentKey(SeededRandom random) => Piece(random, theme => theme.LowerFloorSet);

    public virtual string GetFloorContentKey(SeededRandom random) => Piece(random, theme => theme.FloorSet);

    public virtual string GetElivatedFloorContentKey(SeededRandom random) =>
        Piece(random, theme => theme.ElivatedFloorSet);

    public virtual string GetWallContentKey(SeededRandom random) => Piece(random, theme => theme.WallSet);

    public virtual string GetStartWallContentKey(SeededRandom random) => Piece(random, theme => theme.StartWallSet);

    public virtual string GetEndWallContentKey(SeededRandom random) => Piece(random, theme => theme.EndWallSet);

    public virtual string GetLowerWallContentKey(SeededRandom random) => Piece(random, theme => theme.LowerWallSet);

    public virtual string GetElevatedWallContentKey(SeededRandom random) =>
        Piece(random, theme => theme.ElivatedWallSet);

    public virtual string GetColumnContentKey(SeededRandom random) => Piece(random, theme => theme.ColumnSet);

    public virtual string GetLowerColumnContentKey(SeededRandom random) => Piece(random, theme => theme.LowerColumnSet);

    public virtual string GetCornerContentKey(SeededRandom random) => Piece(random, theme => theme.CornerSet);

    /// <summary>
    /// The object on the cell, or an empty text. Types of cells that never have an object must not draw a random
    /// number. Otherwise, the rest of the dungeon would change.
    /// </summary>
    public virtual string GetIntractableContentKey(SeededRandom random) => "";

    protected string Piece(SeededRandom random, Func<LabyrinthTileSets, TileSet> set) =>
        TileSetConfig.TryGetTileSetConfig(TileSet, out var theme) ? (set(theme) ?? NoPieces).GetAsset(random) : "";

    // ---- icons and texts ----

    /// <summary>
    /// Whether a marker shows what is on the cell. In the next column, only cells that the squad can enter have a
    /// marker. Farther ahead, all cells have one.
    /// </summary>
    public virtual bool IsTypeMarkerVisible() =>
        DifferenceBetweenCurrent == 1
            ? CellState is CellState.Available or CellState.Selected
            : DifferenceBetweenCurrent > 0;

    public virtual string GetCellTypeMarkerSprite() =>
        InteractableConfig is { } sign ? sign.MarkerSprite.GetKeyOrEmpty() : "CellTypeMarkerSprite";

    public virtual string GetCellTooltipIcon() => InteractableConfig?.TooltipIcon.GetKeyOrEmpty() ?? "";

    public virtual string GetTooltipDescription() => TranslateOrEmpty(InteractableConfig?.DescriptionKey);

    public virtual string GetTooltipNotActiveDescription() =>
        TranslateOrEmpty(InteractableConfig?.NotActiveDescriptionKey);

    public virtual string GetIntractableFxContentKey() => InteractableConfig?.Fx.GetKeyOrEmpty() ?? "";

    public string TooltipIcon => GetCellTooltipIcon();
    public string TooltopDescription => GetTooltipDescription();
    public string NotActiveTooltipDescription => GetTooltipNotActiveDescription();

    LabyrinthInteractableConfig InteractableConfig =>
        TileSetConfig.TryGetInteractableConfig(CellType, out var sign) ? sign : null;

    protected static string TranslateOrEmpty(string key) => string.IsNullOrEmpty(key) ? "" : key.Translate();
}
