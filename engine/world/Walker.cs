namespace Korvo.Engine;

using System.Numerics;

/// <summary>Moves its object along a closed path forever, facing forwards.</summary>
public sealed class Walker : Component
{
    /// <summary>The children of this transform are the points of the path.</summary>
    public Transform Way { get; set; }

    /// <summary>In metres per second.</summary>
    public float Speed { get; set; } = 0.9f;

    /// <summary>The distance from the first point, in metres.</summary>
    public float Gone { get; set; }

    protected override void Frame()
    {
        if (!Way || Way.ChildCount < 2)
            return;
        float whole = 0;
        for (int i = 0; i < Way.ChildCount; i++)
            whole += GetSegment(i).Length();
        if (whole <= 0)
            return;
        Gone = (Gone + Speed * Clock.Delta) % whole;
        float left = Gone;
        int at = 0;
        while (at + 1 < Way.ChildCount && left >= GetSegment(at).Length())
        {
            left -= GetSegment(at).Length();
            at++;
        }
        var along = GetSegment(at);
        Transform.Position = Way.Children[at].Position + Vector3.Normalize(along) * left;
        Transform.Rotation = Angles.LookRotation(along with { Y = 0 });
    }

    Vector3 GetSegment(int point) => Way.Children[(point + 1) % Way.ChildCount].Position - Way.Children[point].Position;
}
