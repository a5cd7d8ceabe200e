namespace Korvo.Game.Labyrinth;

using System.Numerics;
using Korvo.Engine;

// The leader's torch shines on everything whose material can tell where he stands.
public sealed partial class LabyrinthConstructor
{
    const string _characterPosProperty = "_CharacterPos";
    const string LitFigures = "Korvo/Character/CharacterLabyrinth";
    const string RuntimeName = "_runtime";
    const float TorchReach = 3.79f;

    /// <summary>One copy of each shared material, by the name of its source.</summary>
    readonly Dictionary<string, Material> _sharedMaterialsForHeroPosition = [];
    readonly List<Material> _materialsForHeroPosition = [];

    /// <param name="useMaterialInstance">Figures have materials of their own; stones share theirs.</param>
    void TrackObjectMaterial(SceneObject loaded, bool useMaterialInstance)
    {
        foreach (var renderer in loaded.GetDown<Renderer>())
        {
            if (!Array.Exists(renderer.SharedMaterials, IsLitByHero))
                continue;
            if (useMaterialInstance)
                _materialsForHeroPosition.AddRange(renderer.Materials.Where(IsLitByHero));
            else
                renderer.SharedMaterials = Array.ConvertAll(
                    renderer.SharedMaterials,
                    material => IsLitByHero(material) ? CopyOf(material) : material
                );
        }
    }

    static bool IsLitByHero(Material material) =>
        material != null
        && (
            material.Has(_characterPosProperty) || material.Shader.Name.StartsWith(LitFigures, StringComparison.Ordinal)
        );

    Material CopyOf(Material source)
    {
        if (!_sharedMaterialsForHeroPosition.TryGetValue(source.Name, out var copy))
        {
            copy = new Material(source) { Name = source.Name + RuntimeName };
            _sharedMaterialsForHeroPosition[source.Name] = copy;
        }
        return copy;
    }

    void UpdateHeroPositionInMaterials(Vector3 position)
    {
        var torch = new Vector4(position, TorchReach);
        foreach (var material in _sharedMaterialsForHeroPosition.Values)
            material.SetVector(_characterPosProperty, torch);
        foreach (var material in _materialsForHeroPosition)
            material.SetVector(_characterPosProperty, torch);
    }

    void ForgetMaterials()
    {
        _sharedMaterialsForHeroPosition.Clear();
        _materialsForHeroPosition.Clear();
    }
}
