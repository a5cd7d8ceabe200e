namespace Korvo.Battle.UnitSpawn;

using Korvo.Engine;

/// <summary>The outline of a hero who is held, and of one who would give way to him.</summary>
public sealed class GhostShaderControllerData : Component
{
    [Authored]
    public Color OutlineColor;

    [Authored]
    public Color OutlineColorSwipe;

    [Authored]
    public float OutlineOffset;

    [Authored]
    public float OutlineExp;
}
