namespace Korvo.Battle;

using Korvo.Battle.BattleUnit;
using Korvo.Battle.Messenger;
using Korvo.Battle.WorldSpace;
using Korvo.Core;
using Korvo.Extensions;
using Korvo.Presentation;
using Korvo.Settings.Content;

/// <summary>
/// Starts and stops the effects of auras. Also creates the effects of attacks and spells, because an aura can reuse
/// such an effect instead of starting its own.
/// </summary>
public sealed class AuraVfxManager
{
    const string World = "world";

    /// <summary>
    /// One use of a pooled effect. <see cref="IsRunning"/> is false after it has ended or was reused.
    /// </summary>
    readonly record struct RunningEffect(ParticleSystemPoolMediator Fx, FxInputData Use)
    {
        public bool IsRunning => Fx && Fx.IsServing(Use);
    }

    readonly VfxManager _vfxManager;
    readonly BattleMapSettings _mapSettings;
    readonly SpecialReactiveProperty<ClientConfigs> _clientConfigs;

    /// <summary>
    /// The latest effect of each kind for each unit, by the key from <see cref="GetVFXId"/>. Earlier ones belong to
    /// attacks or to auras that have ended, so they end by themselves.
    /// </summary>
    readonly Dictionary<string, RunningEffect> _createdFxs = [];

    /// <summary>The keys of an aura's effects, by the id from <see cref="GetResultAuraId"/>.</summary>
    readonly Dictionary<string, List<string>> _auraIds = [];

    public AuraVfxManager(
        VfxManager vfxManager,
        BattleMessenger battleMessenger,
        BattleMapSettings mapSettings,
        SpecialReactiveProperty<ClientConfigs> clientConfigs
    )
    {
        _vfxManager = vfxManager;
        _mapSettings = mapSettings;
        _clientConfigs = clientConfigs;
        battleMessenger.Subscribe<UnitAuraStartSignal>(signal => StartUnitAura(signal.Dto));
        battleMessenger.Subscribe<WorldAuraStartSignal>(signal => StartWorldAura(signal.Dto));
        battleMessenger.Subscribe<AuraStopSignal>(signal => StopAura(signal.AuraBattleId, signal.TargetId));
        battleMessenger.Subscribe<NewRoundSignal>(_ =>
        {
            foreach (var fx in GetRunningEffects())
                if (!fx.DontStopOnRoundStart)
                    fx.Stop();
        });
        battleMessenger.Subscribe<BattleUnitDiedSignal>(signal => DetachEffects(signal.BattleUnit));
        // Detaches effects also from units that leave the field alive. If an effect started before the model had
        // loaded, it is attached to the pooled body, and would appear on the next unit that uses this body.
        battleMessenger.Subscribe<BattleUnitRemovedSignal>(signal => DetachEffects(signal.BattleUnit));
    }

    /// <summary>Raised for the first effect of its kind on a unit. So far, nothing needs this.</summary>
    public event Action<ParticleSystemPoolMediator> OnCreate;

    /// <summary>The key of an effect.</summary>
    /// <param name="targetId">The unit that has the aura or makes the attack.</param>
    public static string GetVFXId(string addressGUID, string targetId) => $"{addressGUID}_{targetId}";

    /// <summary>The key of an aura on a unit.</summary>
    /// <param name="auraBattleId">The id of the aura's <see cref="AuraConfig"/>.</param>
    public static string GetResultAuraId(string auraBattleId, string targetId) => $"{auraBattleId}_{targetId}";

