namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>
/// A lightning bolt that jumps from target to target within one frame, and stays visible until the effect ends.
/// </summary>
public sealed class ChainLighningFxBehaviour : BaseFxBehaviour
{
    string _hitBindPoint = BindPointNames.Attack;

    /// <summary>The part of the lightning that leads to each target.</summary>
    [Authored]
    List<Transform> _projectiles = [];

    /// <summary>The effect of the hit on each target.</summary>
    [Authored]
    List<Transform> _impacts = [];

    /// <summary>The bind points of the targets that still exist, without gaps for the others.</summary>
    readonly List<Transform> _targetTransform = [];

    public override void Init(long instanceId, FxInputData fxInputData)
    {
        foreach (var part in _projectiles)
            part.Object.SetActive(false);
        foreach (var part in _impacts)
            part.Object.SetActive(false);

        base.Init(instanceId, fxInputData);

        _targetTransform.Clear();
        for (int i = 0; i < Input.TargetUids.Count; i++)
        {
            if (i < _projectiles.Count)
                _projectiles[i].Object.SetActive(true);

            // If a target no longer exists, the next ones move up, and the last projectile stays where it is.
            if (IsUnitAvailable(Input.TargetUids[i]))
                _targetTransform.Add(FindPoint(Input.TargetUids[i], _hitBindPoint));
        }
    }

    protected override void SetStartPosition()
    {
        base.SetStartPosition();
        if (_projectiles.Count > 0)
            _projectiles[0].LocalPosition = Vector3.Zero;
        for (int i = 1; i < Math.Min(Input.TargetUids.Count, _projectiles.Count); i++)
        {
            if (FindPoint(Input.TargetUids[i - 1], _hitBindPoint) is { } previousTarget)
                _projectiles[i].Position = previousTarget.Position;
        }
    }

    /// <summary>Hits all targets in the first frame of the stage, which then ends.</summary>
    protected override void Frame()
    {
        if (Stage != FxStage.Active)
            return;

        for (int i = 0; i < _targetTransform.Count; i++)
        {
            if (!_targetTransform[i])
                continue;

            if (i < _projectiles.Count)
                _projectiles[i].Position = _targetTransform[i].Position;
            if (i < _impacts.Count)
            {
                _impacts[i].Position = _targetTransform[i].Position;
                _impacts[i].Object.SetActive(true);
                Replay(_impacts[i].Object.GetComponentsInChildren<ParticleSystem>());
            }
        }
        TryFinishBehaviour();
    }
}
