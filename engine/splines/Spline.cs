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
        bool isFlat = text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Length == 2;
        return (Vector3)ValueParser.Parse(isFlat ? text + " 0" : text, typeof(Vector3));
    }

    public void SetPoints(params Vector3[] points)
    {
        _points = [.. points];
        _distances = new float[Math.Max(0, points.Length - 1) * StepsPerSegment + 1];
        for (int i = 1; i < _distances.Length; i++)
            _distances[i] =
                _distances[i - 1]
                + Vector3.Distance(
                    Evaluate((i - 1f) / StepsPerSegment).Position,
                    Evaluate((float)i / StepsPerSegment).Position
                );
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
        float distance = Math.Clamp(t, 0, 1) * Length;
        int step = Array.BinarySearch(_distances, distance);
        if (step >= 0)
            return (float)step / StepsPerSegment;
        step = Math.Max(~step - 1, 0);
        return (step + (distance - _distances[step]) / (_distances[step + 1] - _distances[step])) / StepsPerSegment;
    }

    (Vector3 Position, Vector3 Tangent) Evaluate(float segmentPosition)
    {
        if (_points.Length < 2)
            return (_points.FirstOrDefault(), default);
        int from = Math.Clamp((int)segmentPosition, 0, _points.Length - 2);
        float t = segmentPosition - from;
        Vector3 a = _points[from];
        Vector3 segment = _points[from + 1] - a;
        // The tangents are as long as this segment. Otherwise a short segment between long ones would make a loop.
        Vector3 leaving = GetDirection(from) * segment.Length();
        Vector3 arriving = GetDirection(from + 1) * segment.Length();
        Vector3 square = 3 * segment - 2 * leaving - arriving;
        Vector3 cube = leaving + arriving - 2 * segment;
        return (a + t * (leaving + t * (square + t * cube)), leaving + t * (2 * square + 3 * t * cube));
    }

    Vector3 GetDirection(int point)
    {
        static Vector3 Unit(Vector3 v) => v == default ? v : Vector3.Normalize(v);
        return Unit(
            Unit(_points[point] - _points[Math.Max(point - 1, 0)])
                + Unit(_points[Math.Min(point + 1, _points.Length - 1)] - _points[point])
        );
    }
}
