namespace Korvo.Engine;

using System.Numerics;

/// <summary>A colour that some vertices of a mesh take from the material.</summary>
/// <param name="Name">The material's property.</param>
/// <param name="Default">Red, green and blue where the material does not say.</param>
public readonly record struct MeshTint(string Name, Vector3 Default);
