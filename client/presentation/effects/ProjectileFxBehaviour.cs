namespace Korvo.Presentation;

using System.Numerics;

/// <summary>A projectile that follows its target without the server, and always hits it.</summary>
[Unused]
public sealed class ProjectileFxBehaviour : FlyingFxBehaviour
{
    const float ApproximationSqrValue = 0.0001f;

    /// <summary>In metres per second. About 20 is normal, 60 is fast.</summary>
    float _flightSpeed = 20;

    /// <summary>In metres. With 0, the projectile must reach the exact point.</summary>
    float _hitRadius = 0.1f;

    protected override void Frame()
    {
        for (int i = 0; i < _calculationAccuracy && Stage == FxStage.Active; i++)
        {
            MoveTowards(TargetPosition, _flightSpeed);
            _projectile.LookAt(TargetPosition);
            float distance = Vector3.DistanceSquared(TargetPosition, _projectile.Position);
            if (distance <= _hitRadius * _hitRadius + ApproximationSqrValue)
                Hit();
        }
    }
}
