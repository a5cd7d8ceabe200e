/*
 * Keeps the volume holder and the camera director that were last announced by signal, and passes
 * the player's post-processing setting on to both. Each of the two signals, and each change of
 * that setting, leads to ApplySettings, which reads the current value again. The signals can
 * therefore arrive in either order.
 */
namespace Korvo.Game.Controllers;

using Korvo.App;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.PostProcess;
using Korvo.Presentation;

/// <summary>Enables or disables post-processing in each scene, according to the player's settings.</summary>
public sealed class PostProcessController(
    ClientSettingsController clientSettingsController,
    GameMessenger gameMessenger
) : IInitializable, IDisposable
{
    CameraDirector _cameraDirector;
    PostProcessData _postProcessData;

    public void Initialize()
    {
        gameMessenger.Subscribe<PostProcessDataInitSignal>(OnScenePostProcessLoaded);
        gameMessenger.Subscribe<CameraDirectorInitSignal>(OnCameraDirectorLoaded);
        clientSettingsController.AddSettingsHandler(OnSettingsChanged);
    }

    public void Dispose()
    {
        gameMessenger.Unsubscribe<PostProcessDataInitSignal>(OnScenePostProcessLoaded);
        gameMessenger.Unsubscribe<CameraDirectorInitSignal>(OnCameraDirectorLoaded);
        clientSettingsController.RemoveSettingsHandler(OnSettingsChanged);
    }

    void OnScenePostProcessLoaded(PostProcessDataInitSignal signal)
    {
        _postProcessData = signal.PostProcessData;
        ApplySettings();
    }

    void OnCameraDirectorLoaded(CameraDirectorInitSignal signal)
    {
        _cameraDirector = signal.CameraDirector;
        ApplySettings();
    }

    /// <summary>
    /// Uses only the type of the setting, as ApplySettings gets the value from the settings
    /// controller.
    /// </summary>
    void OnSettingsChanged(ClientSettingType changedSettings, SettingsValue settingsValue)
    {
        if (changedSettings == ClientSettingType.PostProcessing)
            ApplySettings();
    }

    /// <summary>
    /// Skips a target that has not been announced yet or has been destroyed. If the camera director
    /// comes first, only its camera is set, and the volume follows when its own signal arrives.
    /// </summary>
    void ApplySettings()
    {
        bool enabled = clientSettingsController.GetValueBool(ClientSettingType.PostProcessing);
        if (_postProcessData)
            _postProcessData.SetEnabledStatus(enabled);
        if (_cameraDirector)
            _cameraDirector.UsedCamera.PostProcessing = enabled;
    }
}
