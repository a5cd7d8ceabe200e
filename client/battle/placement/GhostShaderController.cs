/*
 * Swaps a ghost's materials to outline shaders and back, and switches the outline, in answer to
 * the events of GhostUnit. Created subscribes to them. ConvertToGhost collects the materials of
 * the unit's model, and the later events act on that list until ConvertToUnit restores the
 * shaders. SetGhostShader notes each replaced shader in _unitMaterialShaders, where
 * ReturnUnitShader looks it up. The placeholder's materials are swapped and outlined in
 * FakeGhostLoaded and stay out of _materials, so selection does not change them.
 */
namespace Korvo.Battle.UnitSpawn;

using Korvo.App;
using Korvo.Engine;

/// <summary>Replaces the shaders of a hero while he is a ghost, so that he can have an outline.</summary>
public sealed class GhostShaderController : Component
{
    const string PROPERTY_USE_OUTLINE = "_UseOutline";
    const string PROPERTY_OUTLINE_COLOR = "_OutlineColor";
    const string PROPERTY_OUTLINE_OFFSET = "_OutlineOffset";
    const string PROPERTY_OUTLINE_EXP = "_OutlineExp";

    [Authored]
    GhostUnit _ghostUnit;

    /// <summary>
    /// The original shaders of the materials. Keywords survive a change of the shader, so they need not be stored.
    /// </summary>
    readonly Dictionary<Material, Shader> _unitMaterialShaders = [];

    /// <summary>The materials of the unit's model, not of the placeholder.</summary>
    List<Material> _materials = [];
    GhostShaderControllerData _shaderControllerData;
    ShaderCache _shaderCache;

    [Inject]
    void Construct(GhostShaderControllerData data, ShaderCache shaderCache)
    {
        _shaderControllerData = data;
        _shaderCache = shaderCache;
    }

    protected override void Created()
    {
        _ghostUnit.OnFakeGhostLoaded += FakeGhostLoaded;
        _ghostUnit.OnConvertToGhost += ConvertToGhost;
        // These handlers read _materials when the event arrives, so they see the list that
        // ConvertToGhost has set last.
        _ghostUnit.OnConvertToUnit += _ => ReturnUnitShader(_materials);
        _ghostUnit.OnGhostSelected += _ => EnableOutlineColor(_materials, _shaderControllerData.OutlineColor);
        _ghostUnit.OnSwipeModeShow += _ => EnableOutlineColor(_materials, _shaderControllerData.OutlineColorSwipe);
        _ghostUnit.OnGhostUnselected += _ => DisableOutline(_materials);
        _ghostUnit.OnSwipeModeHide += _ => DisableOutline(_materials);
    }

    void FakeGhostLoaded(GhostUnit ghost)
    {
        var materials = CollectMaterials(ghost.GetUsedRenderersInGhost());
        SetGhostShader(materials);
        EnableOutlineColor(materials, _shaderControllerData.OutlineColor);
    }

    void ConvertToGhost(GhostUnit ghost)
    {
        // Restores the previous materials: a hero who was removed and placed again has a new model.
        ReturnUnitShader(_materials);
        _materials = CollectMaterials(ghost.GetUsedRenderersInMainModel());
        SetGhostShader(_materials);
        // SetGhostShader leaves the outline off, so a hero who is already selected needs it
        // switched on here.
        if (ghost.IsSelected)
            EnableOutlineColor(_materials, _shaderControllerData.OutlineColor);
    }

    static List<Material> CollectMaterials(List<Renderer> renderers) =>
        [.. renderers.SelectMany(renderer => renderer.Materials).Where(m => m != null)];

    void SetGhostShader(List<Material> materials)
    {
        foreach (var material in materials)
        {
            // Materials with other shaders keep them and get no entry, so ReturnUnitShader does
            // not change their shaders either.
            if (material.Shader.Name is not ("Korvo/Character/CharacterBasic" or "Korvo/Character/CharacterBasicHSV"))
                continue;
            // Must come before the change, or the outline shader would be stored as the original.
            _unitMaterialShaders[material] = material.Shader;
            material.Shader = material.Shader.Name.Contains("HSV")
                ? _shaderCache.GhostOutlineShaderHSV
                : _shaderCache.GhostOutlineShader;
            material.SetFloat(PROPERTY_USE_OUTLINE, 0);
        }
    }

    void ReturnUnitShader(List<Material> materials)
    {
        // Comes before the shaders are restored, because DisableOutline skips materials that lack
        // the property.
        DisableOutline(materials);
        // Remove also forgets the entry, so a repeated call changes no shader.
        foreach (var material in materials)
            if (_unitMaterialShaders.Remove(material, out var shader))
                material.Shader = shader;
    }

    void EnableOutlineColor(List<Material> materials, Color color)
    {
        foreach (var material in materials)
        {
            material.SetColor(PROPERTY_OUTLINE_COLOR, color);
            material.SetFloat(PROPERTY_OUTLINE_OFFSET, _shaderControllerData.OutlineOffset);
            material.SetFloat(PROPERTY_OUTLINE_EXP, _shaderControllerData.OutlineExp);
            // Materials that have kept their own shader may lack this switch.
            if (material.HasProperty(PROPERTY_USE_OUTLINE))
                material.SetFloat(PROPERTY_USE_OUTLINE, 1);
        }
    }

    /// <summary>
    /// Changes only the switch. The colour stays in the material, but EnableOutlineColor sets it
    /// again before the outline is next shown.
    /// </summary>
    static void DisableOutline(List<Material> materials)
    {
        foreach (var material in materials)
            if (material.HasProperty(PROPERTY_USE_OUTLINE))
                material.SetFloat(PROPERTY_USE_OUTLINE, 0);
    }
}
