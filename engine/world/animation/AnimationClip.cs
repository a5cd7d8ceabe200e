namespace Korvo.Engine;

using System.Numerics;

/// <summary>The rotation and the offset of a transform, relative to its rest pose.</summary>
public readonly record struct NodePose(Quaternion Rotation, Vector3 Offset)
{
    public static readonly NodePose Rest = new(Quaternion.Identity, Vector3.Zero);

    public static NodePose Blend(NodePose a, NodePose b, float t) =>
        new(Quaternion.Slerp(a.Rotation, b.Rotation, t), Vector3.Lerp(a.Offset, b.Offset, t));
}

/// <summary>
/// Calls a method at a time of a clip. The argument is converted to the type of the method's parameter.
/// </summary>
public sealed record ClipEvent(float Time, string Method, string Argument);

/// <summary>
/// An animation with poses, tracks for single values, and events. Movements between two poses are eased in and out.
/// </summary>
/// <param name="Nodes">The names of the transforms that move.</param>
/// <param name="Poses">For each time, the pose of every node.</param>
/// <param name="Events">In the order of their times.</param>
public sealed record AnimationClip(
    string Name,
    float Length,
    bool Loops,
    string[] Nodes,
    float[] Times,
    NodePose[][] Poses,
    ClipEvent[] Events
)
{
    public Track[] Tracks { get; init; } = [];

    /// <summary>Converts a time to one within the clip. Loops start again at the end; others stop there.</summary>
    internal float WrapTime(float time) =>
        Loops && Length > 0 ? time - MathF.Floor(time / Length) * Length : Math.Clamp(time, 0, Length);

    /// <summary>Computes the poses of all nodes at a time in seconds.</summary>
    public void Sample(float time, Span<NodePose> poses)
    {
        if (Poses.Length == 0)
            return;

        time = WrapTime(time);
        int next = 0;
        while (next < Times.Length && Times[next] <= time)
            next++;
        if (next == 0 || next == Times.Length)
        {
            Poses[Math.Max(next - 1, 0)].CopyTo(poses);
            return;
        }

        float t = (time - Times[next - 1]) / (Times[next] - Times[next - 1]);
        t = t * t * (3 - 2 * t); // Eases in and out.
        for (int i = 0; i < Nodes.Length; i++)
            poses[i] = NodePose.Blend(Poses[next - 1][i], Poses[next][i], t);
    }

    public override string ToString() => Name;
}
