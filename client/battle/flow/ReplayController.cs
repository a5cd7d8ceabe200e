namespace Korvo.Battle;

using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Presentation;

/// <summary>
/// Moves the survivors and the camera of a replay to the field of the next round, and removes the other units. In a
/// live battle, the player places his heroes there himself.
/// </summary>
public sealed class ReplayController(
    RemoteBattleModel battleModel,
    CameraDirector cameraDirector,
    RoundController roundController,
    BattleMessenger battleMessenger
) : IInitializable, IDisposable
{
    public void Initialize() => battleMessenger.Subscribe<UpdateBattleModelSignal>(OnBattleUpdated);

    public void Dispose() => battleMessenger.Unsubscribe<UpdateBattleModelSignal>(OnBattleUpdated);

    void OnBattleUpdated(UpdateBattleModelSignal signal)
    {
        if (!signal.IsNewRoundUpdate)
            return;

        foreach (var unit in battleModel.UnitsInBattle.Units.Values)
        {
            var entity = unit.BattleEntity;
            bool hasSurvived = signal.BattleUpdate.entities.Exists(survivor => survivor.Id == unit.Uid);
            // Moves the unit at once, because the next field is too far away to walk there.
            if (hasSurvived)
                unit.MoveTo(entity.Position, strongMove: true, animate: true, instant: true, path: null);
            else
                Clock.NextFrame(() => RaiseRemoved(entity));
        }
        cameraDirector.MoveToPosition(roundController.CurrentRoundData.PointBattle);
    }

    void RaiseRemoved(BattleEntity entity)
    {
        bool isFight = battleModel.Status.Value is BattleStatus.Update or BattleStatus.UpdateEnd;
        battleMessenger.RaiseEvent(new RemoveEntityRemoteSignal(entity, isFight));
    }
}