    public void StartUnitAura(UnitAuraDto dto)
    {
        if (_clientConfigs.Value.AurasConfig.GetConfig(dto.Id) is not { } config)
            return;

        string auraKey = GetResultAuraId(dto.Id, dto.TargetUid);
        foreach (var effect in config.FXs.Where(effect => effect.IsContentReferenceCorrect()))
        {
            string effectKey = GetVFXId(effect.AssetId, dto.TargetUid);

            // An aura can take over the running effect of an ability that the unit has used on itself. The effect then
            // stops with the aura.
            bool isShownByAbility = config.FXSetFromAbility && _createdFxs.GetValueOrDefault(effectKey).IsRunning;
            if (isShownByAbility)
            {
                GetOrAddEffectKeys(auraKey).Add(effectKey);
                continue;
            }

            StartAuraFx(
                auraKey,
                effectKey,
                new()
                {
                    AddressableReference = effect,
                    CasterUid = dto.CasterUid,
                    TargetUids = [dto.TargetUid],
                    Scale = dto.Radius * _mapSettings.CellSize,
                }
            );
        }
    }

    /// <summary>
    /// Starts the effects of an aura on the ground, which end with the round. So far, there are no such auras.
    /// </summary>
    public void StartWorldAura(WorldAuraDto dto)
    {
        if (_clientConfigs.Value.AurasConfig.GetConfig(dto.AuraBattleId) is not { } config)
            return;
        foreach (var effect in config.FXs.Where(effect => effect.IsContentReferenceCorrect()))
            StartAuraFx(
                dto.AuraBattleId,
                GetVFXId(effect.AssetId, targetId: World),
                new()
                {
                    AddressableReference = effect,
                    StartPosition = dto.Position,
                    DestinationPositions = [dto.Position],
                    Scale = dto.Radius * _mapSettings.CellSize,
                }
            );
    }

    public void StopAura(string auraBattleId, string targetId)
    {
        if (!_auraIds.Remove(GetResultAuraId(auraBattleId, targetId), out var effectKeys))
            return;
        foreach (string key in effectKeys)
            StopGently(key);
    }

    public void InstantiateFxAsync(
        FxInputData input,
        Action<ParticleSystemPoolMediator> createCallback = null,
        bool isAutoStart = true
    ) =>
        _vfxManager.GetVfx(
            input.AddressableReference,
            fx =>
            {
                StoreEffect(GetVFXId(input.AddressableReference.AssetId, input.CasterUid), fx, input);
                fx.InitFx(input);
                createCallback?.Invoke(fx);
                if (isAutoStart)
                    fx.StartFx();
            }
        );

    public void StopAttackFxes(string assetGUID, AttackData attackData) =>
        StopGently(GetVFXId(assetGUID, attackData.Attacker?.Uid));

    void StartAuraFx(string auraKey, string effectKey, FxInputData input)
    {
        var effects = GetOrAddEffectKeys(auraKey);
        // Uses the overload that calls back one frame later, because a unit that enters the field with an aura has no
        // body yet.
        _vfxManager.GetVfx(
            input,
            fx =>
            {
                if (_auraIds.GetValueOrDefault(auraKey) != effects)
                {
                    fx.ReturnToPool(); // The aura has already ended, so nothing would stop the effect.
                    return;
                }
                StoreEffect(effectKey, fx, input);
                effects.Add(effectKey);
                fx.InitFx(input);
                fx.StartFx();
            }
        );
    }

    void DetachEffects(IBattleUnit unit)
    {
        foreach (var fx in GetRunningEffects())
            fx.OnUnitDie(unit.Uid);
    }

    void StoreEffect(string effectKey, ParticleSystemPoolMediator fx, FxInputData use)
    {
        if (!_createdFxs.ContainsKey(effectKey))
            OnCreate?.Invoke(fx);
        _createdFxs[effectKey] = new(fx, use);
    }

    List<string> GetOrAddEffectKeys(string auraKey) => _auraIds.GetOrAdd(auraKey);

    void StopGently(string effectKey)
    {
        if (_createdFxs.GetValueOrDefault(effectKey) is { IsRunning: true } running)
            running.Fx.StopGently();
    }

    ParticleSystemPoolMediator[] GetRunningEffects() =>
        [.. _createdFxs.Values.Where(running => running.IsRunning).Select(running => running.Fx)];
}
