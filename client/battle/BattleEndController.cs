namespace Korvo.Battle;

using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Remote;
using Korvo.SceneManagment;
using Korvo.Tasks;

/// <summary>Takes the result of a battle, and leads the player out of one whose result never comes.</summary>
public sealed class BattleEndController(
    PrepareBattleModel prepareBattle, BattleEventsSaverController eventsSaver, SceneTransitorHelper sceneTransitorHelper, TaskFactory taskFactory) : IDisposable
{
    const int ResultTimeoutInSeconds = 10;

    IDisposable _resultWaiter;
    bool _isResultReceived;

    /// <summary>Of the last battle that was completed here.</summary>
    public BattleResultModel Result { get; private set; }

    /// <summary>The battle's server is done; the result has to follow from the meta server.</summary>
    public void BattleFinishReceived()
    {
        if (!_isResultReceived)
            _resultWaiter ??= Clock.After(ResultTimeoutInSeconds,
                () => Error.ShowError(ServerError.ERROR_BATTLE_RESULT_TIMEOUT, LeaveWithoutResult), unscaled: true);
    }

    /// <summary>The result has arrived, though the steps before it may not have been shown yet.</summary>
    public void BattleCompleteReceived()
    {
        _isResultReceived = true;
        _resultWaiter?.Dispose();
    }

    public void BattleComplete(BattleResultModel result)
    {
        Result = result;
        eventsSaver.ClearAllEvents();
    }

    public void Dispose() => _resultWaiter?.Dispose();

    void LeaveWithoutResult()
    {
        if (prepareBattle.Invite.Type == BattleType.TUTORIAL) taskFactory.Create<RestartTask>().Start();
        else sceneTransitorHelper.TransitToCity(showFade: true, "TownScreenNode", null);
    }
}
