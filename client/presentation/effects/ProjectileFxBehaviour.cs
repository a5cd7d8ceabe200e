namespace Korvo.Presentation;

using System.Numerics;

/// <summary>Flies at its target by itself, and hits it even if it runs.</summary>
[Unused]
public sealed class ProjectileFxBehaviour : FlyingFxBehaviour
{
    const float ApproximationSqrValue = 0.0001f;

    /// <summary>About 20 is common, 60 is fast.</summary>
    float _flightSpeed = 20;

    /// <summary>0: exactly into the point.</summary>
    float _hitRadius = 0.1f;

    protected override void Frame()
    {
        for (int i = 0; i < _calculationAccuracy && Stage == FxStage.Active; i++)
        {
            FlyTo(TargetPosition, _flightSpeed);
            _projectile.LookAt(TargetPosition);
            float distance = Vector3.DistanceSquared(TargetPosition, _projectile.Position);
            if (distance <= _hitRadius * _hitRadius + ApproximationSqrValue)
                Hit();
        }
    }
}
