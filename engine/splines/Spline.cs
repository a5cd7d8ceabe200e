namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// A smooth curve through points. A position on it is a fraction of its length, so equal steps cover equal distances.
/// </summary>
public sealed class Spline
{
    const int StepsPerSegment = 16;

    Vector3[] _points;

    /// <summary>The length of the curve up to each step.</summary>
    float[] _distances;

    public Spline()
        : this([]) { }

    public Spline(params Vector3[] points) => SetPoints(points);

    public event Action<Spline> Changed;

    public IReadOnlyList<Vector3> Points => _points;
    public float Length => _distances[^1];

    /// <summary>
    /// The points as text, such as "0 0, 120 40, 300 0" in a template. The third coordinate is optional.
    /// </summary>
    public string Through
    {
        get =>
            string.Join(", ", _points.Select(point => FormattableString.Invariant($"{point.X} {point.Y} {point.Z}")));
        set =>
            SetPoints([
                .. value
                    .Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
                    .Select(ParsePoint),
            ]);
    }

    static Vector3 ParsePoint(string text)
    {
        int count = text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Length;
        if (count is not (2 or 3))
            throw new FormatException($"The point \"{text}\" should be 2 or 3 numbers.");
        return (Vector3)ValueParser.Parse(count == 2 ? text + " 0" : text, typeof(Vector3));
    }

    public void SetPoints(params Vector3[] points)
    {
        _points = [.. points];

        int segmentCount = Math.Max(0, points.Length - 1);
        _distances = new float[segmentCount * StepsPerSegment + 1];
        var previous = Evaluate(0).Position;
        for (int i = 1; i < _distances.Length; i++)
        {
            var position = Evaluate((float)i / StepsPerSegment).Position;
            _distances[i] = _distances[i - 1] + Vector3.Distance(previous, position);
            previous = position;
        }
        Changed?.Invoke(this);
    }

    public Vector3 EvaluatePosition(float t) => Evaluate(GetSegmentPosition(t)).Position;

    /// <summary>The direction of the curve, not normalised. Zero if the curve has no length.</summary>
    public Vector3 EvaluateTangent(float t) => Evaluate(GetSegmentPosition(t)).Tangent;

    /// <summary>
    /// Converts a fraction of the length to a position among the points: 1.5 lies between the second and the third.
    /// </summary>
    float GetSegmentPosition(float t)
    {
        float distance = t > 0 ? Math.Min(t, 1) * Length : 0; // Also 0 if it is not a number.
        int step = Array.BinarySearch(_distances, distance);
        if (step >= 0)
            return (float)step / StepsPerSegment;

        // The distance lies between two steps. The search has returned the complement of the second one.
        int stepBefore = ~step - 1;
        float fraction = (distance - _distances[stepBefore]) / (_distances[stepBefore + 1] - _distances[stepBefore]);
        return (stepBefore + fraction) / StepsPerSegment;
    }

    /// <param name="segmentPosition">A position among the points, see <see cref="GetSegmentPosition"/>.</param>
    (Vector3 Position, Vector3 Tangent) Evaluate(float segmentPosition)
    {
        if (_points.Length < 2)
            return (_points.FirstOrDefault(), default);

        int from = Math.Clamp((int)segmentPosition, 0, _points.Length - 2);
        float t = segmentPosition - from;
        Vector3 start = _points[from];
        Vector3 segment = _points[from + 1] - start;

        // The tangents are as long as this segment. Otherwise a short segment between long ones would make a loop.
        Vector3 leaving = GetDirection(from) * segment.Length();
        Vector3 arriving = GetDirection(from + 1) * segment.Length();

        // The cubic curve with these tangents: start + leaving * t + square * t² + cube * t³.
        Vector3 square = 3 * segment - 2 * leaving - arriving;
        Vector3 cube = leaving + arriving - 2 * segment;
        Vector3 position = start + t * (leaving + t * (square + t * cube));
        Vector3 tangent = leaving + t * (2 * square + 3 * t * cube);
        return (position, tangent);
    }

    /// <summary>The direction of the curve at a point: halfway between those of the segments on both sides.</summary>
    Vector3 GetDirection(int index)
    {
        var point = _points[index];
        var previous = _points[Math.Max(index - 1, 0)];
        var next = _points[Math.Min(index + 1, _points.Length - 1)];
        return Normalize(Normalize(point - previous) + Normalize(next - point));

        static Vector3 Normalize(Vector3 v) => v == default ? v : Vector3.Normalize(v);
    }
}
