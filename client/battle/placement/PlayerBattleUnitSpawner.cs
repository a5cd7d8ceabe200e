namespace Korvo.Battle.UnitSpawn;

using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Const.Battle;
using Korvo.Protocol;
using Korvo.Remote;

/// <inheritdoc/>
public sealed class PlayerBattleUnitSpawner(
    BattleMessenger battleMessenger,
    RemoteBattleModel battleModel,
    UnitsInBattle unitsInBattle,
    BattleInviteCallbackModel invite
) : IPlayerBattleUnitSpawner
{
    int UnitsLimitCount => battleModel.DeckModel.UnitMaxCount.Value;

    /// <summary>Whoever has just been put back does not count, though the server still has him.</summary>
    int OnField => battleModel.DeckModel.Units.Count(slot => slot.IsOnField.Value && slot.UnitHP.Value > 0);

    /// <summary>Those whom the player has just placed count too, though the server has not reported them yet.</summary>
    int Placed => Math.Max(unitsInBattle.FriendlyUnitsCount.Value, OnField);

    public bool CanSpawnUnit(GridPosition cell) => Placed < UnitsLimitCount;

    public bool IsUnitsOverCount() => Placed > UnitsLimitCount;

    public bool CanSpawnAdditionalUnits() =>
        invite.Type != BattleType.TUTORIAL
        && OnField < UnitsLimitCount
        && OnField < battleModel.DeckModel.Units.Count(slot => slot.UnitHP.Value > 0);

    public bool TrySpawn(string uid, GridPosition cell, Action<RemoteModel> callback, Action onError)
    {
        battleMessenger.RaiseEvent(new BattleUnitTryToSpawn(uid, cell, callback, onError));
        return true;
    }
}
