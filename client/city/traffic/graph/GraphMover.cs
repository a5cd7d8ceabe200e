namespace Korvo.CityTraffic.Graph;

using System.Numerics;

/// <summary>
/// Moves a unit along its route: decides when it walks, pauses and turns into the next street. Each single step is taken
/// by <see cref="UnitOnGraph"/>.
/// </summary>
/// <remarks>
/// The edge after the current one is always selected in advance. Because of this, a unit already pauses one node before
/// a point of its route. Nobody notices that, because the edges in the town are short.
/// </remarks>
/// <param name="pathSelector">Knows the route, and continues to its next point when the unit has reached one.</param>
public sealed class GraphMover(IPathSelector pathSelector, UnitOnGraph unit)
{
    const float RetryTime = 1;

    float _waitTime;
    PathStatus _currentStatus = PathStatus.Ok;

    /// <summary>Raised with the new position and direction.</summary>
    public event Action<Vector3, Vector3> Moved;
    public event Action Stopped;

    /// <summary>Raised at the end of the route. From then on, the owner must not call <see cref="Move"/>.</summary>
    public event Action Ended;

    /// <summary>Raised when the unit continues after a stop, but not for its first steps.</summary>
    public event Action StartMoving;

    public UnitOnGraph Unit => unit;

    /// <param name="inBackGround">
    /// True while time is skipped. The unit then does not pause at the points of its route.
    /// </param>
    /// <param name="additionalDistance">
    /// The rest of a step that went beyond the end of an edge, in metres. 0 for a new step.
    /// </param>
    public void Move(float time, bool inBackGround, float additionalDistance = 0)
    {
        // If a pause ends now, the unit still moves for the whole time.
        if (_waitTime > 0)
            _waitTime -= time;
        if (_waitTime > 0)
            return;

        if (unit.NextEdge == null)
        {
            unit.CreateNextEdge();
            return;
        }

        bool isRestOfStep = additionalDistance > 0;
        float distance = isRestOfStep ? additionalDistance : unit.MoveSpeed * time * unit.SpeedMultiplier;
        switch (unit.TryAddDistance(distance, out float overflow))
        {
            case AddDistanceResult.Stop:
                Wait(RetryTime);
                break;
            case AddDistanceResult.Overflow:
                if (TryTurnCorner(inBackGround))
                    Move(time, inBackGround, overflow); // Continues on the next edge, which also raises Moved.
                break;
            default:
                SetStatus(PathStatus.Ok);
                Moved?.Invoke(unit.SmoothPosition, unit.SmoothDir);
                break;
        }
    }

    /// <summary>
    /// Moves the unit to its next edge. Returns false if it must stop at the end of the current one.
    /// </summary>
    bool TryTurnCorner(bool inBackGround)
    {
        bool isEndOfRoute = unit.Edge == unit.NextEdge;
        if (isEndOfRoute)
        {
            SetStatus(PathStatus.End);
            return false;
        }

        var answer = pathSelector.TryGetNextEdge(unit.NextEdge, out var edge, unit, unit.IgnoreObstacles);
        if (answer.Status == PathStatus.End)
        {
            unit.SetFinalEdge();
            return true;
        }
        if (answer.Status == PathStatus.Stop)
        {
            Wait(RetryTime);
            return false;
        }

        bool mustPause = answer.WaitTime != 0 && !inBackGround;
        if (mustPause)
        {
            Wait(answer.WaitTime); // Afterwards, the selector leads to the next point of the route, without a pause.
            return false;
        }

        unit.SetNextEdge(edge);
        return true;
    }

    /// <summary>Selects an edge for a unit that has none, without a pause.</summary>
    /// <returns>
    /// The next edge. Null if all edges are blocked, and <paramref name="currentEdge"/> if the route ends here.
    /// </returns>
    public Edge GetNextEdge(Edge currentEdge)
    {
        var status = pathSelector.TryGetNextEdge(currentEdge, out var edge, unit, unit.IgnoreObstacles).Status;
        // The unit still has to walk to the end of its edge. The status changes there.
        if (status == PathStatus.End)
            return currentEdge;

        SetStatus(status);
        return status == PathStatus.Ok ? edge : null;
    }

    void Wait(float seconds)
    {
        _waitTime = seconds;
        SetStatus(PathStatus.Stop);
    }

    public void SetStatus(PathStatus status)
    {
        if (status == _currentStatus)
            return;
        _currentStatus = status;
        var listeners = status switch
        {
            PathStatus.End => Ended,
            PathStatus.Stop => Stopped,
            _ => StartMoving,
        };
        listeners?.Invoke();
    }
}
