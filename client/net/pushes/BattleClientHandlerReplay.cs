namespace Korvo.Net;

using Korvo.Battle;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Replaces the server in a replay: passes the recorded messages to the handlers of a live battle.</summary>
public sealed class BattleClientHandlerReplay(
    [Id("Battle")] ClientLogicFactory clientLogicFactory,
    PrepareBattleModel prepareModel,
    BattleSpeedController battleSpeedController,
    UIMessenger uiMessenger
) : IInitializable, IDisposable
{
    /// <summary>The time between two recorded messages.</summary>
    const int StepInMs = 100;
    const int MaxMessagesPerFrame = 10;

    IDisposable _replayer;
    int _messageIndex;
    IClientLogic _battleUpdateLogic;
    IClientLogic _battleResultLogic;
    IClientLogic _battleNewRoundLogic;

    /// <summary>
    /// The index of the recorded result. It is replaced by an empty result, because a replay gives no rewards.
    /// </summary>
    int ResultIndex => prepareModel.Updates.Count - 1;

    public void Initialize()
    {
        _battleUpdateLogic = clientLogicFactory.Create<BattleUpdateLogic>();
        _battleResultLogic = clientLogicFactory.Create<BattleResultLogic>();
        _battleNewRoundLogic = clientLogicFactory.Create<BattleNewRoundLogic>();
        battleSpeedController.CurrentSpeed.Subscribe(StartTimer);
        uiMessenger.Subscribe(BATTLE_LEAVE_OK, SkipToEnd);
    }

    public void Dispose()
    {
        _replayer?.Dispose();
        battleSpeedController.CurrentSpeed.Unsubscribe(StartTimer);
        uiMessenger.Unsubscribe(BATTLE_LEAVE_OK, SkipToEnd);
    }

    void StartTimer(int speed)
    {
        _replayer?.Dispose();
        if (speed == 0)
            return; // Testers have paused the battle. BattlePause resumes it.

        // Uses unscaled time, because game time already runs at this speed. The speed would be applied twice.
        double start = Clock.UnscaledTime;
        int intervalInMs = StepInMs / speed;
        int handledSteps = 0;
        _replayer = Clock.Every(intervalInMs / 1000.0, PlayDue, unscaled: true);

        void PlayDue()
        {
            int passedMs = (int)Math.Round((Clock.UnscaledTime - start) * 1000);
            int passedSteps = passedMs / intervalInMs;

            // At a low frame rate, plays several messages per frame. After a long interruption, ignores most of the
            // passed time, but no message.
            handledSteps = Math.Max(handledSteps, passedSteps - MaxMessagesPerFrame);
            for (; handledSteps < passedSteps; handledSteps++)
                PlayNext();
        }
    }

    /// <summary>
    /// Skips to the last update. This update must still be played, because the result is only shown after an update.
    /// </summary>
    void SkipToEnd(UIMessage message)
    {
        if (_messageIndex >= ResultIndex)
            return;
        _messageIndex = ResultIndex - 1;
        PlayNext();
    }

    void PlayNext()
    {
        if (_messageIndex > ResultIndex)
            return;
        if (_messageIndex == ResultIndex)
            // The result screen of a replay shows neither a victory nor a defeat, whatever the status.
            _battleResultLogic.Event(
                Json.Write(new BattleResultModel { BattleType = BattleType.replay, Status = "Lose" })
            );
        else
            Play(prepareModel.Updates[_messageIndex]);
        _messageIndex++;
    }

    void Play(string text)
    {
        VantorLog.LogDebug(LogCategory.BATTLE, text);
        // An invitation to the next round contains its type, as DataType.
        bool isNewRound = text.Contains(nameof(BattleInviteCallbackModel));
        var handler = isNewRound ? _battleNewRoundLogic : _battleUpdateLogic;
        handler.Event(text);
    }
}
