namespace Korvo.Battle;

using Korvo.Engine;

/// <summary>Stands on an effect whose clip says when the ground trembles.</summary>
public sealed class ShakesCamera : Component
{
    float _metres = 0.16f;

    public void Shake() => Camera.Main.Get<FightCamera>()?.Shake(_metres);
}
