namespace Korvo.Battle;

using Korvo.Core;
using Korvo.Engine;

/// <summary>How fast a battle is shown.</summary>
public sealed class BattleSpeedController
{
    /// <summary>1, 2 or 3.</summary>
    public SpecialReactiveProperty<int> CurrentSpeed { get; } = new(1);

    /// <summary>The game's whole time runs at this speed.</summary>
    public void ChangeSpeed(int speed)
    {
        CurrentSpeed.Value = Math.Clamp(speed, 1, 3);
        Clock.TimeScale = CurrentSpeed.Value;
    }
}
