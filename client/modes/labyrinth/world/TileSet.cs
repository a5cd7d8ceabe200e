namespace Korvo.Game.Labyrinth;

using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Settings.Content;

/// <summary>All pieces of one theme. A cell names its theme.</summary>
public sealed class LabyrinthTileSets : ConfigEntry
{
    public string TileSetId;
    public ContentReference LowFloorMaterial;
    public TileSet StartWallSet,
        EndWallSet,
        WallSet,
        LowerWallSet,
        ElivatedWallSet,
        FloorSet,
        ElivatedFloorSet,
        LowerFloorSet;
    public TileSet ColumnSet,
        LowerColumnSet,
        CornerSet;
    public TileSet BountySet,
        TentSet,
        CageSet,
        DragonBloodSet,
        ChestSet,
        FountainSet;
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
