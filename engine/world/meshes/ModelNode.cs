namespace Korvo.Engine;

using System.Numerics;

/// <summary>A named transform in a <see cref="Model"/>: a bone, an attachment point, or the object of a mesh.</summary>
/// <param name="Parent">The index of a node before this one, or -1.</param>
/// <param name="Mesh">The index of a mesh in the model, or -1.</param>
public sealed record ModelNode(
    string Name,
    int Parent,
    Vector3 Position,
    Quaternion Rotation,
    float Scale = 1,
    int Mesh = -1
);
