namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Battle;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Settings.Content;

public enum FxLifetimeType { Time, ControlledByBehaviour, LongestParticleSystem }

/// <summary>Put at its point once, or hung on it.</summary>
public enum FxPlacementType { World, Local }

public enum FxTargetType { Caster, Target }

public enum FxStartPositionType { FromInputData, CustomStartPosition }

/// <summary>An effect of a battle: where it appears, how long it lives, and how it ends.</summary>
public class BaseFxBehaviour : Component
{
    [Authored("placed")] FxPlacementType _placementType;
    [Authored("on")] FxTargetType _targetType;
    FxStartPositionType _projectileStartPositionType;
    Vector3 _customStartPosition;
    [Authored("point")] string _boneName = BindPointNames.Root;
    FxLifetimeType _lifetimeType;
    float _spawnTime, _lifetime, _destroyTime;

    /// <summary>What is shown while it ends.</summary>
    [Optional] protected SceneObject _finishParticle;

    bool _resetFinishParticleRotationToZero, _isUsedImpactListener, _applyRotationFromTarget, _dontStopOnRoundStart;
    bool _isStartedFromAnimation, _correctStartPositionWhenStartFromAnimation;

    /// <summary>Its triggers need a spawn time and a destroy time to be seen.</summary>
    [Optional] Animator _animator;
    string _spawnTrigger = "", _destroyTrigger = "";

    readonly List<IDisposable> _timers = [];
    AllUnitsWorldPoints _allUnitsWorldPoints;
    Transform _fxRoot;
    ParticleSystem[] _allSystems, _finishSystems;
    long _fxInstanceId;

    public event Action OnFinished;

    public FxStage Stage { get; private set; } = FxStage.Finished;

    public bool IsUsedImpactListener => _isUsedImpactListener;

    public bool IsStartedFromAnimation => _isStartedFromAnimation;

    public bool DontStopOnRoundStart => _dontStopOnRoundStart;

    public float SpawnTime => _spawnTime;

    protected FxInputData Input { get; private set; }

    protected string FirstTarget => Input.TargetUids.FirstOrDefault();

    protected Vector3 FirstDestination => Input.DestinationPositions.FirstOrDefault();

    string ReferenceUnit => _targetType == FxTargetType.Caster ? Input.CasterUid : FirstTarget;

    [Inject]
    public void Construct(AllUnitsWorldPoints allUnitsWorldPoints, [Id("FxRootTransform")] Transform fxRoot) =>
        (_allUnitsWorldPoints, _fxRoot) = (allUnitsWorldPoints, fxRoot);

    protected override void Created()
    {
        _finishSystems = _finishParticle?.GetDown<ParticleSystem>() ?? [];
        _allSystems = [.. Object.GetDown<ParticleSystem>().Except(_finishSystems)];
    }

    public virtual void Init(long instanceId, FxInputData fxInputData)
    {
        (_fxInstanceId, Input) = (instanceId, fxInputData);
        ChangeStage(FxStage.Create);
        _finishParticle?.SetActive(false);
        SetStartPosition();
        if (_lifetimeType == FxLifetimeType.Time) After(_lifetime, TryFinishBehaviour);
        else if (_lifetimeType == FxLifetimeType.LongestParticleSystem)
            After(_allSystems.Concat(_finishSystems).Select(x => x.Duration + x.StartDelay).DefaultIfEmpty().Max(), TryFinishBehaviour);
        Get<FxSoundsComponent>()?.PlayStart();
    }

    public virtual void StartFx()
    {
        if (_correctStartPositionWhenStartFromAnimation && _isStartedFromAnimation) SetStartPosition();
        Replay(_allSystems);
        ChangeStage(FxStage.Spawn);
        if (_spawnTime == 0) ChangeStage(FxStage.Active);
        else
        {
            _animator?.SetTrigger(_spawnTrigger);
            After(_spawnTime, () => ChangeStage(FxStage.Active));
        }
    }

    public void StopGently()
    {
        if (Stage == FxStage.Active) TryFinishBehaviour();
    }

    public void ForceStop()
    {
        if (Stage == FxStage.Finished) return;
        OnForceStop();
        OnBehaviourFinished();
    }

    /// <summary>What hangs on somebody leaves him before his body goes.</summary>
    public virtual void OnUnitDie(string unitUid)
    {
        if (Stage != FxStage.Finished && _placementType == FxPlacementType.Local && unitUid == ReferenceUnit) ForceStop();
    }

    protected virtual void OnForceStop() { }

    protected virtual void SetStartPosition()
    {
        if (_projectileStartPositionType == FxStartPositionType.CustomStartPosition) Transform.Position = _customStartPosition;
        else if (PointOf(ReferenceUnit, _boneName) is not { } point)
            Transform.Position = _targetType == FxTargetType.Target ? FirstDestination : Input.StartPosition;
        else if (_placementType == FxPlacementType.Local)
        {
            Transform.SetParent(point, keepWorld: false);
            (Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        }
        else
        {
            Transform.Position = point.Position;
            if (_applyRotationFromTarget) Transform.Rotation = point.Rotation;
        }
    }

    protected virtual void ChangeStage(FxStage stage)
    {
        Stage = stage;
        foreach (var listener in Input.StageListeners) listener?.Invoke(_fxInstanceId, stage);
    }

    protected void ReportImpact() => Input.ImpactListener?.Invoke(_fxInstanceId, 0, Transform);

    protected void TryFinishBehaviour()
    {
        if (_destroyTime <= 0)
        {
            OnBehaviourFinished();
            return;
        }
        ChangeStage(FxStage.Destroing);
        _finishParticle?.SetActive(true);
        if (_resetFinishParticleRotationToZero) _finishParticle?.Transform.Rotation = Quaternion.Identity;
        Replay(_finishSystems);
        foreach (var system in _allSystems) system.Stop(withChildren: false);
        _animator?.SetTrigger(_destroyTrigger);
        After(_destroyTime, OnBehaviourFinished);
    }

    /// <summary>His root if he has no such point; null if he is not there.</summary>
    protected Transform PointOf(string unitId, string pointName) =>
        _allUnitsWorldPoints.GetUnitPoints(unitId) is { IsAvailable: true } points ? points.GetPoint(pointName) ?? points.UnitRoot : null;

    void OnBehaviourFinished()
    {
        foreach (var timer in _timers) timer.Dispose();
        _timers.Clear();
        ChangeStage(FxStage.Finished);
        OnFinished?.Invoke();
        Transform.SetParent(_fxRoot, keepWorld: false);
    }

    void After(float seconds, Action action) => _timers.Add(Clock.After(seconds, action, this));

    /// <summary>What is left from the last use would appear where that ended.</summary>
    static void Replay(ParticleSystem[] systems)
    {
        foreach (var system in systems)
        {
            system.Stop(clear: true, withChildren: false);
            system.Play(withChildren: false);
        }
    }
}
