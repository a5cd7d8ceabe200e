namespace Korvo.Game.Controllers;

using Korvo.Engine;

/// <summary>Replaces the shaders of all models that are loaded into this object.</summary>
public sealed class SpecialUnitShader : Component
{
    /// <summary>If set, replaces the shaders of all materials.</summary>
    [Unused, Optional]
    ContentReference _shader;

    [Authored]
    public List<ShaderReplaceData> ReplaceData;

    public string Shader => _shader?.RuntimeKey ?? "";

    /// <summary>The address of the new shader, by the name of the original one.</summary>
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
