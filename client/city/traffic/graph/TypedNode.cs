namespace Korvo.CityTraffic.Graph;

/// <summary>A point with a role, a name by which routes know it, and a lock that keeps other walkers away.</summary>
public sealed class TypedNode : Node
{
    public NodeType Type;
    public string Name;
    object _lockObj;

    public bool IsLocked(object against) => _lockObj != null && _lockObj != against;

    public void Lock(object owner) => _lockObj = owner;

    public void Unlock(object owner)
    {
        if (_lockObj == owner)
            _lockObj = null;
    }
}

/// <summary>Passers-by come and go at spawners; the other roles are labels.</summary>
public enum NodeType
{
    Standard = 0,
    Spawner = 1,
    Disabled = 2,
    PointOfInterest = 3,
    Crossroads = 4,
}
