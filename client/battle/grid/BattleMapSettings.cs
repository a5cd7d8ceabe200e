namespace Korvo.Battle.WorldSpace;

using Korvo.Remote;

/// <summary>The map of a round, read from its invite. Also marks the cells where the player can place heroes.</summary>
public sealed class BattleMapSettings
{
    public BattleMapSettings(BattleInviteCallbackModel invite) => UpdateByInvite(invite);

    public string SceneId { get; private set; }
    public int MapWidth { get; private set; }
    public int MapHeight { get; private set; }
    public string VisualProps { get; private set; }
    public float CellSize { get; private set; }

    /// <summary>The cell size including the gap to the next cell.</summary>
    public float CellSizeModed => CellSize * 1.1f;

    /// <summary>True for the second team, which sees the arena mirrored.</summary>
    public bool IsReflected { get; private set; }

    /// <summary>The cell types, by x and then by y.</summary>
    public CellType[][] BattleMapGrid { get; private set; }

    public void UpdateByInvite(BattleInviteCallbackModel invite)
    {
        SceneId = invite.SceneId;
        MapWidth = invite.MapWidth;
        MapHeight = invite.MapHeight;
        VisualProps = invite.VisualProps;
        CellSize = invite.CellSize;
        IsReflected = invite.Team != BattleTeamEnum.TEAM_ONE;

        BattleMapGrid = Array.ConvertAll(invite.BattleMapGrid ?? [], column => Array.ConvertAll(column, GetCellType));
        foreach (var spawn in invite.SpawnPositions)
        {
            int x = (int)spawn.X;
            int y = (int)spawn.Y;
            bool isOnMap = x >= 0 && x < BattleMapGrid.Length && y >= 0 && y < BattleMapGrid[x].Length;
            if (isOnMap)
                BattleMapGrid[x][y] = CellType.FriendlySpawn;
        }

        // Heroes can be placed only on the spawn positions of the invite, not on spawn cells of the map itself.
        static CellType GetCellType(int cell)
        {
            var type = (CellType)cell;
            return type == CellType.FriendlySpawn ? CellType.Empty : type;
        }
    }
}
