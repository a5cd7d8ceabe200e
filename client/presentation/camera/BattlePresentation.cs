/*
 * Makes the battle interface visible and, `_showTime` seconds later, raises
 * `ShowBattleScreenEndSignal`. The current round decides which event starts that delay: in round 0
 * it is the camera's arrival at `BattlePrepare`, in other rounds a message about the pre-battle
 * screen. Both handlers are registered on injection and meet in `ScheduleEnd`.
 */
namespace Korvo.Presentation;

using Korvo.Battle;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.UI;

/// <summary>
/// Shows the interface of a battle when the camera has arrived, and raises a signal when the opening of the first round
/// is over.
/// </summary>
public sealed class BattlePresentation : Component, IUIVisibleChangerController
{
    const string PreBattleScreen = "PreBattleScreenView";

    /// <summary>The seconds between the arrival of the camera and the signal.</summary>
    [Authored]
    float _showTime;
    GameMessenger _gameMessenger;
    RoundController _roundController;

    public SpecialReactiveProperty<bool> IsVisible { get; } = new(false);

    [Inject]
    void Construct(GameMessenger gameMessenger, RoundController roundController)
    {
        _gameMessenger = gameMessenger;
        _roundController = roundController;
        gameMessenger.Subscribe<ChangeCameraPositionCompleteSignal>(OnCameraArrived);
        Channel.AddHandler<ViewShowMessage>(PreBattleScreenOpened);
        VantorLog.Log(LogCategory.UI, "Subscribe PreBattleScreenOpened");
    }

    protected override void Destroyed()
    {
        Channel.RemoveHandler<ViewShowMessage>(PreBattleScreenOpened);
        // `_gameMessenger` is still null if the component is destroyed before `Construct` has run.
        _gameMessenger?.Unsubscribe<ChangeCameraPositionCompleteSignal>(OnCameraArrived);
    }

    void OnCameraArrived(ChangeCameraPositionCompleteSignal signal)
    {
        // Stands before the check, so an arrival at another point or in a later round also shows
        // the interface, but starts no delay.
        IsVisible.Value = true;
        if (_roundController.CurrentRoundId != 0 || signal.Point != CameraPointType.BattlePrepare)
            return;

        ScheduleEnd(nameof(ChangeCameraPositionCompleteSignal));
        // Without this, a second arrival at `BattlePrepare` in round 0 would raise the end signal
        // again.
        _gameMessenger.Unsubscribe<ChangeCameraPositionCompleteSignal>(OnCameraArrived);
    }

    void PreBattleScreenOpened(ViewShowMessage message)
    {
        // Round 0 is left to `OnCameraArrived`, so that one opening does not start two delays. In
        // round 2, for example, a message for this screen passes once `isStarted` is false.
        if (_roundController.CurrentRoundId == 0 || message.isStarted || message.View.ViewName != PreBattleScreen)
            return;

        IsVisible.Value = true;
        ScheduleEnd(nameof(PreBattleScreenOpened));
    }

    /// <summary>
    /// `trigger` only labels the log lines, to tell which of the two events started the delay.
    /// </summary>
    void ScheduleEnd(string trigger)
    {
        VantorLog.Log(LogCategory.UI, $"Trigger {trigger} start");
        Clock.After(
            _showTime,
            () =>
            {
                _gameMessenger.RaiseEvent(new ShowBattleScreenEndSignal());
                VantorLog.Log(LogCategory.UI, $"Trigger {trigger} end");
            },
            this
        );
    }
}
