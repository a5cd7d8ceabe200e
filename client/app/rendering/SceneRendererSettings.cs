/*
 * Holds the visual values of one scene and announces itself through a static event whenever it is
 * enabled. RendererSettingsController reacts by switching to the announcing component and applying
 * its values.
 */
namespace Korvo.App;

using Korvo.Engine;

/// <summary>The visual settings of a scene. If there are several, the last enabled one is used.</summary>
public sealed class SceneRendererSettings : Component
{
    [Unused]
    Color shadowColor;

    [Unused]
    float _characterMipBias;

    [Authored]
    bool _receiveShadowsOnCharacters;

    [Authored]
    ShadowDistanceSetting[] _distanceSettings = [];
    RimLightSettings _rimLightSettings = new();
    CellsColors colorsForCells = new();

    /// <summary>
    /// Static, so subscribers need no reference to a component, but they must unsubscribe because
    /// the event outlives the scene.
    /// </summary>
    public static event Action<SceneRendererSettings> OnSettingsChanged;

    public float CharacterMipBias => _characterMipBias;
    public bool ReceiveShadowsOnCharacters => _receiveShadowsOnCharacters;
    public ShadowDistanceSetting[] DistanceSettings => _distanceSettings;
    public RimLightSettings CharacterRimLightSettings => _rimLightSettings;

    public CellsColors GetCellsColors() => colorsForCells;

    public void SetShadersProperties() => Material.SetGlobalColor(Shadows.ColorName, shadowColor);

    protected override void Started() => SetShadersProperties();

    /// <summary>
    /// There may be no subscriber yet. RendererSettingsController therefore also searches for an
    /// active component when it initializes.
    /// </summary>
    protected override void OnEnabled() => OnSettingsChanged?.Invoke(this);
}
