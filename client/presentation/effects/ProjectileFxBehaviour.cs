namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Engine;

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
        // A fast projectile moves in several steps per frame, so that it stops at the hit radius.
        float stepLength = _flightSpeed * Clock.Delta / _calculationAccuracy;
        for (int i = 0; i < _calculationAccuracy && Stage == FxStage.Active; i++)
        {
            MoveTowards(TargetPosition, stepLength);
            _projectile.LookAt(TargetPosition);

            // Without the tolerance, rounding errors could prevent the hit if the radius is 0.
            float squaredDistance = Vector3.DistanceSquared(TargetPosition, _projectile.Position);
            if (squaredDistance <= _hitRadius * _hitRadius + ApproximationSqrValue)
                Hit();
        }
    }
}
