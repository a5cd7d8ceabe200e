namespace Korvo.Battle;

using Korvo.Battle.BattleUnit;
using Korvo.Engine;

/// <summary>Stands on an effect; while that lasts, the fighter on whom it is put does not stir.</summary>
public sealed class StandsStill : Component
{
    Animator _animator;

    protected override void OnEnabled()
    {
        _animator = Object.GetUp<BattleUnitAnimator>()?.Get<Animator>();
        _animator?.Speed = 0;
    }

    protected override void OnDisabled() => _animator.OrNull()?.Speed = 1;
}
