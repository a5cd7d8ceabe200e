namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Battle;
using Korvo.Engine;
using Korvo.Game.Controllers;

public enum FxLifetimeType
{
    Time,
    ControlledByBehaviour,
    LongestParticleSystem,
}

/// <summary>Whether an effect is placed at its point once, or attached to it.</summary>
public enum FxPlacementType
{
    World,
    Local,
}

public enum FxTargetType
{
    Caster,
    Target,
}

public enum FxStartPositionType
{
    FromInputData,
    CustomStartPosition,
}

/// <summary>An effect in a battle: where it appears, how long it lasts, and how it ends.</summary>
public partial class BaseFxBehaviour : Component
{
    [Authored("placed")]
    FxPlacementType _placementType;

    [Authored("on")]
    FxTargetType _targetType;

    [Unused]
    FxStartPositionType _projectileStartPositionType;

    [Unused]
    Vector3 _customStartPosition;

    [Authored("point")]
    string _boneName = BindPointNames.Root;

    [Authored]
    FxLifetimeType _lifetimeType;

    [Authored]
    float _spawnTime;

    [Authored]
    float _lifetime;

    [Authored]
    float _destroyTime;

    /// <summary>Shown while the effect begins.</summary>
    [Unused, Optional]
    protected SceneObject _spawnParticle;

    /// <summary>Shown while the effect ends.</summary>
    [Authored, Optional]
    protected SceneObject _finishParticle;

    [Unused]
    bool _resetFinishParticleRotationToZero;

    [Authored]
    bool _isUsedImpactListener;

    [Authored]
    bool _applyRotationFromTarget;

    [Authored]
    bool _dontStopOnRoundStart;

    [Authored]
    bool _isStartedFromAnimation;

    [Authored]
    bool _correctStartPositionWhenStartFromAnimation;

    /// <summary>Plays the effect's own clips. The triggers only work with a spawn time and a destroy time.</summary>
    [Authored, Optional]
    Animator _animator;
    string _spawnTrigger = "";

    [Authored]
    string _destroyTrigger = "";

    readonly List<IDisposable> _disposable = [];
    AllUnitsWorldPoints _allUnitsWorldPoints;
    Transform _fxRoot;
    IAuraVisualConfigurator _configurator;
    FxSoundsComponent _audioPlayer;

    /// <summary>The active particle systems of the effect, without those that are only played at its end.</summary>
    ParticleSystem[] _allSystems;
    ParticleSystem[] _finishSystems;
    ClipPlayer[] _motions;

    /// <summary>The duration of the longest particle system, in seconds. Inactive systems count, too.</summary>
    float _longestDuration;
    long _fxInstanceId;

    public event Action OnFinished;

    public FxStage Stage { get; private set; } = FxStage.Finished;

    public bool IsUsedImpactListener => _isUsedImpactListener;

    public bool IsStartedFromAnimation => _isStartedFromAnimation;

    public bool DontStopOnRoundStart => _dontStopOnRoundStart;

    public float SpawnTime => _spawnTime;

    protected FxInputData Input { get; private set; }

    protected string FirstTarget => Input.TargetUids.FirstOrDefault() ?? "";

    protected Vector3 FirstDestination => Input.DestinationPositions.FirstOrDefault();

    protected string BoneName => _boneName;

    [Inject]
    public void Construct(AllUnitsWorldPoints allUnitsWorldPoints, [Id("FxRootTransform")] Transform fxRoot)
    {
        _allUnitsWorldPoints = allUnitsWorldPoints;
        _fxRoot = fxRoot;
    }

    protected override void Created()
    {
        _configurator = GetComponent<IAuraVisualConfigurator>();
        _audioPlayer = GetComponent<FxSoundsComponent>();

        var finishParts = _finishParticles
            .Select(part => part.ControlledObject)
            .Append(_finishParticle)
            .Where(part => part);
        _finishSystems = [.. finishParts.SelectMany(part => part.GetComponentsInChildren<ParticleSystem>()).Distinct()];
        _allSystems =
        [
            .. Object.GetComponentsInChildren<ParticleSystem>(includeInactive: false).Except(_finishSystems),
        ];
        _longestDuration = Object
            .GetComponentsInChildren<ParticleSystem>(includeInactive: true)
            .Select(system => system.Duration + system.StartDelay)
            .DefaultIfEmpty()
            .Max();
        _motions = Object.GetComponentsInChildren<ClipPlayer>();

        // Prevents the engine from merging each mesh with the model that it is attached to. That would happen at each
        // use of the effect.
        foreach (var mesh in Object.GetComponentsInChildren<MeshRenderer>())
            mesh.HasAnimatedMorphs = true;
    }

    protected override void Destroyed() => CancelTimers();

    // ---- start and end of one use ----

    public bool IsUsedFor(FxInputData use) => Stage != FxStage.Finished && Input == use;

    public virtual void Init(long instanceId, FxInputData fxInputData)
    {
        _fxInstanceId = instanceId;
        Input = fxInputData;
        ChangeStage(FxStage.Create);
        PrepareFx();
        SetStartPosition();

        if (_lifetimeType == FxLifetimeType.Time)
            RunAfter(_lifetime, TryFinishBehaviour);
        else if (_lifetimeType == FxLifetimeType.LongestParticleSystem)
            RunAfter(_longestDuration, TryFinishBehaviour);

        EmitFromModels();
        _audioPlayer?.PlayStart();
    }

