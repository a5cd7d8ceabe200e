namespace Korvo.Engine;

/// <summary>
/// Marks the meshes below its object as scenery: they sway in the wind, and their shadows are drawn once instead of in
/// every frame. Each mesh keeps its own draw call, so buildings can be added, removed or moved to another layer without
/// any cost for the others.
/// </summary>
public sealed class StaticBatch : Component;
