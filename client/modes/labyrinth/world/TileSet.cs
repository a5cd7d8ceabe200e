namespace Korvo.Game.Labyrinth;

using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Settings.Content;

/// <summary>All pieces of one theme. A cell names its theme.</summary>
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

/// <summary>Pieces that can stand for each other; the heavier one is, the more often it is taken.</summary>
public sealed class TileSet
{
    public List<TileSetObject> SetObjects = [];
    float _sum;
    bool _isInited;

    /// <summary>Always takes one draw. The empty text if there are no pieces.</summary>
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
                return candidate.Piece.OrEmpty();
        }
        return "";
    }
}

public sealed class TileSetObject
{
    public float Weight;
    public ContentReference Piece;
}
