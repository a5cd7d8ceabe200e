namespace Korvo.Battle;

using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Settings.Models;

/// <summary>
/// Part of an effect. While the effect lasts, parts of the affected unit get another material. So far, this is only ice,
/// so two materials never meet on one unit.
/// </summary>
public sealed class MaterialChangerController : Component
{
    [Unused]
    public enum MaterialType
    {
        Skin,
        Armor,
    }

    /// <summary>Seconds until the materials change.</summary>
    [Unused]
    float _changeParticleOffset;

    [Authored("parts")]
    PrefabType[] _parts = [];

    [Authored("material")]
    List<MaterialProperty> _properties = [];

    Material _material;
    BattleParentModelData _parentModelData;
    IDisposable _waiting;

    public void SetMaterial(PrefabType part, Material material)
    {
        if (FindPoint(part) is { } point)
            point.Object.GetOrAddComponent<MaterialChanger>().SetMaterial(material);
    }

    protected override void Created()
    {
        _material = new(Name);
        foreach (var property in _properties)
        {
            if (property.Color is { } color)
                _material.SetColor(property.Name, color);
            else
                _material.SetFloat(property.Name, property.Number);
        }
    }

    protected override void OnEnabled()
    {
        _parentModelData = Object.GetComponentInParent<BattleParentModelData>();
        if (!_parentModelData)
            return;

        _waiting = Clock.After(
            seconds: _changeParticleOffset,
            () =>
            {
                foreach (var part in _parts)
                    SetMaterial(part, _material);
            },
            this
        );
    }

    protected override void OnDisabled()
    {
        _waiting?.Dispose();
        if (!_parentModelData)
            return;
        foreach (var part in _parts)
            FindPoint(part)?.GetComponent<MaterialChanger>()?.RemoveMaterial();
    }

    Transform FindPoint(PrefabType part) => _parentModelData.GetPoint(BindPointNames.RendererPrefix + part);

    /// <summary>A number or a colour of the material. The names are listed in docs/drawing.md.</summary>
    public sealed class MaterialProperty
    {
        [Authored]
        public string Name = "";

        [Authored]
        public float Number;

        [Authored]
        public Color? Color;
    }
}
