namespace Korvo.Battle.WorldSpace;

using Korvo.Engine;

/// <summary>
/// Marks on the ground of the arena that inform the player. Their models are white, and the code gives them their
/// colour.
/// </summary>
public static class GroundMarks
{
    /// <summary>Makes a model unlit and shadowless, and returns its material.</summary>
    public static Material AsGroundMark(this SceneObject mark)
    {
        var renderer = mark.GetDownFirst<MeshRenderer>();
        renderer.CastsShadows = false;
        renderer.Material.Shader = Shader.Unlit;
        return renderer.Material;
    }
}
