namespace Korvo.DevTools;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Presentation;
using Korvo.Settings;

/// <summary>
/// In the mode for recording videos, the Down key moves the camera away to show the whole city. The Up key or a click
/// returns it.
/// </summary>
public sealed class CityCameraHelper(CameraDirectorCity cameraDirector, VideoProductionMode videoProductionMode)
    : ITickable
{
    const Key CAMERA_PREVIEW_KEY_CODE = Key.Down;
    const Key CAMERA_CITY_KEY_CODE = Key.Up;
    const float PreviewShadowDistance = 150;

    float _lastShadowDistance;
    CameraPointType _lastCameraPointType;

    /// <summary>True as soon as the camera starts to move there.</summary>
    bool IsPreview => cameraDirector.CurrentPoint == CameraPointType.CityPreview;

    public void Tick()
    {
        if (!videoProductionMode.IsVideoProdMode)
            return;

        if (PlayerInput.WasKeyReleased(CAMERA_PREVIEW_KEY_CODE))
        {
            if (IsPreview)
                return;
            ShowPreview();
        }

        bool isReturnRequested = PlayerInput.WasKeyReleased(CAMERA_CITY_KEY_CODE) || PlayerInput.WasPointerPressed;
        if (IsPreview && isReturnRequested)
            LeavePreview();
    }

    void ShowPreview()
    {
        _lastCameraPointType = cameraDirector.CurrentPoint;
        if (_lastCameraPointType == CameraPointType.CityCenter)
            cameraDirector.SaveCurrentPoint(); // The player may have dragged the camera there.

        cameraDirector.MoveToPosition(CameraPointType.CityPreview);
        if (!IsPreview)
            return; // The request was ignored, because the camera is still moving to another point.

        _lastShadowDistance = Shadows.Distance;
        Shadows.Distance = PreviewShadowDistance; // The next scene sets its own distance.
    }

    void LeavePreview()
    {
        if (_lastCameraPointType == CameraPointType.CityCenter)
            cameraDirector.ReturnToSavedPoint(_ => RestoreShadows());
        else
            cameraDirector.MoveToPosition(_lastCameraPointType, _ => RestoreShadows());
    }

    void RestoreShadows() => Shadows.Distance = _lastShadowDistance;
}
