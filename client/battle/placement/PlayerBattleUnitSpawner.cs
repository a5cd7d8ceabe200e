/*
 * Answers from the deck model whether heroes can be added, and passes a spawn request on as a
 * signal, which PlacementRequests sends to the server.
 */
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
    DeckModel Deck => battleModel.DeckModel;

    public bool CanSpawnUnit(GridPosition cell) => Deck.HasRoom;

    [Unused]
    public bool IsUnitsOverCount() => unitsInBattle.FriendlyUnitsCount.Value > Deck.UnitMaxCount.Value;

    /// <summary>
    /// False in the tutorial, whatever the deck holds. Otherwise, a hand with only fallen heroes
    /// (UnitHP 0) gives false even if there is room.
    /// </summary>
    public bool CanSpawnAdditionalUnits() =>
        invite.Type != BattleType.TUTORIAL
        && Deck.HasRoom
        && Deck.Units.Exists(unit => !unit.IsOnField.Value && unit.UnitHP.Value > 0);

    /// <summary>
    /// The result says only that the signal was raised. The server's decision arrives through the
    /// callbacks.
    /// </summary>
    public bool TrySpawn(string uid, GridPosition cell, Action<RemoteModel> callback, Action onError)
    {
        battleMessenger.RaiseEvent(new BattleUnitTryToSpawn(uid, cell, callback, onError));
        return true;
    }
}
