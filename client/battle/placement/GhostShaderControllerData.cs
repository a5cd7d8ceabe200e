namespace Korvo.Battle.UnitSpawn;

using Korvo.Engine;

/// <summary>The outlines of a dragged hero, and of the hero who would give way to him.</summary>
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
