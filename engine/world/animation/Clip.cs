namespace Korvo.Engine;

using System.Numerics;

/// <summary>How one node stands in a pose: turned and moved away from its rest.</summary>
public readonly record struct NodePose(Quaternion Turn, Vector3 Shift)
{
    public static readonly NodePose Rest = new(Quaternion.Identity, Vector3.Zero);

    public static NodePose Blend(NodePose a, NodePose b, float t) =>
        new(Quaternion.Slerp(a.Turn, b.Turn, t), Vector3.Lerp(a.Shift, b.Shift, t));
}

/// <summary>Calls a method by its name at a time of a clip, with the argument as it was written or none.</summary>
public sealed record ClipEvent(float Time, string Method, string Argument);

/// <summary>
/// A movement: poses by time, tracks of single values, and events. Between two poses it starts and ends gently.
/// </summary>
/// <param name="Nodes">The names of the transforms that move.</param>
/// <param name="Poses">For each time a pose of every node.</param>
/// <param name="Events">In the order of their times.</param>
public sealed record Clip(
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

    /// <summary>A loop starts over, another clip stays at its end.</summary>
    internal float Within(float time) =>
        Loops && Length > 0 ? time - MathF.Floor(time / Length) * Length : Math.Clamp(time, 0, Length);

    /// <summary>Poses all nodes at a time in seconds.</summary>
    public void Sample(float time, Span<NodePose> into)
    {
        if (Poses.Length == 0)
            return;
        time = Within(time);
        int next = 0;
        while (next < Times.Length && Times[next] <= time)
            next++;
        if (next == 0 || next == Times.Length)
        {
            Poses[Math.Max(next - 1, 0)].CopyTo(into);
            return;
        }
        float t = (time - Times[next - 1]) / (Times[next] - Times[next - 1]);
        t = t * t * (3 - 2 * t);
        for (int i = 0; i < Nodes.Length; i++)
            into[i] = NodePose.Blend(Poses[next - 1][i], Poses[next][i], t);
    }

    public override string ToString() => Name;
}
