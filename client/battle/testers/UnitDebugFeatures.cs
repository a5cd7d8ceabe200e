namespace Korvo.Battle;

using System.Numerics;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.Messenger;
using Korvo.Battle.WorldSpace;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.GameInput.DragAndDrop;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Lets a tester put a fighter on another cell and take him out of the battle. Outside debug battles it only hides the handle.</summary>
public sealed class UnitDebugFeatures(
    [Id("Uid")] string unitId, BattleInviteCallbackModel invite, BattleMessenger battleMessenger, IGridManager gridManager, TeamAttitude unitTeam,
    UIMessenger uiMessenger, RemoteCommunication remoteCommunication, IBattleUnit battleUnit, DebugUnitDragble unitDragble = null)
    : IInitializable, IDisposable
{
    readonly CompositeDisposable _subscriptions = new();

    public void Initialize()
    {
        if (!invite.Debug)
        {
            unitDragble?.Object.SetActive(false);
            return;
        }
        _subscriptions.Add(battleMessenger.Subscribe<BattleStatusSignal>(BattleStatusChanged));
        _subscriptions.Add(uiMessenger.Subscribe(DEBUG_KILL_UNIT, KillUnit));
        if (!unitDragble) return;
        unitDragble.OnDrop += UnitDragbleOnDrop;
        unitDragble.Object.SetActive(unitTeam == TeamAttitude.Enemy);
        unitDragble.IsActive = invite.Debug;
    }

    /// <summary>The body will serve another fighter.</summary>
    public void Dispose()
    {
        _subscriptions.Dispose();
        if (!unitDragble) return;
        unitDragble.Object.SetActive(true);
        unitDragble.OnDrop -= UnitDragbleOnDrop;
    }

    /// <summary>Before the fight the player's own heroes are placed by their ghosts.</summary>
    void BattleStatusChanged(BattleStatusSignal signal)
    {
        if (unitTeam == TeamAttitude.Friendly && unitDragble) unitDragble.Object.SetActive(signal.BattleStatus == BattleStatus.Update);
    }

    void UnitDragbleOnDrop(AbstractDragble dragble, Vector3 worldPosition) =>
        battleMessenger.RaiseEvent(new BattleUnitTryToMove(unitId, gridManager.GetCellPosition(worldPosition), null, null));

    void KillUnit(UIMessage message)
    {
        if (message.Parameters is not [var id, ..] || id != unitId) return;
        remoteCommunication.InvokeEvent(ServerType.battle, RemoteEventName.battle_cheat_kill_unit, new RemoveUnitModel { Uid = unitId },
            _ => battleUnit.IsCanRemoveUnit = true);
    }
}
