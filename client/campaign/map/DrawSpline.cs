namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;
using Korvo.Settings.Content;

/// <summary>Draws the paths of a map up to their last missions. The completed part has a different colour.</summary>
public sealed class DrawSpline : MeshGraphic
{
    [Unused]
    Sprite _sprite;

    /// <summary>If this is set, its splines are drawn instead of those from <see cref="SetSplines"/>.</summary>
    [Unused, Optional]
    SplineContainer _splineContainer;

    /// <summary>The number of samples per unit of length.</summary>
    float _step = 0.3f;

    /// <summary>Samples are skipped while the direction of the path changes by less than this.</summary>
    float _pruning = 0.05f;

    /// <summary>Samples are skipped while the path is less than this distance away from a straight line.</summary>
    float _maxError = 0.1f;

    float _thickness = 6;
    float _additionalThickness = 6;
    Color _additionalColor = Color.White;
    bool _withOutline = true;
    float _outlineThickness = 4;
    Color _outlineColor = new(0, 0, 0, 0.4f);

    [Unused]
    bool _invertSeparator;

    IReadOnlyList<Spline> _splines;
    LineSeparators _separators = new();

    public override Sprite mainTexture => _sprite;
    protected override bool IsCachedAsImage => true;
    public IReadOnlyList<Spline> Splines =>
        _splineContainer && _splineContainer.Splines.Count > 0 ? _splineContainer.Splines : _splines;

    public void SetSettings(MapLinesSettings settings)
    {
        Color = settings.ColorCompleted;
        _thickness = settings.ThicknessCompleted;
        _additionalColor = settings.ColorUncompleted;
        _additionalThickness = settings.ThicknessUncompleted;
        _outlineColor = settings.OutlineColor;
        _outlineThickness = settings.OutlineThickness;
        MarkShapeChanged();
    }

    public void SetSplines(IReadOnlyList<Spline> splines, LineSeparators separators)
    {
        _splines = splines;
        _separators = separators ?? new();
        MarkShapeChanged();
    }

    [Unused]
    public void SplineModified(Spline spline)
    {
        if (Splines?.Contains(spline) == true)
            MarkShapeChanged();
    }

    protected override void OnPopulateMesh(VertexBuffer buffer)
    {
        if (Splines == null || _step <= 0)
            return;
        if (_withOutline)
            DrawAll(buffer, _outlineThickness, _outlineColor, _outlineColor);
        DrawAll(buffer, extraWidth: 0, Color, _additionalColor);
    }

    void DrawAll(VertexBuffer buffer, float extraWidth, Color completedColor, Color remainingColor)
    {
        for (int i = Splines.Count - 1; i >= 0; i--)
        {
            float end = _separators.GetDeadEndTime(i);
            float reached = _separators.GetSeparatorTime(i);
            if (end == 0)
                continue;

            reached = Math.Min(_invertSeparator ? 1 - reached : reached, end);
            Draw(buffer, Splines[i], from: 0, to: reached, _thickness + extraWidth, completedColor);
            if (reached != end)
                Draw(buffer, Splines[i], from: reached, to: end, _additionalThickness + extraWidth, remainingColor);
        }
    }

    void Draw(VertexBuffer buffer, Spline spline, float from, float to, float width, Color color)
    {
        float step = 1 / (spline.Length * _step);
        float t = from;
        var before = GetPoints(spline, width, from);
        do
        {
            t = FindNextBend(spline, t, to, step);
            var next = GetPoints(spline, width, t);
            buffer.AddQuad(before.Left, before.Right, next.Right, next.Left, color);
            before = next;
        } while (t < to);
    }

    /// <summary>
    /// Returns the next sample at which the line must bend. A straight line from <paramref name="from"/> would be too
    /// far away from the path there.
    /// </summary>
    float FindNextBend(Spline spline, float from, float to, float step)
    {
        float direction = DiamondAngle4(spline.EvaluateTangent(from));
        float start = from + step;
        for (float t = start; t < to; t += step)
        {
            float turn = Math.Abs(direction - DiamondAngle4(spline.EvaluateTangent(t)));
            bool isStraight = turn < _pruning && spline.Length * (t - start) * turn < _maxError;
            if (!isStraight)
                return t;
        }
        return to;
    }

    static (Vector2 Left, Vector2 Right) GetPoints(Spline spline, float width, float t)
    {
        Vector2 point = spline.EvaluatePosition(t).AsVector2();
        Vector2 heading = spline.EvaluateTangent(t).AsVector2();
        var aside = heading.Length() > 0.00001f ? Vector2.Normalize(new(-heading.Y, heading.X)) * width / 2 : default;
        return (point + aside, point - aside);
    }

    static float DiamondAngle4(Vector3 v) => Angles.ToDiamondAngle(v.X, v.Y);
}
