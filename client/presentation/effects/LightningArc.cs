namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// A lightning arc from the start position of its object to the object's current position. It changes its shape and
/// fades out.
/// </summary>
public sealed class LightningArc : Component
{
    /// <summary>
    /// The largest distance between the arc and the straight line, as a fraction of the line's length.
    /// </summary>
    [Authored]
    float _stray = 0.08f;

    /// <summary>The seconds until the arc has faded out.</summary>
    float _life = 0.35f;

    /// <summary>The seconds after which the arc changes its shape.</summary>
    float _changeInterval = 0.05f;

    readonly Vector3[] _points = new Vector3[9];
    readonly Random _random = new(5);
    LineRenderer[] _lines;
    float[] _widths;
    Vector3 _start;
    float _seconds;
    float _nextChange;

    protected override void Created()
    {
        _lines = Object.GetComponentsInChildren<LineRenderer>();
        _widths = Array.ConvertAll(_lines, line => line.Width);
    }

    protected override void OnEnabled()
    {
        _start = Transform.Position;
        _seconds = 0;
        _nextChange = 0;
        foreach (var line in _lines)
            line.SetPoints(); // Removes the previous arc.
    }

    protected override void LateFrame()
    {
        // The arc appears when the effect has moved this object away from its start.
        bool isAtStart = Transform.Position == _start;
        if (isAtStart)
            return;

        if (_seconds >= _nextChange)
        {
            _nextChange += _changeInterval;
            UpdateShape();
        }

        float remainingLife = Math.Max(1 - _seconds / _life, 0);
        for (int i = 0; i < _lines.Length; i++)
            _lines[i].Width = _widths[i] * MathF.Sqrt(remainingLife);
        _seconds += Clock.Delta;
    }

    void UpdateShape()
    {
        var span = Transform.Position - _start;
        for (int i = 0; i < _points.Length; i++)
        {
            bool isEnd = i == 0 || i == _points.Length - 1;
            float maxOffset = isEnd ? 0 : span.Length() * _stray;
            float fraction = i / (_points.Length - 1f);
            _points[i] = _start + span * fraction + new Vector3(RollPart(), RollPart(), RollPart()) * maxOffset;
        }

        var facing = Camera.Main.Transform.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitX, -MathF.PI / 2);
        foreach (var line in _lines)
        {
            line.Transform.Rotation = facing;
            line.SetPoints(_points);
        }
    }

    /// <summary>From -1 to 1.</summary>
    float RollPart() => _random.NextSingle() * 2 - 1;
}
