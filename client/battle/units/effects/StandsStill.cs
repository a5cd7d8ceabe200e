namespace Korvo.Battle;

using Korvo.Battle.BattleUnit;
using Korvo.Engine;

/// <summary>Part of an effect. While the effect lasts, the affected unit's animations are paused.</summary>
public sealed class StandsStill : Component
{
    Animator _animator;

    protected override void OnEnabled()
    {
        _animator = Object.GetComponentInParent<BattleUnitAnimator>()?.GetComponent<Animator>();
        _animator?.Speed = 0;
    }

    protected override void OnDisabled() => _animator.OrNull()?.Speed = 1;
}
