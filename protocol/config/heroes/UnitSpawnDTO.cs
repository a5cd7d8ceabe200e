namespace Korvo.Game.DTO;

/// <summary>Where a unit enters a battle.</summary>
public sealed class UnitSpawnDTO
{
    public string UnitId;
    public GridPosition spawnPoint;

    public UnitSpawnDTO() { }

    public UnitSpawnDTO(string id, GridPosition spw)
    {
        UnitId = id;
        spawnPoint = spw;
    }
}
