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
    public float Distance { get; set; }

    protected override void Frame()
    {
        if (!Way || Way.ChildCount < 2)
            return;
        float loopLength = 0;
        for (int i = 0; i < Way.ChildCount; i++)
            loopLength += GetSegment(i).Length();
        if (loopLength <= 0)
            return;

        Distance = (Distance + Speed * Clock.Delta) % loopLength;
        float distanceInSegment = Distance;
        int index = 0;
        while (index + 1 < Way.ChildCount && distanceInSegment >= GetSegment(index).Length())
        {
            distanceInSegment -= GetSegment(index).Length();
            index++;
        }

        var segment = GetSegment(index);
        Transform.Position = Way.Children[index].Position + Vector3.Normalize(segment) * distanceInSegment;
        Transform.Rotation = Angles.LookRotation(segment with { Y = 0 });
    }

    /// <summary>The vector from a point to the next one. The last point is followed by the first.</summary>
    Vector3 GetSegment(int point) => Way.Children[(point + 1) % Way.ChildCount].Position - Way.Children[point].Position;
}
