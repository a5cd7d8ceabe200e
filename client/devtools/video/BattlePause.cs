namespace Korvo.DevTools;

using Korvo.Battle;
using Korvo.Engine;
using Korvo.Settings;

/// <summary>Stops a battle, and lets it go on, by the space bar while the game is being filmed.</summary>
public sealed class BattlePause(BattleSpeedController speedController, VideoProductionMode videoProductionMode) : ITickable
{
    int _prevSpeed = 1;

    public void Tick()
    {
        if (!videoProductionMode.IsVideoProdMode || !Device.KeyPressed(Key.Space)) return;
        if (speedController.CurrentSpeed.Value < 1) speedController.SetSpeed(_prevSpeed, changeSpeedOnClientInstant: true);
        else
        {
            _prevSpeed = speedController.CurrentSpeed.Value;
            speedController.SetSpeed(0, changeSpeedOnClientInstant: true);
        }
    }
}
