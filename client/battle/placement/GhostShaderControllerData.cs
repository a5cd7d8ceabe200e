namespace Korvo.Battle.UnitSpawn;

using Korvo.Engine;

/// <summary>The outline of a dragged hero, and of a hero who would swap places with him.</summary>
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
