namespace Korvo.Battle.UnitSpawn;

using Korvo.Protocol;
using Korvo.Remote;

/// <summary>Asks the server to place the player's heroes, and checks whether there is room for more.</summary>
public interface IPlayerBattleUnitSpawner
{
    [Unused]
    bool CanSpawnUnit(GridPosition cell);

    [Unused]
    bool TrySpawn(string uid, GridPosition cell, Action<RemoteModel> callback, Action onError);

    /// <summary>Whether there is room on the field, and a living hero in the hand.</summary>
    bool CanSpawnAdditionalUnits();
}
