namespace Korvo.Engine;

using System.Numerics;

/// <summary>Where a new instance goes.</summary>
public readonly struct InstantiationParameters
{
    /// <summary>At a place in the world.</summary>
    public InstantiationParameters(Vector3 position, Quaternion rotation, Transform parent = null)
    {
        Position = position;
        Rotation = rotation;
        Parent = parent;
    }

    /// <summary>As authored, relative to the parent or, if asked for, to the world.</summary>
    public InstantiationParameters(Transform parent, bool keepsWorldPlace = false)
    {
        Parent = parent;
        KeepsWorldPlace = keepsWorldPlace;
    }

    public Vector3? Position { get; }
    public Quaternion? Rotation { get; }
    public Transform Parent { get; }
    public bool KeepsWorldPlace { get; }

    /// <summary>Where the instance finds its services; null looks further up, as for every object.</summary>
    public Container Container { get; init; }
}
