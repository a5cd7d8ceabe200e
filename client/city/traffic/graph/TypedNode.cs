namespace Korvo.CityTraffic.Graph;

/// <summary>A node with a type, a name for routes, and a lock that keeps other units away.</summary>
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

/// <summary>Passers-by appear and disappear at spawners. The other types have no effect.</summary>
public enum NodeType
{
    Standard = 0,
    Spawner = 1,
    Disabled = 2,
    PointOfInterest = 3,
    Crossroads = 4,
}
