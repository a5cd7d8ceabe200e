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

    /// <summary>Keeps the position from the template, relative to the parent or, if requested, to the world.</summary>
    public InstantiationParameters(Transform parent, bool usesWorldSpace = false)
    {
        Parent = parent;
        UsesWorldSpace = usesWorldSpace;
    }

    public Vector3? Position { get; }
    public Quaternion? Rotation { get; }
    public Transform Parent { get; }

    /// <summary>If true, the position from the template is relative to the world, not to the parent.</summary>
    public bool UsesWorldSpace { get; }

    /// <summary>Provides the services of the instance. If null, the container of a parent or the scene does.</summary>
    public Container Container { get; init; }
}
