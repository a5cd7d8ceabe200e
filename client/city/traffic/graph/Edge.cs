namespace Korvo.CityTraffic.Graph;

using System.Numerics;

/// <summary>A straight street between two nodes, in one direction.</summary>
public sealed class Edge(int id, Node startNode, Node endNode)
{
    /// <summary>How far to the side a unit may move to avoid others, in metres.</summary>
    public float DistortLimit = 2;

    public int ID => id;
    public Node StartNode => startNode;
    public Node EndNode => endNode;
    public Vector3 NormalizedDir { get; private set; }
    public Vector3 Perpendicular { get; private set; }
    public float Distance { get; private set; }

    public void Update()
    {
        var along = endNode.Position - startNode.Position;
        Distance = along.Length();
        NormalizedDir = along / Distance;
        // Perpendicular as seen from above. Y is 0, because the height of a unit comes from the height map.
        Perpendicular = new(-NormalizedDir.Z, NormalizedDir.Y, NormalizedDir.X);
    }

    public Vector3 GetPosition(float distance, float perpendicularShift) =>
        startNode.Position + NormalizedDir * distance + Perpendicular * perpendicularShift;
}
