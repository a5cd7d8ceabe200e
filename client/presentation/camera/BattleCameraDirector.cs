namespace Korvo.Presentation;

using Korvo.Battle;
using Korvo.Battle.Model;
using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The camera of a battle. It uses the set of camera points from the player's settings, and moves down to the arena
/// when the arena is ready.
/// </summary>
public sealed class BattleCameraDirector : CameraDirector
{
    /// <summary>The names of the objects with the two sets of camera points.</summary>
    [Authored("points")]
    string _mainCDDName = "";

    [Authored("otherPoints")]
    string _altCDDName = "";
    UIMessenger _uiMessenger;
    RoundsData _roundsData;
    RemoteBattleModel _battleModel;

    /// <summary>Whether the player has selected the second set of camera points.</summary>
    bool _isUseAltCDD;

    [Inject]
    void Construct(
        UIMessenger uiMessenger,
        RoundsData roundsData,
        RemoteBattleModel battleModel,
        BattleInviteCallbackModel invite
    )
    {
        _uiMessenger = uiMessenger;
        _roundsData = roundsData;
        _battleModel = battleModel;
        _isUseAltCDD = invite.IsUseAltCDD;
        uiMessenger.Subscribe(BATTLE_PREPARE, OnBattlePrepare);
    }

    protected override string CameraDirectorDataName => _isUseAltCDD ? _altCDDName : _mainCDDName;

    protected override void LetGo()
    {
        _uiMessenger?.Unsubscribe(BATTLE_PREPARE, OnBattlePrepare);
        base.LetGo();
    }

    void OnBattlePrepare(UIMessage message)
    {
        _uiMessenger.Unsubscribe(BATTLE_PREPARE, OnBattlePrepare);
        // For a player who joins after the first round, the camera does not move to the arena first.
        if (_battleModel.CurrentStep.Value > 1)
            _gameMessenger.RaiseEvent<StartBattleDelaySignal>(null);
        else
            Clock.After(_roundsData.BattleStartTime, MoveToPrepare, this);
    }

    void MoveToPrepare()
    {
        MoveToPosition(CameraPointType.BattlePrepare, overrideTime: _roundsData.TweenToFirstPrepare);
        _gameMessenger.RaiseEvent<StartBattleDelaySignal>(null);
    }
}
