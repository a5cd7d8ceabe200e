namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// A named place in a <see cref="Model"/>: a bone, a point where things are attached, or the holder of a mesh.
/// </summary>
/// <param name="Parent">Number of a node before this one, or -1.</param>
/// <param name="Mesh">Number of a mesh of the model, or -1.</param>
public sealed record ModelNode(
    string Name,
    int Parent,
    Vector3 Position,
    Quaternion Rotation,
    float Scale = 1,
    int Mesh = -1
);
