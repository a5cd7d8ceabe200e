namespace Korvo.CityTraffic.Graph;

/// <summary>The route of a walking unit, from point to point, with a pause at each point.</summary>
/// <param name="startIndex">The point where the route begins.</param>
public sealed class ComplexPathSelector(List<ComplexPathSelector.Point> points, bool looped, int startIndex)
    : IPathSelector
{
    public readonly record struct Point(DijkstraAllPath Dijkstra, TwoValueRandom WaitTime);

    int _pathIndex = (startIndex + 1) % points.Count;

    public DijkstraAllPath CurrentPath => points[_pathIndex].Dijkstra;

    public SelectorStatus TryGetNextEdge(Edge currentEdge, out Edge edge, object id, bool ignoreObstacles)
    {
        edge = null;
        int wait = 0;
        // Tries each point only once. Otherwise, the loop would never end if all points of the route are on this node.
        for (int tried = 0; tried < points.Count; tried++)
        {
            var answer = CurrentPath.TryGetNextEdge(currentEdge, out edge, id, ignoreObstacles);
            if (answer.Status != PathStatus.End)
                return answer with { WaitTime = wait };

            // The point is reached. The unit pauses, and then continues to the next point. It makes only one pause if
            // both are on this node.
            if (wait == 0)
                wait = points[_pathIndex].WaitTime.RandomValue;
            bool isLastPoint = !looped && _pathIndex + 1 == points.Count;
            if (isLastPoint)
                return new(PathStatus.End);
            _pathIndex = (_pathIndex + 1) % points.Count; // Also changes CurrentPath.
        }
        return new(PathStatus.Stop);
    }
}
