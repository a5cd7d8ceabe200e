namespace Korvo.App;

using Korvo.Engine;

/// <summary>The shaders of the outlines that ghosts of fighters have. The engine draws them by their names.</summary>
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
