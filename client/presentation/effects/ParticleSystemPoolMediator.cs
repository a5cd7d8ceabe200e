namespace Korvo.Presentation;

using Korvo.Engine;
using Korvo.UI;

/// <summary>The handle of a pooled effect. The object stays inactive until the effect is started.</summary>
public sealed class ParticleSystemPoolMediator : PoolMediator
{
    [Optional]
    BaseFxBehaviour _fxBehaviour;

    public bool IsImpactListenerused => _fxBehaviour?.IsUsedImpactListener ?? false;

    public bool IsStartedFromAnimation => _fxBehaviour?.IsStartedFromAnimation ?? false;

    public bool DontStopOnRoundStart => _fxBehaviour?.DontStopOnRoundStart ?? false;

    public float SpawnTime => _fxBehaviour?.SpawnTime ?? 0;

    protected override void Created()
    {
        _fxBehaviour ??= GetComponent<BaseFxBehaviour>();
        _fxBehaviour?.OnFinished += ReturnToPool;
    }

    public override void OnSpawned() => Object.SetActive(false);

    public override void OnDespawned() => Object.OrNull()?.SetActive(false);

    /// <summary>Whether the effect still runs for this use. False if it was returned or reused since.</summary>
    public bool IsServing(FxInputData use) => _fxBehaviour?.IsUsedFor(use) ?? false;

    public void InitFx(FxInputData fxInputData) => _fxBehaviour?.Init(GetId(), fxInputData);

    public void StartFx()
    {
        // An effect that has ended before its start is in the pool again.
        if (_fxBehaviour == null || _fxBehaviour.Stage == FxStage.Finished)
            return;

        _fxBehaviour.Object.SetActive(true);
        _fxBehaviour.StartFx();
    }

    public void SkipSpawn() => _fxBehaviour?.SkipSpawnPhase();

    public void OnUnitDie(string unitUid) => _fxBehaviour?.OnUnitDie(unitUid);

    public void Stop() => _fxBehaviour?.ForceStop();

    public void StopGently() => _fxBehaviour?.StopGently();
}
