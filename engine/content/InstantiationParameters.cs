namespace Korvo.Engine;

using System.Numerics;

/// <summary>The position, parent and container of a new instance.</summary>
public readonly struct InstantiationParameters
{
    /// <summary>Places the instance at a position in the world.</summary>
    public InstantiationParameters(Vector3 position, Quaternion rotation, Transform parent = null)
    {
        Position = position;
        Rotation = rotation;
        Parent = parent;
    }

    /// <summary>Keeps the position in the template, as a local or, if requested, as a world position.</summary>
    public InstantiationParameters(Transform parent, bool keepsWorldPlace = false)
    {
        Parent = parent;
        KeepsWorldPlace = keepsWorldPlace;
    }

    public Vector3? Position { get; }
    public Quaternion? Rotation { get; }
    public Transform Parent { get; }
    public bool KeepsWorldPlace { get; }

    /// <summary>Injects the instance. If null, the container of the nearest parent or the scene is used.</summary>
    public Container Container { get; init; }
}
