/*
 * Copies the visual settings of the current scene and the player's graphics level into global
 * shader values, shadow settings and the camera's antialiasing. Initialize finds the scene's
 * components and subscribes to two sources: scene settings being enabled and client settings being
 * changed. Both handlers lead to ApplySettings, which starts with the shadows. Without scene
 * settings, Initialize subscribes to nothing, SetShadowSettings does nothing and GetCellsColors
 * returns defaults. Dispose ends both subscriptions.
 */
namespace Korvo.App;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>Applies the visual settings of a scene, and the player's settings for shadows and antialiasing.</summary>
public sealed class RendererSettingsController(ClientSettingsController clientSettingsController)
    : IInitializable,
        IDisposable
{
    const string ENABLE_CHARACTER_SHADOW_KEYWORD = Shadows.CharactersKeyword;
    const string ENABLE_SHADOW_KEYWORD = Shadows.EnabledKeyword;
    const string CharacterMipBias = "_CharacterMipBias";
    const int LowestQuality = 0;
    const int HighestQuality = 2;

    SceneRendererSettings _sceneRendererSettings;
    PostFXSettings _postFXSettings;
    /// <summary>
    /// True once Initialize has found scene settings. The handlers are only subscribed after that,
    /// which is why ApplySettings reads the scene settings without a null check.
    /// </summary>
    bool _isInit;

    GraphicLevelTypes Level => clientSettingsController.GraphicLevel;

    public void Initialize()
    {
        // May stay null, in which case ApplySettings leaves antialiasing alone.
        _postFXSettings = SceneObject.FindActiveComponents<PostFXSettings>().FirstOrDefault();
        _sceneRendererSettings = SceneObject.FindActiveComponents<SceneRendererSettings>().FirstOrDefault();
        _isInit = _sceneRendererSettings != null;
        if (!_isInit)
        {
            VantorLog.LogError(LogCategory.HARDWARE, "Scene renderer setting not found!");
            return;
        }
        SceneRendererSettings.OnSettingsChanged += OnSceneSettingsChanged;
        // Calls the handler now, which applies the settings, and later after each change of any setting.
        clientSettingsController.SubscribeOnSettings(ClientSettingType.GraphicsLevel, OnClientSettingChanged);
    }

    public void Dispose()
    {
        // The event is static and would otherwise keep calling this controller after its scene is
        // gone. Removing a handler that was never added has no effect, so this also works if
        // Initialize returned early.
        SceneRendererSettings.OnSettingsChanged -= OnSceneSettingsChanged;
        clientSettingsController.UnsubscribeOnSettings(OnClientSettingChanged);
    }

    /// <summary>
    /// Falls back to the default colours, so callers get an object even without scene settings.
    /// </summary>
    public CellsColors GetCellsColors() => _isInit ? _sceneRendererSettings.GetCellsColors() : new();

    /// <summary>Applies the player's shadow settings. Call this to restore them after a temporary change.</summary>
    public void SetShadowSettings()
    {
        if (!_isInit)
            return;

        // The scene must list an entry for the current level. If it does not, the previous
        // distance, softness, keyword and shadow colour stay as they are, while ApplySettings
        // still continues with the character settings and antialiasing.
        var setting = Array.Find(_sceneRendererSettings.DistanceSettings, x => x.GraphicLevelType == Level);
        if (setting == null)
        {
            VantorLog.LogError(LogCategory.HARDWARE, $"Shadow setting for graphic level {Level} not found!");
            return;
        }

        Shadows.Distance = setting.Distance;
        Material.SetGlobalFloat(Shadows.SoftnessName, setting.ShadowSoftness);
        Material.SetGlobalKeyword(ENABLE_SHADOW_KEYWORD, setting.enableShadow);
        _sceneRendererSettings.SetShadersProperties(); // Sets the colour of the shadows.
    }

    void OnSceneSettingsChanged(SceneRendererSettings settings)
    {
        // Replaces the reference before applying, because the methods below read the field and not
        // the parameter.
        _sceneRendererSettings = settings;
        ApplySettings();
    }

    void OnClientSettingChanged(ClientSettingType type, SettingsValue value)
    {
        // The value is not needed here, since Level reads the current level from the settings
        // controller.
        if (type == ClientSettingType.GraphicsLevel)
            ApplySettings();
    }

    void ApplySettings()
    {
        SetShadowSettings();
        Material.SetGlobalKeyword(ENABLE_CHARACTER_SHADOW_KEYWORD, _sceneRendererSettings.ReceiveShadowsOnCharacters);
        Material.SetGlobalFloat(CharacterMipBias, _sceneRendererSettings.CharacterMipBias);
        SetRimLight(_sceneRendererSettings.CharacterRimLightSettings);

        if (!_postFXSettings)
            return;
        // Two thresholds give three results. Low turns antialiasing off with quality 0, a level
        // between Low and High turns it on with quality 0, and High or above turns it on with
        // quality 2.
        _postFXSettings.GetCamera.AntialiasingQuality =
            Level >= GraphicLevelTypes.High ? HighestQuality : LowestQuality;
        _postFXSettings.GetCamera.Antialiasing = Level > GraphicLevelTypes.Low;
    }

    static void SetRimLight(RimLightSettings rim)
    {
        // The switch is passed as a float, 1 or 0. The remaining values are written even when the
        // light is off.
        Material.SetGlobalFloat("_UseRimLight", rim.UseRimLight ? 1 : 0);
        Material.SetGlobalColor("_RimLightColor", rim.RimLightColor);
        Material.SetGlobalFloat("_RimLightScale", rim.RimLightScale);
        Material.SetGlobalFloat("_RimLightPower", rim.RimLightPower);
        Material.SetGlobalFloat("_RimLightSize", rim.RimLightSize);
        Material.SetGlobalFloat("_RimLightBlend", rim.RimLightBlend);
    }
}
