namespace Korvo.CityTraffic.Graph;

using System.Numerics;
using Korvo.CityTraffic.AdditionalMath;
using Korvo.Engine;

/// <summary>
/// The position of a unit in the street network. A point moves ahead along the edges. The unit follows this point in
/// curves, and avoids other units.
/// </summary>
public sealed class UnitOnGraph
{
    /// <summary>Two units need as much room as their radii together, multiplied by this.</summary>
    const float DISTORT_RAIUS_FACTOR = 1.2f;

    /// <summary>If there is no room on the edge, the unit looks for it beside the edge, in steps of 0.1 m.</summary>
    const float PATH_DISTORT_STEP = 0.1f;

    /// <summary>Only limits the search on an edge whose <see cref="Graph.Edge.DistortLimit"/> is above 10 m.</summary>
    const int MaxTries = 100;

    /// <summary>How far the unit moves aside, as a fraction of the distance at which there is room.</summary>
    const float DISTORT_FACTOR = 0.5f;

    /// <summary>How fast a unit turns, in quarter turns per second.</summary>
    const float TurningSpeed = 1;

    /// <summary>
    /// After this many seconds without a step, a unit walks through all others from then on. Otherwise, two units that
    /// block each other would never move again. Pauses are shorter.
    /// </summary>
    const float ANTI_LOCK_DELAY = 30;

    /// <summary>If such a unit cannot take a step for this many more seconds either, it respects the others again.</summary>
    const float ANTI_LOCK_DURATION = 10;

    public float Radius = 0.5f;
    public float EdgeDistance;
    public float SpeedMultiplier;
    public float MoveSpeed;

    public Edge Edge;

    /// <summary>
    /// The edge after <see cref="Edge"/>. At the end of a route, both are the same. Null while no edge can be selected.
    /// </summary>
    public Edge NextEdge;
    public Edge PrevEdge;

    /// <summary>The visible position of the unit.</summary>
    public Vector3 SmoothPosition;

    /// <summary>The visible direction of the unit.</summary>
    public Vector3 SmoothDir;

    public GraphMover GraphMover;
    public bool IgnoreObstacles;

    readonly List<WalkingUnit> _allUnits;

    /// <summary>Whether the unit reserves the nodes of its next edge. In the town, no unit does.</summary>
    readonly bool _isObstacle;

    /// <summary>A time: when the last step ended on its edge (see <see cref="UnitsSpawner.Time"/>).</summary>
    float _lastAddDistance = UnitsSpawner.Time;

    public UnitOnGraph(
        Edge edge,
        float moveSpeed,
        List<WalkingUnit> allUnits,
        bool isObstacle,
        float edgeDistance,
        float speedMultiplier
    )
    {
        Edge = edge;
        MoveSpeed = moveSpeed;
        _allUnits = allUnits;
        _isObstacle = isObstacle;
        EdgeDistance = edgeDistance;
        SpeedMultiplier = speedMultiplier;
        SmoothPosition = Position; // computed from the edge and the distance
        SmoothDir = edge.NormalizedDir;
    }

    /// <summary>The point on the edge that the unit follows.</summary>
    public Vector3 Position => Edge.GetPosition(EdgeDistance, perpendicularShift: 0);

    public void SetMover(IPathSelector selector)
    {
        GraphMover = new(selector, this);
        CreateNextEdge();
    }

    /// <summary>Lets <see cref="GraphMover"/> select the edge after the current one.</summary>
    public void CreateNextEdge()
    {
        LockNodes(NextEdge, isLocked: false);
        NextEdge = GraphMover.GetNextEdge(Edge);
        LockNodes(NextEdge, isLocked: true);
    }

    /// <summary>Moves the unit to the current <see cref="NextEdge"/>, and sets the edge after it.</summary>
    public void SetNextEdge(Edge newEdge)
    {
        // Unlocks the old nodes first, because the two edges share one.
        LockNodes(NextEdge, isLocked: false);
        LockNodes(newEdge, isLocked: true);
        MoveToNextEdge();
        NextEdge = newEdge;
    }

    /// <summary>Moves the unit to <see cref="NextEdge"/>, which is the last edge of its route.</summary>
    public void SetFinalEdge() => MoveToNextEdge();

    void MoveToNextEdge()
    {
        PrevEdge = Edge;
        Edge = NextEdge;
        EdgeDistance = Math.Clamp(
            Vector3.Dot(SmoothPosition - Edge.StartNode.Position, Edge.NormalizedDir),
            0,
            Edge.Distance
        );
    }

