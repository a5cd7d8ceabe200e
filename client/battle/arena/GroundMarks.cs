namespace Korvo.Battle.WorldSpace;

using Korvo.Engine;

/// <summary>
/// What is drawn on the arena to tell the player something: white models, which get their colour from the game.
/// </summary>
public static class GroundMarks
{
    /// <summary>Makes a model shine by itself and cast no shadow, and returns its own material.</summary>
    public static Material AsGroundMark(this SceneObject mark)
    {
        var renderer = mark.GetDownFirst<MeshRenderer>();
        renderer.CastsShadows = false;
        renderer.Material.Shader = Shader.Unlit;
        return renderer.Material;
    }
}
