namespace Korvo.Battle.WorldSpace;

using Korvo.Engine;

/// <summary>
/// Prepares the models of flat marks on the ground, such as rings and highlighted cells. They are white, and are
/// coloured by code.
/// </summary>
public static class GroundMarks
{
    /// <summary>Makes the model unlit and shadowless, and returns its material, which sets the colour.</summary>
    public static Material AsGroundMark(this SceneObject mark)
    {
        var renderer = mark.GetComponentInChildren<MeshRenderer>();
        renderer.CastsShadows = false;
        renderer.Material.Shader = Shader.Unlit;
        return renderer.Material;
    }
}
