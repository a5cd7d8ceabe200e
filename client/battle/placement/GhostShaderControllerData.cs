namespace Korvo.Battle.UnitSpawn;

using Korvo.Engine;

/// <summary>The outline of a hero who is held, and of one who would give way to him.</summary>
public sealed class GhostShaderControllerData : Component
{
    public Color OutlineColor;
    public Color OutlineColorSwipe;
    public float OutlineOffset;
    public float OutlineExp;
}
