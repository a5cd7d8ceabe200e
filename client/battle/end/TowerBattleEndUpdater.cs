namespace Korvo.Battle;

using Korvo.Battle.Messenger;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.Player;
using Korvo.Remote;

/// <summary>After a battle in the tower, sets the next floor as soon as the player's data has been updated.</summary>
public sealed class TowerBattleEndUpdater : IDisposable
{
    readonly BattleEnd _battleEnd;
    readonly GameMessenger _gameMessenger;
    readonly BattleInviteCallbackModel _invite;
    readonly TowerStorage _towerStorage;
    readonly IDisposable _resultSubscription;

    public TowerBattleEndUpdater(
        BattleEnd battleEnd,
        GameMessenger gameMessenger,
        BattleInviteCallbackModel invite,
        BattleMessenger battleMessenger,
        TowerStorage towerStorage
    )
    {
        _battleEnd = battleEnd;
        _gameMessenger = gameMessenger;
        _invite = invite;
        _towerStorage = towerStorage;
        _resultSubscription = battleMessenger.Subscribe<AdditionalBattleEndUpdate>(Update);
        battleEnd.IsAdditionalDataReceived.Value = true; // This updater is ready.
    }

    TowerMissionData ActiveMission => _towerStorage.AllMissionList.Find(floor => floor.IsMissionActive);

    public void Dispose()
    {
        _resultSubscription.Dispose();
        _gameMessenger.Unsubscribe<PlayerDataUpdateSignal>(PlayerDataUpdated);
    }

    void Update(AdditionalBattleEndUpdate signal)
    {
        var result = signal.BattleResultModel;
        if (result.BattleType != BattleType.TOWER)
            return;

        _battleEnd.CurrentMission = _towerStorage.FindMission(result.MissionId);
        _battleEnd.IsCanReplayBattle = _battleEnd.CurrentMission != null && result.Status == BattleEnd.Lose;

        if (ActiveMission is not { } active)
            return;

        bool isNextFloorActive = active.MissionId != _invite.MissionName;
        if (isNextFloorActive)
            SetNextFloor();
        else
            _gameMessenger.Subscribe<PlayerDataUpdateSignal>(PlayerDataUpdated);
    }

    /// <summary>
    /// Called after each update of the player's data until the battle's scene closes, because the first one may not
    /// contain the next floor yet.
    /// </summary>
    void PlayerDataUpdated(PlayerDataUpdateSignal signal) => SetNextFloor();

    void SetNextFloor()
    {
        _resultSubscription.Dispose(); // The result has been handled.
        _battleEnd.NextMission = ActiveMission;
        _battleEnd.IsCanStartNextBattle = _battleEnd.NextMission != null && _battleEnd.IsWin;
    }
}
