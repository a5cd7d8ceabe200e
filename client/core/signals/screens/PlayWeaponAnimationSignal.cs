namespace Korvo.Core.Signals;

/// <summary>The shown hero has taken another weapon into the hand.</summary>
public sealed class PlayWeaponAnimationSignal(bool isWeaponTypeDifferent) : IGameSignal
{
    public readonly bool IsWeaponTypeDifferent = isWeaponTypeDifferent;
}
