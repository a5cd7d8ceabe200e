/*
 * Switches a list of objects off while the graphics level is 0, and on at other levels.
 * Subscribing in Started also delivers the current level, so the objects get their state without
 * waiting for a change. Destroyed removes the same handler.
 */
namespace KorvoGame.CityScene;

using Korvo.App;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>Disables its objects at the lowest graphics level.</summary>
public sealed class QualitySettingObjectDisabler : Component
{
    [Authored("objects")]
    List<SceneObject> _gameObjectsBlackList = [];
    ClientSettingsController _settings;

    [Inject]
    void Construct(ClientSettingsController settings) => _settings = settings;

    protected override void Started() =>
        _settings?.SubscribeOnSettings(ClientSettingType.GraphicsLevel, OnSettingsChanged);

    protected override void Destroyed() => _settings?.UnsubscribeOnSettings(OnSettingsChanged);

    void OnSettingsChanged(ClientSettingType type, SettingsValue value)
    {
        // The handler is called for other settings too, whose values must not be read as a
        // graphics level.
        if (type == ClientSettingType.GraphicsLevel)
            SetupBlackListObjectsActivity(value.IntValue != 0);
    }

    void SetupBlackListObjectsActivity(bool isActive)
    {
        // An empty entry is only logged, so the objects after it are still switched.
        foreach (var listed in _gameObjectsBlackList)
            if (listed)
                listed.SetActive(isActive);
            else
                VantorLog.LogError(
                    LogCategory.RESOURCE_SYSTEM,
                    $"QualitySettingObjectDisabler {Object.Name}. gameObjectsBlackList has null item"
                );
    }
}
