namespace Korvo.Battle;

using System.Numerics;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.Messenger;
using Korvo.Battle.WorldSpace;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Presentation;
using Korvo.Settings.Content;

/// <summary>
/// Shows the effects of spells and instant attacks. The effect of the player's own spell is created as soon as the
/// server has accepted it, a second before the display reaches its hits, and timed so that it lands with them. Several
/// places report the same hit to its target, which shows the damage only once. See "From a cast to its damage" in
/// docs/fighters.md.
/// </summary>
public sealed partial class SpellsModel : IDisposable
{
    /// <summary>An effect of the player's own spell.</summary>
    /// <param name="vfx">The id of the effect.</param>
    sealed class VFXData(long vfx, string castId)
    {
        public readonly long VFX = vfx;
        public readonly string CastId = castId;
        public bool HasLanded;
        public bool AreHitsShown;
    }

    readonly BattleMessenger _battleMessenger;
    readonly AuraVfxManager _auraVfx;
    readonly IGridManager _grid;
    readonly SpecialReactiveProperty<ClientConfigs> _clientConfigs;
    readonly BattleEventsController _playback;

    /// <summary>
    /// The effects of the player's spells, until they have landed and their hits have been shown. Otherwise,
    /// <see cref="OnAttack"/> would start them again.
    /// </summary>
    readonly List<VFXData> _awaitedFxs = [];

    /// <summary>The hits to show when an effect on a single target lands, by the id of the effect.</summary>
    readonly Dictionary<long, AttackInfo> _awaitedHits = [];

    public SpellsModel(
        BattleMessenger battleMessenger,
        AuraVfxManager auraVfx,
        IGridManager grid,
        SpecialReactiveProperty<ClientConfigs> clientConfigs,
        BattleEventsController playback
    )
    {
        _battleMessenger = battleMessenger;
        _auraVfx = auraVfx;
        _grid = grid;
        _clientConfigs = clientConfigs;
        _playback = playback;
        battleMessenger.Subscribe<AddCastSignal>(OnAttack);
        battleMessenger.Subscribe<SpellCastedSignal>(OnSpellCast);
    }

    public void Dispose()
    {
        _battleMessenger.Unsubscribe<AddCastSignal>(OnAttack);
        _battleMessenger.Unsubscribe<SpellCastedSignal>(OnSpellCast);
    }

    void OnSpellCast(SpellCastedSignal signal)
    {
        if (_clientConfigs.Value.AbilitiesConfig.GetConfig(signal.SpellId)?.DamageFXs is not { } effects)
            return;

        var place = _grid.GetCellWorldPosition(signal.Position);
        foreach (var effect in effects.Where(effect => effect.IsContentReferenceCorrect()))
            _auraVfx.InstantiateFxAsync(
                CreateMainInput(effect, place, place, signal.SpellRadius),
                fx =>
                {
                    if (!fx.IsImpactListenerused)
                    {
                        fx.Stop(); // An effect that does not land cannot be timed. OnAttack shows another one.
                        return;
                    }

                    float secondsUntilHit = _playback.StepSeconds * _playback.EventInQueue;
                    Clock.After(secondsUntilHit - fx.SpawnTime, fx.StartFx, fx);
                    // An earlier use of this pooled effect may still be in the list, if its hits were never reported.
                    _awaitedFxs.RemoveAll(other => other.VFX == fx.GetId());
                    _awaitedFxs.Add(new(fx.GetId(), signal.CastId));
                },
                isAutoStart: false
            );
    }

    void OnAttack(AddCastSignal signal)
    {
        var attack = signal.AttackContainer;
        if (!attack.IsSpell && !attack.IsInstant)
            return;

        // The effects of the player's own spell have already started.
        var own = _awaitedFxs.FindAll(fx => fx.CastId == attack.Id);
        if (own.Count == 0)
        {
            ProcessChildEffects(attack.AttackData);
            return;
        }

        foreach (var effect in own)
        {
            effect.AreHitsShown = true;
            RemoveIfComplete(effect);
        }
        foreach (var hit in CopyHits(attack.AttackData))
            hit.Target.TakeDamage(hit);
    }

    /// <summary>Copies the hits of a spell for display, without their attacker.</summary>
    static List<AttackInfo> CopyHits(AttackData data) =>
        data.TargetsAttackInfo.ConvertAll(hit =>
            hit with
            {
                AttackType = AttackType.Effect,
                DamageType = DmgType.Magic,
                Damage = hit.Damage, // If the damage is split, the copy only has the part that is shown now.
                TargetPosition = hit.Target.Position,
                Attacker = null,
                EffectPosition = null,
                Radius = 0,
                IsShowBlood = false,
                IsNeedToShowFx = false,
            }
        );

    /// <summary>Shows the main effects, which are those of the whole attack, and the effects of single hits.</summary>
    void ProcessChildEffects(AttackData data)
    {
        var mainEffects = (data.DamageEffects ?? []).Where(effect => effect.IsContentReferenceCorrect()).ToArray();
        foreach (var effect in mainEffects)
            _auraVfx.InstantiateFxAsync(
                CreateMainInput(effect, data.EffectPositionStart, data.EffectPositionEnd, data.EffectRadius),
                fx =>
                {
                    fx.StartFx();
                    fx.SkipSpawn(); // The hits are shown now.
                },
                isAutoStart: false
            );

        foreach (var hit in data.TargetsAttackInfo)
        {
            if (hit.IsNeedToShowFx)
                continue; // Its effect is shown together with the damage.

            foreach (var effect in hit.Effects ?? [])
                if (effect.IsContentReferenceCorrect())
                    ShowChildEffect(effect, hit);
                else if (mainEffects.Length == 0)
                    hit.Target.TakeDamage(hit);
        }
    }

    void ShowChildEffect(ContentReference effect, AttackInfo hit)
    {
        var input = new FxInputData
        {
            AddressableReference = effect,
            StartPosition = hit.TargetPosition,
            Scale = hit.Radius,
            ImpactListener = ChildEffectImpactListener,
        };
        input.AddTarget(hit.Target.Uid, hit.Target.Position);
        _auraVfx.InstantiateFxAsync(
            input,
            fx =>
            {
                if (fx.IsImpactListenerused)
                    _awaitedHits[fx.GetId()] = hit;
                else
                    hit.Target.TakeDamage(hit);
            }
        );
    }

    FxInputData CreateMainInput(ContentReference effect, Vector3 from, Vector3 to, float radius) =>
        new()
        {
            AddressableReference = effect,
            StartPosition = from,
            DestinationPositions = [to],
            Scale = radius,
            ImpactListener = MainEffectImpactListener,
        };

    void MainEffectImpactListener(long instanceId, int attackIndex, Transform projectile)
    {
        if (_awaitedFxs.Find(fx => fx.VFX == instanceId) is not { } landed)
            return;
        landed.HasLanded = true;
        RemoveIfComplete(landed);
    }

    void ChildEffectImpactListener(long instanceId, int attackIndex, Transform projectile)
    {
        if (_awaitedHits.Remove(instanceId, out var hit))
            hit.Target.TakeDamage(hit);
    }

    void RemoveIfComplete(VFXData spell)
    {
        if (spell is { HasLanded: true, AreHitsShown: true })
            _awaitedFxs.Remove(spell);
    }
}
