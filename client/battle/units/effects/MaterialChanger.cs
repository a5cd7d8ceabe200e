namespace Korvo.Battle;

using Korvo.Engine;

/// <summary>Replaces the materials of a part of a model for a while.</summary>
public sealed class MaterialChanger : Component
{
    bool _materialUpdated;
    Material[] _oldMaterial;
    Renderer _meshRenderer;

    public void SetMaterial(Material material)
    {
        if (_materialUpdated)
            RemoveMaterial();

        _meshRenderer ??= GetComponent<Renderer>();
        _oldMaterial = _meshRenderer.Materials;
        _meshRenderer.Materials = Array.ConvertAll(_oldMaterial, _ => new Material(material));
        _materialUpdated = true;
    }

    public void RemoveMaterial()
    {
        if (!_materialUpdated)
            return;

        _meshRenderer.Materials = _oldMaterial;
        _materialUpdated = false;
    }

    /// <summary>The index of the first material with this type; 0 if there is none.</summary>
    [Unused]
    public int GetMaterialIdx(MaterialChangerController.MaterialType type) =>
        Math.Max(GetComponent<MaterialTypeSelector>()?.MaterialsType.IndexOf(type) ?? 0, 0);
}

/// <summary>The types of a model's materials, in the same order as the materials.</summary>
[Unused]
public sealed class MaterialTypeSelector : Component
{
    List<MaterialChangerController.MaterialType> _materialsType = [];

    public List<MaterialChangerController.MaterialType> MaterialsType => _materialsType;
}
