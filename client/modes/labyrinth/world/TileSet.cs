namespace Korvo.Game.Labyrinth;

using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Settings.Content;

/// <summary>The pieces of one theme. Each cell names its theme.</summary>
public sealed class LabyrinthTileSets : ConfigEntry
{
    public string TileSetId;

    [Unused]
    public ContentReference LowFloorMaterial;
    public TileSet StartWallSet;
    public TileSet EndWallSet;
    public TileSet WallSet;
    public TileSet LowerWallSet;
    public TileSet ElivatedWallSet;
    public TileSet FloorSet;
    public TileSet ElivatedFloorSet;
    public TileSet LowerFloorSet;
    public TileSet ColumnSet;
    public TileSet LowerColumnSet;
    public TileSet CornerSet;
    public TileSet BountySet;
    public TileSet TentSet;
    public TileSet CageSet;
    public TileSet DragonBloodSet;
    public TileSet ChestSet;
    public TileSet FountainSet;
}

/// <summary>
/// Variants of one piece of the dungeon, such as a wall. The higher the weight, the more often a variant is used.
/// </summary>
public sealed class TileSet
{
    public List<TileSetObject> SetObjects = [];
    float _sum;
    bool _isInited;

    /// <summary>
    /// Returns the content key of a random variant, or an empty text if there are none. Always takes exactly one value
    /// from <paramref name="random"/>, so that the rest of the dungeon stays the same.
    /// </summary>
    public string GetAsset(SeededRandom random)
    {
        if (!_isInited)
        {
            _sum = SetObjects.Sum(x => x.Weight);
            _isInited = true;
        }

        float wanted = _sum * (float)random.NextDouble();
        float total = 0;
        foreach (var candidate in SetObjects)
        {
            total += candidate.Weight;
            if (wanted <= total)
                return candidate.Piece.GetKeyOrEmpty();
        }
        return "";
    }
}

public sealed class TileSetObject
{
    public float Weight;
    public ContentReference Piece;
}
