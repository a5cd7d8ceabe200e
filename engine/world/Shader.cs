namespace Korvo.Engine;

/// <summary>
/// How a material is rendered, by name. All shaders except <see cref="Unlit"/> render in the same way. Their names tell
/// the game which properties a material supports.
/// </summary>
public sealed record Shader(string Name)
{
    public static readonly Shader Lit = new("Lit");

    /// <summary>Shows colours and textures unchanged, from both sides: without light, shadows or fog.</summary>
    public static readonly Shader Unlit = new("Unlit");
}
