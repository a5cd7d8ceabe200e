namespace Korvo.Game.Labyrinth;

using Korvo.Engine;
using Korvo.Settings.Content;

/// <summary>
/// The appearance of the labyrinth: the pieces of floors and walls for each visual theme, and each cell's icons and
/// texts.
/// </summary>
public sealed class LabyrinthTileSetConfig
{
    public ContentReference MainHeroStand;
    public List<BattleCellConfig> BattleCells = [];
    public List<LabyrinthInteractableConfig> InteractableConfigs = [];

    // The objects for units that can join the squad. The cell's record says whether they are in a cage or in a tent.
    public ContentReference CageAsset;
    public ContentReference CageTooltipIcon;
    public string CageDescriptionKey;
    public string CageNotActiveDescriptionKey;
    public ContentReference TentAsset;
    public ContentReference TentTooltipIcon;
    public ContentReference TentInteractableFx;
    public string TentDescriptionKey;
    public string TentNotActiveDescriptionKey;
    public List<LabyrinthTileSets> TileSets = [];

    /// <summary>Finds the pieces of one visual theme.</summary>
    public bool TryGetTileSetConfig(string id, out LabyrinthTileSets config)
    {
        config = TileSets?.Find(x => x.TileSetId == id);
        return config != null;
    }

    public bool TryGetBattleCellConfig(BattleDifficult difficult, out BattleCellConfig config)
    {
        config = BattleCells?.Find(x => x.BattleDifficult == difficult);
        return config != null;
    }

    public bool TryGetInteractableConfig(LayrinthCellType type, out LabyrinthInteractableConfig config)
    {
        config = InteractableConfigs?.Find(x => x.CellType == type);
        return config != null;
    }
}

/// <summary>The icons and texts for battles of one difficulty.</summary>
public sealed class BattleCellConfig : ConfigEntry
{
    public BattleDifficult BattleDifficult;
    public ContentReference MarkerSprite;
    public ContentReference TooltipIcon;
    public ContentReference UnitStand;
    public string DescriptionKey;
    public string NotActiveDescriptionKey;

    /// <summary>The scale of the enemy's model.</summary>
    public float Scale;
}

/// <summary>The icons, texts and effect for one type of cell.</summary>
public sealed class LabyrinthInteractableConfig : ConfigEntry
{
    public LayrinthCellType CellType;
    public string DescriptionKey;
    public string NotActiveDescriptionKey;
    public ContentReference MarkerSprite;
    public ContentReference TooltipIcon;
    public ContentReference Fx;
}
