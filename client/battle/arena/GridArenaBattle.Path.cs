namespace Korvo.Battle.WorldSpace;

using System.Numerics;
using Korvo.Battle.Messenger;
using Korvo.Engine;
using Korvo.Protocol;
using Korvo.Tools;

// The preview for a dragged hero: the path that he would take, and the target that he would attack.
public sealed partial class GridArenaBattle
{
    const float DrawSeconds = 0.2f;
    const float ArrowGap = 0.12f;
    const int ShotSteps = 20;

    /// <summary>Raises the lines just above the plates of the cells.</summary>
    static readonly Vector3 LineOffset = new(0, 0.06f, 0);

    /// <summary>Marks the cell on which the hero would stop.</summary>
    [Authored]
    SceneObject _targetMovePoint;

    /// <summary>The arrowhead at the end of the path.</summary>
    [Authored]
    SceneObject _triangleObject;

    /// <summary>Marks the cell of the target.</summary>
    [Authored]
    SceneObject _targetMark;

    [Authored]
    LineRenderer _moveLine;

    [Authored]
    LineRenderer _shotLine;

    ShowPreliminaryPathSignal _pathSignal;
    IDisposable _pathTimer;
    IDisposable _shotLineDelayTimer;
    Timer _moveLineAnimation;
    Timer _shootLineAnimation;

    /// <summary>Shows the preview. Each one is hidden before the next.</summary>
    void ShowPath(ShowPreliminaryPathSignal signal)
    {
        var startCell = ToCell(signal.SourceUnitPosition);
        if (!_isCursorOnBattleField || !IsAllowedByTutorial(startCell))
            return;

        _pathSignal = signal;
        signal.TargetUnit?.SetGradient(true);
        var targetCell = ToCell(signal.TargetUnitPosition);
        Show(_targetMark, GetWorldPosition(targetCell));

        // The server sends the path from its end to the cell of the hero.
        GridPosition[] path = [.. (signal.PositionPath ?? []).Select(ToCell).Reverse()];
        bool isWalking = path.Length > 0;
        var attackCell = isWalking ? path[^1] : startCell;
        if (isWalking)
            Show(_targetMovePoint, GetWorldPosition(attackCell));

        // While the hero is dragged on, the next preview replaces this one before its lines appear.
        _pathTimer = Clock.After(
            DrawSeconds,
            () =>
            {
                DrawMoveLine(Array.ConvertAll(path, GetWorldPosition));
                DrawShotLine(attackCell, targetCell, afterWalk: isWalking);
            },
            this
        );
    }

    void DrawMoveLine(Vector3[] cells)
    {
        if (cells.Length == 0)
            return;

        List<Vector3> points = [cells[0]];
        for (int i = 1; i < cells.Length; i++)
            points.AddRange((cells[i - 1] + cells[i]) / 2, cells[i]);

        var lastStep = cells.Length > 1 ? cells[^1] - cells[^2] : Vector3.Zero;
        if (lastStep != Vector3.Zero)
            points[^1] -= Vector3.Normalize(lastStep) * ArrowGap;

        SetLine(_moveLine, points);
        _moveLineAnimation = Timer.StartTimer(
            DrawSeconds,
            part => RevealLine(_moveLine, part),
            () =>
            {
                if (cells.Length < 2)
                    return;
                Show(_triangleObject, cells[^1]);
                _triangleObject.Transform.LookAt(cells[^1] + lastStep);
            }
        );
    }

    void DrawShotLine(GridPosition shooter, GridPosition target, bool afterWalk)
    {
        bool isNextToTarget = Math.Abs(shooter.X - target.X) < 2 && Math.Abs(shooter.Y - target.Y) < 2;
        if (isNextToTarget)
            return;

        var from = GetWorldPosition(shooter);
        var to = GetWorldPosition(target);
        SetLine(
            _shotLine,
            Enumerable.Range(0, ShotSteps + 1).Select(step => Vector3.Lerp(from, to, (float)step / ShotSteps))
        );

        if (afterWalk)
            _shotLineDelayTimer = Clock.After(DrawSeconds, Draw, this);
        else
            Draw();

        void Draw() => _shootLineAnimation = Timer.StartTimer(DrawSeconds, part => RevealLine(_shotLine, part));
    }

    void HidePath()
    {
        _pathTimer?.Dispose();
        _shotLineDelayTimer?.Dispose();
        _moveLineAnimation?.Dispose();
        _shootLineAnimation?.Dispose();
        _targetMovePoint.SetActive(false);
        _triangleObject.SetActive(false);
        _targetMark.SetActive(false);
        _moveLine.SetPoints();
        _shotLine.SetPoints();
        _pathSignal?.TargetUnit?.SetGradient(false);
        _pathSignal = null;
    }

    Vector3 GetWorldPosition(GridPosition cell) => _worldGrid.GetCellWorldPosition(cell);

    static void Show(SceneObject mark, Vector3 position)
    {
        mark.Transform.Position = position;
        mark.SetActive(true);
    }

    static void SetLine(LineRenderer line, IEnumerable<Vector3> points)
    {
        line.SetPoints([.. points.Select(point => point + LineOffset)]);
        RevealLine(line, 0);
    }

    /// <summary>Shows a line only up to this fraction of its length, as if it were being drawn.</summary>
    static void RevealLine(LineRenderer line, float fraction) =>
        // Each key has an alpha and a position on the line. Both ends of the visible part are faded.
        line.SetAlphaKeys(
            new(0, 0),
            new(1, 0.03f),
            new(1, float.Lerp(0.031f, 1, fraction)),
            new(0, float.Lerp(0.035f, 1, fraction)),
            new(0, 1)
        );
}