    /// <summary>Reserves both ends of an edge for this unit, or releases them.</summary>
    public void LockNodes(Edge edge, bool isLocked)
    {
        if (!_isObstacle || edge == null)
            return;
        foreach (var node in new[] { edge.EndNode, edge.StartNode }.OfType<TypedNode>())
            if (isLocked)
                node.Lock(this);
            else
                node.Unlock(this);
    }

    /// <summary>Takes a step: moves the point on the edge, and lets the unit follow it.</summary>
    /// <param name="overflow">
    /// How far the step goes beyond the end of the edge, in metres, if the result is
    /// <see cref="AddDistanceResult.Overflow"/>. <see cref="GraphMover"/> then takes another step of this length on the
    /// next edge. So the unit is a little faster at corners, but only by a few centimetres.
    /// </param>
    public AddDistanceResult TryAddDistance(float distance, out float overflow)
    {
        overflow = 0;
        float newEdgeDistance = EdgeDistance + distance * GetPace(distance);
        IgnoreObstacles = CheckAntiLock();
        bool hasRoom = GetCorrectedPosition(Edge, newEdgeDistance, _allUnits, out var aim);
        if (!hasRoom && !IgnoreObstacles)
            return AddDistanceResult.Stop;

        // Turns only as far as possible in one frame, even if a longer time is skipped. The unit may then leave the
        // street, so CityWalkingUnitsController puts it back afterwards.
        float maxTurn = TurningSpeed * Clock.Delta;
        SmoothDir = MathXZ.RotateWithLimit(SmoothDir, aim - SmoothPosition, maxTurn).NormalizedOrZero();
        SmoothPosition = (SmoothPosition + SmoothDir * distance) with { Y = Position.Y };

        overflow = newEdgeDistance - Edge.Distance;
        EdgeDistance = newEdgeDistance;
        if (overflow > 0)
            return AddDistanceResult.Overflow;
        _lastAddDistance = UnitsSpawner.Time;
        return AddDistanceResult.Ok;
    }

    /// <summary>
    /// Returns the speed of the point on the edge, as a multiple of the unit's speed. The point slows down if the unit
    /// is more than 1 m behind it, and speeds up if the unit is closer than 0.7 m.
    /// </summary>
    float GetPace(float distance)
    {
        var nextPoint = Edge.GetPosition(EdgeDistance + distance, perpendicularShift: 0);
        float squaredLead = Vector3.DistanceSquared(nextPoint, SmoothPosition);
        return squaredLead switch
        {
            > 1 => 0.5f,
            < 0.5f => 2,
            _ => 1,
        };
    }

    /// <summary>Whether the unit ignores obstacles, because it has once stood for too long.</summary>
    bool CheckAntiLock()
    {
        float secondsAfterDelay = UnitsSpawner.Time - (_lastAddDistance + ANTI_LOCK_DELAY);
        bool hasStoodTooLong = IgnoreObstacles || secondsAfterDelay > 0;
        bool isStillBlocked = secondsAfterDelay >= ANTI_LOCK_DURATION;
        return hasStoodTooLong && !isStillBlocked;
    }

    /// <summary>
    /// Finds a position for the next step: the point on the edge if it is free. Otherwise, a point halfway between the
    /// edge and the nearest free point beside it.
    /// </summary>
    /// <returns>
    /// False if no point is free. The position is then the last one that was tried, far to one side of the edge.
    /// </returns>
    bool GetCorrectedPosition(Edge edge, float distance, List<WalkingUnit> walkingUnits, out Vector3 position)
    {
        position = edge.GetPosition(distance, perpendicularShift: 0);
        if (PointIsValid(walkingUnits, position, DISTORT_RAIUS_FACTOR))
            return true;

        float shift = PATH_DISTORT_STEP;
        for (int tries = 0; tries < MaxTries && shift <= edge.DistortLimit; tries++, shift += PATH_DISTORT_STEP)
        for (int side = 1; side >= -1; side -= 2)
        {
            position = edge.GetPosition(distance, side * shift);
            if (!PointIsValid(walkingUnits, position, DISTORT_RAIUS_FACTOR))
                continue;
            position = edge.GetPosition(distance, side * shift * DISTORT_FACTOR);
            return true;
        }
        return false;
    }

    bool PointIsValid(List<WalkingUnit> walkingUnits, Vector3 position, float radiusFactor)
    {
        foreach (var walker in walkingUnits)
        {
            var other = walker.UnitOnGraph;
            float room = (Radius + other.Radius) * radiusFactor;
            if (other != this && Vector3.Distance(other.SmoothPosition, position) < room)
                return false;
        }
        return true;
    }
}

public enum AddDistanceResult
{
    /// <summary>The step goes beyond the end of the edge.</summary>
    Overflow = 0,
    Ok = 1,

    /// <summary>There is no room for the step, so the unit stops.</summary>
    Stop = 2,
}
