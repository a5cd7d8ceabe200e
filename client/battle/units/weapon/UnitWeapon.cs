namespace Korvo.Battle.Weapon;

using System.Numerics;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.BattleUnit.Messenger;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Presentation;

/// <summary>
/// Shows the effects of a unit's attacks, one attack at a time, and reports their hits when the effects arrive. See
/// "From a cast to its damage" in docs/fighters.md.
/// </summary>
public sealed class UnitWeapon : Component, IWeapon, IDisposable
{
    [Optional]
    Transform _projectileStartPoint;

    /// <summary>The animator of a weapon with moving parts.</summary>
    [Optional]
    Animator _animator;

    AnimationOptions[] _animOptions = [];

    /// <summary>
    /// The hits that an effect reports when it reaches its target, by the id of the effect. If the server has reported
    /// them before, they are not shown again (<see cref="AttackInfo.SharedState"/>).
    /// </summary>
    readonly Dictionary<long, AttackInfo[]> _awaitedFxs = [];

    readonly AnimatedEffects _castEffects = new();
    IBattleUnitAnimator _unitAnimator;
    UnitMessenger _unitMessenger;
    AuraVfxManager _auraVfxManager;
    AttackContainer _attack;
    CompositeDisposable _subscriptions = new();

    [Unused]
    public AnimationOptions[] AnimationOptions => _animOptions;

    public Transform ProjectileStartPoint => _projectileStartPoint;

    public Animator Animator => _animator;

    /// <summary>Outside a battle, all parameters are null.</summary>
    [Inject]
    public void Construct(
        IBattleUnitAnimator unitAnimator = null,
        UnitMessenger unitMessenger = null,
        AuraVfxManager auraVfxManager = null
    )
    {
        Dispose(); // This body may have belonged to another unit before.
        _unitAnimator = unitAnimator;
        _unitMessenger = unitMessenger;
        _auraVfxManager = auraVfxManager;
        if (unitAnimator == null)
            return;

        _subscriptions.Add(unitAnimator.StartEffectObservable.Subscribe(_castEffects.Start));
        _subscriptions.Add(unitAnimator.EndEffectObservable.Subscribe(_castEffects.Stop));
        if (_animator)
            unitAnimator.AddAnimator(_animator);
    }

    public void Dispose()
    {
        _subscriptions.Dispose();
        _subscriptions = new(); // for the next unit in this body
        _attack = null;
    }

    /// <summary>Copies the settings from the weapon in a model. So far, no model sets any.</summary>
    public void CopyFromOther(UnitWeapon other)
    {
        _animator = other._animator;
        _projectileStartPoint = other._projectileStartPoint;
        _animOptions = other._animOptions;
        if (_animator)
            _unitAnimator?.AddAnimator(_animator);
    }

    public void StartCast(AttackContainer attackData)
    {
        _attack = attackData;
        _castEffects.Clear();
        foreach (var effect in _attack.AttackData.CastEffects)
            _auraVfxManager.InstantiateFxAsync(CreateAttackInput(effect), _castEffects.Add, isAutoStart: false);
    }

    public void Fire()
    {
        var data = _attack.AttackData;
        foreach (var effect in data.DamageEffects ?? [])
            _auraVfxManager.InstantiateFxAsync(
                CreateAttackInput(effect),
                fx =>
                {
                    if (fx.IsImpactListenerused)
                        _awaitedFxs[fx.GetId()] = [.. data.TargetsAttackInfo];
                }
            );
    }

    /// <summary>
    /// Shows the effects of the single hits. Each effect also reports the hits after its own that have none: if only the
    /// second of three hits has an effect, this effect reports the second and the third.
    /// </summary>
    public void ShotItself()
    {
        if (_attack?.AttackData.TargetsAttackInfo is not { } hits)
            return;

        // Goes backwards, and collects hits until one has an effect.
        List<AttackInfo> collected = [];
        for (int i = hits.Count - 1; i >= 0; i--)
        {
            var hit = hits[i];
            collected.Add(hit);
            bool isEffectShownWithDamage = hit.IsNeedToShowFx;
            if (isEffectShownWithDamage || hit.Effects is not { Length: > 0 })
                continue;

            AttackInfo[] hitsOfEffect = [.. collected];
            collected.Clear();
            _auraVfxManager.InstantiateFxAsync(CreateHitInput(hit), fx => _awaitedFxs[fx.GetId()] = hitsOfEffect);
        }
    }

    public void OnFxImactTriggered(long projectileId, int attackIndex, Transform projectile)
    {
        if (!_awaitedFxs.Remove(projectileId, out var hits))
            return;
        foreach (var hit in hits)
        {
            hit.Target?.TakeDamage(hit);
            _unitMessenger.RaiseEvent(new OwnUnitAttacksSignal(hit));
        }
    }

    public void StopAttackFxes(AttackContainer attack)
    {
        var data = attack.AttackData;
        foreach (var effect in data.CastEffects.Concat(data.DamageEffects ?? []))
            _auraVfxManager.StopAttackFxes(effect.AssetId, data);
    }

    void OnStageChanged(long projectileId, FxStage stage)
    {
        if (stage == FxStage.Finished)
            _awaitedFxs.Remove(projectileId);
    }

    FxInputData CreateAttackInput(ContentReference effect)
    {
        var data = _attack.AttackData;
        var input = CreateInput(effect, data.Attacker, data.EffectPositionStart, data.EffectRadius);
        // The position only counts for a target that no longer exists.
        foreach (var target in data.Targets.DefaultIfEmpty(data.MainTarget))
            input.AddTarget(target?.Uid ?? "", data.EffectPositionEnd);
        return input;
    }

    FxInputData CreateHitInput(AttackInfo hit)
    {
        var input = CreateInput(hit.Effects[0], hit.Attacker, hit.Attacker?.Position ?? default, hit.Radius);
        input.AddTarget(hit.Target.Uid, hit.Target.AttackPoint.Position);
        return input;
    }

    FxInputData CreateInput(ContentReference effect, IAttackTarget caster, Vector3 start, float radius) =>
        new()
        {
            AddressableReference = effect,
            CasterUid = caster?.Uid ?? "",
            StartPosition = start,
            Scale = radius,
            ImpactListener = OnFxImactTriggered,
            StageListeners = [OnStageChanged],
        };
}
