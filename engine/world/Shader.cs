namespace Korvo.Engine;

/// <summary>How a material wants to be drawn, by name. There is one lit shader; the name tells the game which properties a material honours.</summary>
public sealed record Shader(string Name)
{
    public static readonly Shader Lit = new("Lit");
}
