namespace Korvo.Engine;

/// <summary>
/// Makes the meshes below its object scenery: they sway in the wind, and cast their shadows once instead of in every
/// frame. Each stays a draw of its own, so buildings come, go and change their layer at no cost to the others.
/// </summary>
public sealed class StaticBatch : Component;
