namespace Korvo.Battle;

using Korvo.Battle.Messenger;
using Korvo.Engine;
using Korvo.Presentation;

/// <summary>Starts the effects of a battle, and remembers the last of each kind for each caster, so that they can be stopped.</summary>
public sealed class AuraVfxManager
{
    readonly VfxManager _vfxManager;
    readonly Dictionary<(string Asset, string UnitId), ParticleSystemPoolMediator> _createdFxs = [];

    public AuraVfxManager(VfxManager vfxManager, BattleMessenger battleMessenger)
    {
        _vfxManager = vfxManager;
        battleMessenger.Subscribe<NewRoundSignal>(_ =>
        {
            foreach (var fx in _createdFxs.Values.Where(fx => fx && !fx.DontStopOnRoundStart).ToArray()) fx.Stop();
        });
        battleMessenger.Subscribe<BattleUnitDiedSignal>(signal =>
        {
            foreach (var fx in _createdFxs.Values.Where(fx => fx).ToArray()) fx.OnUnitDie(signal.BattleUnit.Uid);
        });
    }

    public void InstantiateFxAsync(FxInputData input, Action<ParticleSystemPoolMediator> createCallback = null, bool isAutoStart = true) =>
        _vfxManager.GetVfx(input.AddressableReference, fx =>
        {
            _createdFxs[(input.AddressableReference.AssetId, input.CasterUid ?? "")] = fx;
            fx.InitFx(input);
            createCallback?.Invoke(fx);
            if (isAutoStart) fx.StartFx();
        });

    public void StopAttackFxes(string assetId, AttackData attackData) =>
        _createdFxs.GetValueOrDefault((assetId, attackData.Attacker?.Uid ?? "")).OrNull()?.StopGently();
}
