namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Lets chains of bones swing, such as cloaks, braids, plumes and tails. The end of each bone is a mass that a spring
/// pulls to its position in the pose: where the animation of the body holds it. The mass keeps its distance from the
/// joint, and stays outside the colliders.
/// </summary>
public sealed class SoftBone : Component
{
    const float MaxStepSeconds = 1 / 60f;
    const int MaxSteps = 4;

    /// <summary>
    /// In metres. An object that moves further within a frame was teleported, so its bones start from the pose.
    /// </summary>
    const float TeleportDistance = 1.5f;

    struct Joint
    {
        public Transform Bone;
        public Quaternion RestRotation;

        /// <summary>The end of the bone, in the bone's own space.</summary>
        public Vector3 LocalEnd;

        /// <summary>The end of the bone, in world space.</summary>
        public Vector3 WorldEnd;

        public Vector3 Velocity;
    }

    Joint[] _joints;
    Vector3 _lastPosition;

    /// <summary>If true, the next frame begins with all bones at rest in the animated pose.</summary>
    bool _startsFromPose = true;

    /// <summary>
    /// The first bone of each chain. The chain continues with the first child of each bone. The last transform only
    /// marks the end of the bone before it. Call <see cref="Rebuild"/> after a change.
    /// </summary>
    public List<Transform> Roots { get; set; } = [];

    /// <summary>The only shapes that push the bones away.</summary>
    public List<Collider> ExtraColliders { get; } = [];

    /// <summary>The strength of the spring: its acceleration for each metre between the bone and the pose.</summary>
    public float Stiffness { get; set; } = 90;

    /// <summary>The air resistance. It makes a cloak trail behind a walking unit.</summary>
    public float Drag { get; set; } = 7;
    public float Gravity { get; set; } = 5;

    /// <summary>
    /// The largest angle between a bone and its pose, in degrees, so that a cloak does not swing around the body. A
    /// collider can push the bone further.
    /// </summary>
    public float MaxBend { get; set; } = 35;

    /// <summary>The distance that the bones keep from colliders.</summary>
    public float Radius { get; set; } = 0.04f;

    /// <summary>Collects the bones of the chains again, and starts with all bones at rest.</summary>
    public void Rebuild()
    {
        ResetPose();
        var joints = new List<Joint>();
        foreach (var root in Roots)
        {
            // The chain continues with the first child of each bone.
            for (var bone = root; bone && bone.ChildCount > 0; bone = bone.Children[0])
            {
                joints.Add(
                    new()
                    {
                        Bone = bone,
                        RestRotation = bone.LocalRotation,
                        LocalEnd = bone.Children[0].LocalPosition,
                    }
                );
            }
        }
        _joints = [.. joints];
    }

    protected override void OnDisabled() => ResetPose();

    void ResetPose()
    {
        _startsFromPose = true;
        foreach (var joint in _joints ?? [])
        {
            bool isAlive = joint.Bone;
            if (isAlive)
                joint.Bone.LocalRotation = joint.RestRotation;
        }
    }

    protected override void LateFrame()
    {
        if (_joints == null)
            Rebuild();

        float scale = Transform.LossyScale.Y;
        if (Vector3.Distance(Transform.Position, _lastPosition) > TeleportDistance * scale)
            _startsFromPose = true;
        _lastPosition = Transform.Position;

        float seconds = Math.Min(Clock.Delta, MaxStepSeconds * MaxSteps);
        int steps = (int)MathF.Ceiling(seconds / MaxStepSeconds);
        float stepSeconds = seconds / Math.Max(steps, 1);
        foreach (ref var joint in _joints.AsSpan()) // From the root to the tip, because each bone moves the next one.
        {
            bool isAlive = joint.Bone;
            if (isAlive)
                SimulateJoint(ref joint, steps, stepSeconds, scale);
        }
        _startsFromPose = false;
    }

    void SimulateJoint(ref Joint joint, int steps, float stepSeconds, float scale)
    {
        var bone = joint.Bone;
        bone.LocalRotation = joint.RestRotation; // An animation of this bone itself has no effect.
        Vector3 pivot = bone.Position;
        Vector3 posedEnd = bone.ToWorld(joint.LocalEnd);
        float length = Vector3.Distance(pivot, posedEnd);
        if (length < 1e-4f)
            return;

        Vector3 posedDirection = (posedEnd - pivot) / length;
        if (_startsFromPose)
        {
            joint.WorldEnd = posedEnd;
            joint.Velocity = Vector3.Zero;
        }

        for (int i = 0; i < steps; i++)
        {
            var endBefore = joint.WorldEnd;
            var spring = (posedEnd - endBefore) * Stiffness;
            var acceleration = spring - joint.Velocity * Drag - Vector3.UnitY * Gravity * scale;
            joint.Velocity += acceleration * stepSeconds;

            var direction = NormalizeOr(endBefore + joint.Velocity * stepSeconds - pivot, posedDirection);
            var freeEnd = pivot + LimitBend(direction, posedDirection) * length;
            joint.WorldEnd = freeEnd;
            foreach (var collider in ExtraColliders)
            {
                if (collider is { IsActiveAndEnabled: true })
                    joint.WorldEnd = collider.PushOut(joint.WorldEnd, Radius * scale);
            }

            bool wasPushed = joint.WorldEnd != freeEnd;
            if (wasPushed)
            {
                // A push also stops the bone. Otherwise a limb that passes through a cloak would fling it away.
                joint.WorldEnd = pivot + NormalizeOr(joint.WorldEnd - pivot, posedDirection) * length;
                joint.Velocity = Vector3.Zero;
            }
            else
                joint.Velocity = (freeEnd - endBefore) / stepSeconds;
        }

        var newDirection = NormalizeOr(joint.WorldEnd - pivot, posedDirection);
        bone.Rotation = GetRotationBetween(posedDirection, newDirection) * bone.Rotation;
    }

    /// <summary>Returns the direction or, if it is too far from the pose, the nearest one that is allowed.</summary>
    Vector3 LimitBend(Vector3 direction, Vector3 posedDirection)
    {
        var (maxSine, minCosine) = MathF.SinCos(float.DegreesToRadians(MaxBend));
        float cosine = Vector3.Dot(direction, posedDirection);
        if (cosine >= minCosine)
            return direction;

        var aside = NormalizeOr(direction - posedDirection * cosine, posedDirection);
        return Vector3.Normalize(posedDirection * minCosine + aside * maxSine);
    }

    static Vector3 NormalizeOr(Vector3 vector, Vector3 fallback) =>
        Vector3.Normalize(vector.LengthSquared() > 1e-10f ? vector : fallback);

    /// <summary>The shortest rotation from one direction to another. For opposite directions, the identity.</summary>
    static Quaternion GetRotationBetween(Vector3 from, Vector3 to)
    {
        float w = 1 + Vector3.Dot(from, to);
        return w > 1e-4f ? Quaternion.Normalize(new(Vector3.Cross(from, to), w)) : Quaternion.Identity;
    }
}
