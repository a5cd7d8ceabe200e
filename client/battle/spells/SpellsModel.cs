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

/// <summary>A spell and its cooldown in a battle.</summary>
public sealed class Spell
{
    public string Id;
    public string Icon;
    public float Cooldown;

    [Unused]
    public float MaxCooldown;
    public float Radius;

    [Unused]
    public SpecialReactiveProperty<float> CooldownPercent { get; } = new();
}

public interface ISpellsModel
{
    [Unused]
    void UpdateCooldown(string spellId, float cooldown);
}

/// <summary>
/// Shows the effects of spells and instant attacks. The effect of the player's own spell is created as soon as the
/// server has accepted it, and timed so that it lands when its cast is shown.
/// </summary>
public sealed class SpellsModel : ISpellsModel, IDisposable
{
    /// <summary>An effect that has not landed yet, or whose cast has not been shown yet.</summary>
    /// <param name="vfx">The id of the effect.</param>
    /// <param name="castId">Empty for an effect on a single target.</param>
    sealed class VFXData(long vfx, string castId)
    {
        public readonly long VFX = vfx;
        public readonly string CastId = castId;

        /// <summary>
        /// Whether the effect has landed. If this happens before its cast is shown, the entry remains until then, so
        /// that the cast does not start the effect again.
        /// </summary>
        public bool HasLanded;
    }

    readonly BattleMessenger _battleMessenger;
    readonly AuraVfxManager _auraVfx;
    readonly IGridManager _grid;
    readonly SpecialReactiveProperty<ClientConfigs> _clientConfigs;
    readonly BattleEventsController _playback;
    readonly List<Spell> _spells = [];

    /// <summary>The hits to show when an effect lands; null for a spell whose cast has not been shown yet.</summary>
    readonly Dictionary<VFXData, List<AttackInfo>> _awaitedFxs = [];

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

    public IReadOnlyList<Spell> Spells => _spells;

    public void Dispose()
    {
        _battleMessenger.Unsubscribe<AddCastSignal>(OnAttack);
        _battleMessenger.Unsubscribe<SpellCastedSignal>(OnSpellCast);
    }

    [Unused]
    public void UpdateCooldown(string spellId, float cooldown)
    {
        if (_spells.Find(spell => spell.Id == spellId) is not { } spell)
            return;
        spell.Cooldown = cooldown;
        spell.CooldownPercent.Value = cooldown / Math.Max(spell.MaxCooldown, 1);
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
                        return;

                    float secondsUntilCast = _playback.StepSeconds * _playback.EventInQueue;
                    Clock.After(secondsUntilCast - fx.SpawnTime, fx.StartFx, fx);
                    Await(fx, signal.CastId, hits: null);
                },
                isAutoStart: false
            );
    }

    void OnAttack(AddCastSignal signal)
    {
        var attack = signal.AttackContainer;
        if (!attack.IsSpell && !attack.IsInstant)
            return;

        // The effect of the player's own spell has already started.
        var own = _awaitedFxs.Keys.FirstOrDefault(fx => fx.CastId == attack.Id);
        if (own == null)
        {
            ProcessChildEffects(attack.AttackData);
            return;
        }

        if (own.HasLanded)
            _awaitedFxs.Remove(own);
        else
            _awaitedFxs[own] = CopyHits(attack.AttackData);
        foreach (var hit in CopyHits(attack.AttackData))
            hit.Target?.TakeDamage(hit);
    }

    /// <summary>Copies the hits of a spell for display, without their attacker.</summary>
    static List<AttackInfo> CopyHits(AttackData data) =>
        data.TargetsAttackInfo.ConvertAll(hit =>
            hit with
            {
                AttackType = AttackType.Effect,
                DamageType = DmgType.Magic,
                Damage = hit.Damage,
                TargetPosition = hit.Target?.Position ?? default,
                Attacker = null,
                EffectPosition = null,
                Radius = 0,
                IsShowBlood = false,
                IsNeedToShowFx = false,
            }
        );

    void ProcessChildEffects(AttackData data)
    {
        var main = (data.DamageEffects ?? []).Where(effect => effect.IsContentReferenceCorrect()).ToArray();
        foreach (var effect in main)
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
                    ShowHit(effect, hit);
                else if (main.Length == 0)
                    hit.Target.TakeDamage(hit);
        }
    }

    void ShowHit(ContentReference effect, AttackInfo hit)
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
                    Await(fx, "", [hit]);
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
        if (FindEffect(instanceId) is not { } landed)
            return;
        landed.HasLanded = true;
        if (_awaitedFxs[landed] != null)
            _awaitedFxs.Remove(landed);
    }

    void ChildEffectImpactListener(long instanceId, int attackIndex, Transform projectile)
    {
        if (FindEffect(instanceId) is not { } landed)
            return;
        foreach (var hit in _awaitedFxs[landed])
            hit.Target.TakeDamage(hit);
        _awaitedFxs.Remove(landed);
    }

    /// <summary>
    /// Stores an effect until it lands. Removes an older entry for the same pooled effect, whose cast was never shown.
    /// </summary>
    void Await(ParticleSystemPoolMediator fx, string castId, List<AttackInfo> hits)
    {
        if (FindEffect(fx.GetId()) is { } forgotten)
            _awaitedFxs.Remove(forgotten);
        _awaitedFxs[new(fx.GetId(), castId)] = hits;
    }

    VFXData FindEffect(long instanceId) => _awaitedFxs.Keys.FirstOrDefault(fx => fx.VFX == instanceId);
}
