namespace Korvo.Net;

using Korvo.Battle;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Stands in for the server while a battle is watched again: hands the recorded texts to the handlers of a live battle,
/// at its pace.
/// </summary>
public sealed class BattleClientHandlerReplay(
    [Id("Battle")] ClientLogicFactory clientLogicFactory,
    PrepareBattleModel prepareModel,
    BattleSpeedController battleSpeedController,
    UIMessenger uiMessenger
) : IInitializable, IDisposable
{
    const int StepInMs = 100;
    const int MostAtOnce = 10;

    IDisposable _replayer;
    int _messageIndex;
    IClientLogic _battleUpdateLogic;
    IClientLogic _battleResultLogic;
    IClientLogic _battleNewRoundLogic;

    /// <summary>
    /// The number of the last message, the result. It is not played: watching wins nothing, so a made-up result takes
    /// its place.
    /// </summary>
    int LastIndex => prepareModel.Updates.Count - 1;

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
            return;
        // The game's time already runs at this speed; counting in it would apply the speed twice.
        double start = Clock.UnscaledTime;
        int step = StepInMs / speed;
        int played = 0;
        _replayer = Clock.Every(step / 1000.0, PlayDue, unscaled: true);

        // Where few frames are drawn, several steps belong to each; but a halt of the machine skips nothing of the fight.
        void PlayDue()
        {
            int due = (int)Math.Round((Clock.UnscaledTime - start) * 1000) / step;
            for (played = Math.Max(played, due - MostAtOnce); played < due; played++)
                PlayNext();
        }
    }

    /// <summary>The last step is still played, since a result is only shown after it, and the result is next.</summary>
    void SkipToEnd(UIMessage message)
    {
        if (_messageIndex >= LastIndex)
            return;
        _messageIndex = LastIndex - 1;
        PlayNext();
    }

    void PlayNext()
    {
        if (_messageIndex > LastIndex)
            return;
        if (_messageIndex == LastIndex)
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
        (text.Contains(nameof(BattleInviteCallbackModel)) ? _battleNewRoundLogic : _battleUpdateLogic).Event(text);
    }
}
