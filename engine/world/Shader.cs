namespace Korvo.Engine;

/// <summary>
/// How a material wants to be drawn, by name. All but <see cref="Unlit"/> are lit alike; their names tell the game what
/// a material honours.
/// </summary>
public sealed record Shader(string Name)
{
    public static readonly Shader Lit = new("Lit");

    /// <summary>Colour and texture as they are, from both sides: no light, shadow or fog.</summary>
    public static readonly Shader Unlit = new("Unlit");
}
