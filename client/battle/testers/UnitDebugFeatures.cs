namespace Korvo.Battle;

using System.Numerics;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Battle.WorldSpace;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.GameInput.DragAndDrop;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Lets a tester move a unit to another cell or kill it. Only in debug battles.</summary>
public sealed class UnitDebugFeatures(
    [Id("Uid")] string unitId,
    RemoteBattleModel battle,
    BattleMessenger battleMessenger,
    IGridManager gridManager,
    TeamAttitude unitTeam,
    UIMessenger uiMessenger,
    RemoteCommunication remoteCommunication,
    IBattleUnit battleUnit
) : IInitializable, IDisposable
{
    const string HandleAddress = "DebugHandle";

    readonly CompositeDisposable _subscriptions = new();
    ResourceTask<SceneObject> _handleTask;

    /// <summary>The handle; null while it is loading.</summary>
    DebugUnitDragble _unitDragble;

    public void Initialize()
    {
        _subscriptions.Add(battleMessenger.Subscribe<BattleStatusSignal>(signal => ShowHandle(signal.BattleStatus)));
        _subscriptions.Add(uiMessenger.Subscribe(DEBUG_KILL_UNIT, KillUnit));
        _handleTask = ResourceManager.Instance.Instantiate(HandleAddress, new(battleUnit.BodyNode));
        _handleTask.OnLoadComplete += task =>
        {
            _unitDragble = task.Handle.Result.GetComponent<DebugUnitDragble>();
            _unitDragble.OnDrop += UnitDragbleOnDrop;
            _unitDragble.IsActive = true;
            ShowHandle(battle.Status.Value);
        };
    }

    /// <summary>
    /// Removes the handle, because the body will be used for another unit. If it is still loading, it is removed when it
    /// has loaded.
    /// </summary>
    public void Dispose()
    {
        _subscriptions.Dispose();
        _handleTask?.Release();
    }

    /// <summary>
    /// Shows the handle by which a unit can be dragged. Before a fight the player's own heroes have none, because their
    /// ghosts are dragged.
    /// </summary>
    void ShowHandle(BattleStatus status)
    {
        if (!_unitDragble)
            return;

        bool hasGhost = unitTeam != TeamAttitude.Enemy && status != BattleStatus.Update;
        _unitDragble.Object.SetActive(!hasGhost);
    }

    void UnitDragbleOnDrop(AbstractDragble dragble, Vector3 worldPosition)
    {
        var cell = gridManager.GetCellPosition(worldPosition);
        battleMessenger.RaiseEvent(new BattleUnitTryToMove(unitId, cell, onComplete: null, onError: null));
    }

    void KillUnit(UIMessage message)
    {
        if (message.Parameters is not [var id, ..] || id != unitId)
            return;

        remoteCommunication.InvokeEvent(
            ServerType.battle,
            RemoteEventName.battle_cheat_kill_unit,
            new RemoveUnitModel { Uid = unitId },
            _ => battleUnit.IsCanRemoveUnit = true // otherwise, its body would stay until the end of the round
        );
    }
}
