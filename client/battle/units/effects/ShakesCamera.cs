namespace Korvo.Battle;

using Korvo.Engine;

/// <summary>Part of an effect. An event in its clip shakes the camera.</summary>
public sealed class ShakesCamera : Component
{
    float _metres = 0.16f;

    public void Shake() => Camera.Main.GetComponent<FightCamera>()?.Shake(_metres);
}
