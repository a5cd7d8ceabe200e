namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Applies poses to the transforms below an object. A pose is relative to the initial position and rotation of each
/// transform.
/// </summary>
sealed class PoseTarget(SceneObject root)
{
    readonly record struct Rest(Vector3 Position, Quaternion Rotation);

    readonly Dictionary<Transform, Rest> _rests = [];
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
            _rests.TryAdd(found, new(found.LocalPosition, found.LocalRotation));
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
        var rest = _rests[transform];
        transform.LocalRotation = rest.Rotation * pose.Turn;
        transform.LocalPosition = rest.Position + pose.Shift;
    }
}
