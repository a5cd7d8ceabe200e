namespace Korvo.App;

using Korvo.Engine;

/// <summary>The shaders for the outlines of units that are placed on the battlefield.</summary>
public sealed class ShaderCache
{
    public Shader GhostOutlineShader { get; private set; }
    public Shader GhostOutlineShaderHSV { get; private set; }

    public void LoadResources(Action onLoadingComplete)
    {
        GhostOutlineShader = new("CharacterGhostOutline");
        GhostOutlineShaderHSV = new("CharacterGhostOutlineHSV");
        onLoadingComplete();
    }
}
