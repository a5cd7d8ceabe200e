namespace Korvo.Game.Controllers;

using Korvo.Engine;

/// <summary>On a dummy: its model is drawn with other shaders than its own.</summary>
public sealed class SpecialUnitShader : Component
{
    /// <summary>The shader for all materials.</summary>
    [Unused, Optional]
    ContentReference _shader;

    [Authored]
    public List<ShaderReplaceData> ReplaceData;

    public string Shader => _shader?.RuntimeKey ?? "";

    /// <summary>From the name of a shader to the address of the one that replaces it.</summary>
    public Dictionary<string, string> GetReplaceData() =>
        (ReplaceData ?? []).ToDictionary(data => data.SourceShaderName, data => data.ShaderToLoad.RuntimeKey);
}

public sealed class ShaderReplaceData
{
    [Authored]
    public string SourceShaderName;

    [Authored]
    public ContentReference ShaderToLoad;
}
