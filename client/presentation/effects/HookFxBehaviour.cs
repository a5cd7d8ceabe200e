namespace Korvo.Presentation;

using Korvo.Battle;
using Korvo.Engine;

/// <summary>A hook on a rope. It flies to a unit, and pulls it to the caster's hand.</summary>
public sealed class HookFxBehaviour : ServerProjectileFxBehaviour
{
    /// <summary>The model of the rope. It is one metre long, along the Z axis.</summary>
    [Authored]
    Transform _ropeTransform;

    /// <summary>Up to this distance, in metres, the rope is not stretched.</summary>
    [Authored]
    float _minHookMagnitude = 1.5f;

    /// <summary>By how much the rope is stretched for each further metre.</summary>
    [Authored]
    float _scaleMod = 0.2f;

    [Authored]
    float _finishAnimateTime = 0.15f;
    float _hookHeight = 1.24f;
    float _minRopeSize = 1.087f;
    Transform _casterHandTransform;
    UnitsInBattle _unitsInBattle;

    [Inject]
    public void HookInject(UnitsInBattle unitsInBattle) => _unitsInBattle = unitsInBattle;

    public override void StartFx()
    {
        base.StartFx();
        _ropeTransform.Object.SetActive(true);
        _casterHandTransform = FindPoint(Input.CasterUid, BoneName);
        Transform.LookAt(TargetPosition);
        Stretch(length: 0);

        // Places the hook and the rope at once, instead of in the next frame.
        Frame();
        LateFrame();
    }

    protected override void Frame()
    {
        base.Frame();

        // The base class moves the hook until it has reached its target. Then the hook follows the target for a moment.
        if (Stage == FxStage.Finished)
        {
            int stepsPerFrame = _calculationAccuracy;
            for (int i = 0; i < stepsPerFrame; i++)
                FlyStep();
        }

        // Keeps a minimum distance from the caster, and a constant height.
        if (_projectile.LocalPosition.Z <= _minRopeSize)
            _projectile.LocalPosition = _projectile.LocalPosition with { Z = _minRopeSize };
        _projectile.Position = _projectile.Position with { Y = _hookHeight };
    }

    protected override void LateFrame()
    {
        if (Stage is not (FxStage.Active or FxStage.Finished) || !_casterHandTransform)
            return;

        _ropeTransform.Position = _casterHandTransform.Position;
        _ropeTransform.LookAt(_projectile.Position);
        float distance = (_projectile.Position - _ropeTransform.Position).Length();
        Stretch(distance > _minHookMagnitude ? (distance - _minHookMagnitude) * _scaleMod : 0);
    }

    /// <summary>Ends the caster's pulling animation, and a little later the effect.</summary>
    /// <param name="ignoreFinishedStage">Has no effect here, because a hook cannot finish twice.</param>
    public override void Finish(bool ignoreFinishedStage)
    {
        if (Stage is FxStage.Finished or FxStage.Destroing)
            return;

        ChangeStage(FxStage.Finished);
        _unitsInBattle.GetUnitById(Input.CasterUid)?.PullEnd();
        RunAfter(
            _finishAnimateTime,
            () =>
            {
                base.Finish(ignoreFinishedStage: true);
                _ropeTransform.Object.SetActive(false);
            }
        );
    }

    void Stretch(float length) => _ropeTransform.LocalScale = _ropeTransform.LocalScale with { Z = length };
}
