namespace Korvo.DevTools;

using Korvo.Battle;
using Korvo.Engine;
using Korvo.Settings;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Pauses and resumes a battle with the space bar, in the mode for recording videos.</summary>
public sealed class BattlePause(
    BattleSpeedController speedController,
    VideoProductionMode videoProductionMode,
    UIMessenger uiMessenger
) : IInitializable, ITickable, IDisposable
{
    int _prevSpeed = 1;
    IDisposable _leaveSubscription;

    bool IsPaused => speedController.CurrentSpeed.Value < 1;

    /// <summary>
    /// Resumes a paused battle when the player leaves it. Otherwise, the result would never arrive, because the client
    /// does not process the server's messages during a pause.
    /// </summary>
    public void Initialize() =>
        _leaveSubscription = uiMessenger.Subscribe(
            BATTLE_LEAVE_OK,
            _ =>
            {
                if (IsPaused)
                    RestoreSpeed();
            }
        );

    public void Dispose() => _leaveSubscription.Dispose();

    public void Tick()
    {
        if (!videoProductionMode.IsVideoProdMode || !PlayerInput.WasKeyPressed(Key.Space))
            return;
        if (IsPaused)
        {
            RestoreSpeed();
        }
        else
        {
            _prevSpeed = speedController.CurrentSpeed.Value;
            speedController.SetSpeed(0, changeSpeedOnClientInstant: true);
        }
    }

    void RestoreSpeed() => speedController.SetSpeed(_prevSpeed, changeSpeedOnClientInstant: true);
}