    public virtual void StartFx()
    {
        if (_correctStartPositionWhenStartFromAnimation && _isStartedFromAnimation)
            SetStartPosition(); // The unit may have moved since Init.

        Replay(_allSystems);
        foreach (var motion in _motions)
            motion.Play();
        if (_animator?.Controller is { } controller)
            _animator.Play(controller.States[0].Name); // Starts again from the first state.

        ChangeStage(FxStage.Spawn);
        Spawn();
    }

    /// <summary>
    /// Skips the spawn phase of an effect that starts late, so that the rest of it has the right timing.
    /// </summary>
    public void SkipSpawnPhase()
    {
        foreach (var system in _allSystems)
            system.Simulate(_spawnTime);
        foreach (var motion in _motions)
            motion.SkipAhead(_spawnTime);
    }

    public void StopGently()
    {
        if (Stage == FxStage.Active)
            TryFinishBehaviour();
    }

    public void ForceStop()
    {
        if (Stage == FxStage.Finished)
            return;

        foreach (var system in _allSystems)
            system.Stop(clear: true, withChildren: false);
        foreach (var system in _finishSystems)
            system.Stop(clear: true, withChildren: false);
        CancelTimers();
        OnForceStop();
        EndUse();
    }

    /// <summary>Stops an effect that is attached to the unit, before its model is removed.</summary>
    public virtual void OnUnitDie(string unitUid)
    {
        if (
            Stage != FxStage.Finished
            && _placementType == FxPlacementType.Local
            && unitUid == GetReferenceUnit(_targetType)
        )
            ForceStop();
    }

    protected virtual void PrepareFx()
    {
        _finishParticle?.SetActive(false);
        foreach (var part in _finishParticles)
            part.ControlledObject?.SetActive(false);
        _configurator?.SetRadius(Input.Scale);
    }

    protected virtual void SetStartPosition()
    {
        if (_projectileStartPositionType == FxStartPositionType.CustomStartPosition)
        {
            Transform.Position = _customStartPosition;
            return;
        }

        var point = GetPointOrRoot(GetReferenceUnit(_targetType), _boneName);
        if (point == null)
        {
            // There is no unit at this place, or no longer.
            Transform.Position = _targetType == FxTargetType.Target ? FirstDestination : Input.StartPosition;
        }
        else if (_placementType == FxPlacementType.Local)
        {
            Transform.SetParent(point, keepWorld: false);
            Transform.LocalPosition = Vector3.Zero;
            Transform.LocalRotation = Quaternion.Identity;
            Transform.LocalScale = Vector3.One;
        }
        else
        {
            Transform.Position = point.Position;
            if (_applyRotationFromTarget)
                Transform.Rotation = point.Rotation;
        }
    }

    protected virtual void Spawn()
    {
        if (_spawnTime == 0)
        {
            ChangeStage(FxStage.Active);
            return;
        }

        _animator?.SetTrigger(_spawnTrigger);
        RunAfter(_spawnTime, () => ChangeStage(FxStage.Active));
    }

    protected virtual void ChangeStage(FxStage stage)
    {
        Stage = stage;
        foreach (var listener in Input.StageListeners)
            listener?.Invoke(_fxInstanceId, stage);
    }

    protected void ReportImpact() => Input.ImpactListener?.Invoke(_fxInstanceId, 0, Transform);

    protected virtual void TryFinishBehaviour()
    {
        if (_destroyTime <= 0)
        {
            OnBehaviourFinished();
            return;
        }

        ChangeStage(FxStage.Destroing);
        _finishParticle?.SetActive(true);
        if (_resetFinishParticleRotationToZero)
            _finishParticle?.Transform.Rotation = Quaternion.Identity;
        foreach (var part in _finishParticles)
            PlaceFinishParticle(part);

        // The particles of the end are started, and all others run out.
        Replay(_finishSystems);
        foreach (var system in _allSystems)
            system.Stop(withChildren: false);

        _animator?.SetTrigger(_destroyTrigger);
        RunAfter(_destroyTime, OnBehaviourFinished);
    }

    protected virtual void OnBehaviourFinished()
    {
        CancelTimers();
        EndUse();
    }

    protected virtual void CleanAfterFinish()
    {
        DetachFinishParticles();
        Transform.SetParent(_fxRoot, keepWorld: false);
    }

    protected virtual void OnForceStop() { }

    /// <summary>Calls the action after a delay. The timer is cancelled when the effect ends.</summary>
    protected void RunAfter(float seconds, Action action) => _disposable.Add(Clock.After(seconds, action, this));

    void EndUse()
    {
        ChangeStage(FxStage.Finished);
        OnFinished?.Invoke();
        CleanAfterFinish();
    }

    void CancelTimers()
    {
        foreach (var timer in _disposable)
            timer.Dispose();
        _disposable.Clear();
    }

    /// <summary>
    /// Removes the particles of the last use, which would still be visible at the old position, and starts again.
    /// </summary>
    protected static void Replay(ParticleSystem[] systems)
    {
        foreach (var system in systems)
        {
            system.Stop(clear: true, withChildren: false);
            system.Play(withChildren: false);
        }
    }
}
