namespace Korvo.Game.Labyrinth;

using System.Numerics;
using Korvo.Engine;

// The torch of the squad's leader. It lights all objects whose materials have a property for the leader's position.
public sealed partial class LabyrinthConstructor
{
    const string _characterPosProperty = "_CharacterPos";
    const string LitCharacterShader = "Korvo/Character/CharacterLabyrinth";
    const string CopySuffix = "_runtime";
    const float TorchRange = 3.79f;

    /// <summary>A copy of each shared material, by the name of the original.</summary>
    readonly Dictionary<string, Material> _sharedMaterialsForHeroPosition = [];
    readonly List<Material> _materialsForHeroPosition = [];

    /// <param name="useMaterialInstance">
    /// True for units, which have their own materials. Walls and floors share theirs.
    /// </param>
    void TrackObjectMaterial(SceneObject loaded, bool useMaterialInstance)
    {
        foreach (var renderer in loaded.GetComponentsInChildren<Renderer>())
        {
            if (!Array.Exists(renderer.SharedMaterials, IsLitByHero))
                continue;

            if (useMaterialInstance)
                _materialsForHeroPosition.AddRange(renderer.Materials.Where(IsLitByHero));
            else
                renderer.SharedMaterials = Array.ConvertAll(
                    renderer.SharedMaterials,
                    material => IsLitByHero(material) ? GetSharedCopy(material) : material
                );
        }
    }

    static bool IsLitByHero(Material material) =>
        material != null
        && (
            material.HasProperty(_characterPosProperty)
            || material.Shader.Name.StartsWith(LitCharacterShader, StringComparison.Ordinal)
        );

    Material GetSharedCopy(Material source)
    {
        if (!_sharedMaterialsForHeroPosition.TryGetValue(source.Name, out var copy))
        {
            copy = new Material(source) { Name = source.Name + CopySuffix };
            _sharedMaterialsForHeroPosition[source.Name] = copy;
        }
        return copy;
    }

    void UpdateHeroPositionInMaterials(Vector3 position)
    {
        var torch = new Vector4(position, TorchRange);
        foreach (var material in _sharedMaterialsForHeroPosition.Values)
            material.SetVector(_characterPosProperty, torch);
        foreach (var material in _materialsForHeroPosition)
            material.SetVector(_characterPosProperty, torch);
    }

    void ClearMaterials()
    {
        _sharedMaterialsForHeroPosition.Clear();
        _materialsForHeroPosition.Clear();
    }
}
