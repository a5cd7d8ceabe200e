namespace Korvo.Core.Signals;

/// <summary>The hero on the screen was equipped with another weapon.</summary>
public sealed class PlayWeaponAnimationSignal(bool isWeaponTypeDifferent) : IGameSignal
{
    public readonly bool IsWeaponTypeDifferent = isWeaponTypeDifferent;
}
