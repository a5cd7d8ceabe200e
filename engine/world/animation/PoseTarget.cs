namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Applies poses to the transforms below an object. A pose is relative to the initial position and rotation of each
/// transform.
/// </summary>
sealed class PoseTarget(SceneObject root)
{
    readonly record struct RestPose(Vector3 Position, Quaternion Rotation);

    readonly Dictionary<Transform, RestPose> _restPoses = [];
    Transform[] _transforms = [];

    /// <summary>Finds the transforms by their names. Poses of missing transforms are ignored.</summary>
    public void Bind(string[] names)
    {
        _transforms = new Transform[names.Length];
        for (int i = 0; i < names.Length; i++)
        {
            var found = (root.Name == names[i] ? root : root.FindDescendant(names[i]))?.Transform;
            if (found == null)
                continue;
            _transforms[i] = found;
            // Keeps the pose from the first call, because the transform may be animated by now.
            _restPoses.TryAdd(found, new(found.LocalPosition, found.LocalRotation));
        }
    }

    public void Apply(ReadOnlySpan<NodePose> poses)
    {
        for (int i = 0; i < poses.Length; i++)
            Apply(i, poses[i]);
    }

    public void Apply(int node, NodePose pose)
    {
        var transform = _transforms[node];
        if (!transform)
            return;
        var rest = _restPoses[transform];
        transform.LocalRotation = rest.Rotation * pose.Rotation;
        transform.LocalPosition = rest.Position + pose.Offset;
    }
}
