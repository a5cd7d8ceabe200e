namespace Korvo.Presentation;

using Korvo.App;
using Korvo.Engine;
using Korvo.Game.PostProcess;
using Korvo.UI;

/// <summary>Stops rendering the world while a screen covers it completely.</summary>
public sealed class MainCameraController(ClientSettingsController clientSettingsController)
    : IInitializable,
        IDisposable
{
    Camera _mainCamera;
    bool isCameraEnabled;

    /// <summary>The culling mask of the camera before it was disabled.</summary>
    int oldMask;

    public void Initialize()
    {
        _mainCamera = Camera.Main;
        if (_mainCamera)
        {
            isCameraEnabled = true;
            oldMask = _mainCamera.CullingMask;
        }
        Channel.AddHandler<EnterNodeMessage>(OnEnterNode);
    }

    public void Dispose() => Channel.RemoveHandler<EnterNodeMessage>(OnEnterNode);

    void OnEnterNode(EnterNodeMessage message)
    {
        if (!message.IsScreenNode)
            return;

        // The message comes twice: when the screen starts to open, and when it is completely shown.
        bool hidesWorld = message.Node.IsNeedHideMainCamera;
        if (message.isStarted)
        {
            // The world must be visible while the screen opens, unless the screen covers it at once. It does not if its
            // windows have yet to be created.
            bool coversWorld =
                hidesWorld && message.Node.UsedViews.TrueForAll(view => View.Find(view.Category, view.Name));
            if (!coversWorld)
                SetCameraEnable(true);
        }
        else if (hidesWorld)
        {
            SetCameraEnable(false);
        }
    }

    /// <summary>
    /// Changes only what the camera renders. The camera itself stays enabled, otherwise Camera.Main would not find it.
    /// </summary>
    public void SetCameraEnable(bool isEnabled)
    {
        if (!_mainCamera || isEnabled == isCameraEnabled)
            return;

        isCameraEnabled = isEnabled;
        if (isEnabled)
        {
            _mainCamera.Clear = ClearMode.Color; // As CameraDirector has set it.
            _mainCamera.CullingMask = oldMask;
            return;
        }

        oldMask = _mainCamera.CullingMask;
        _mainCamera.Clear = ClearMode.Nothing;
        _mainCamera.CullingMask = 0;
    }

    /// <summary>
    /// Enables or disables the post-processing of the scene. On the camera, it stays enabled if the player's settings
    /// enable it.
    /// </summary>
    [Unused]
    public void SetPostProcessing(bool newState)
    {
        if (!_mainCamera)
            return;

        if (_mainCamera.Object.GetComponentInChildren<PostProcessVolume>() is { } volume)
            volume.Enabled = newState;
        bool isEnabledInSettings = clientSettingsController.GetValueBool(ClientSettingType.PostProcessing);
        _mainCamera.PostProcessing = newState || isEnabledInSettings;
    }
}
