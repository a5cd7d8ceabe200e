namespace KorvoGame.CityScene;

using Korvo.Engine;

/// <summary>
/// In a window that is narrower than the one that the interface is made for, the camera sees more height instead of
/// less width.
/// </summary>
public sealed class CameraFitChanger : Component
{
    static readonly float Reference = UiSpace.Reference.X / UiSpace.Reference.Y;

    Camera _camera;

    public static bool IsVerticalFit() => !(Reference > (float)Device.Width / Device.Height);

    protected override void Created()
    {
        _camera = Get<Camera>();
        _camera.GateAspect = Reference;
        UpdateGateFitState();
    }

    protected override void Frame() => UpdateGateFitState();

    void UpdateGateFitState() => _camera.FitsWidth = !IsVerticalFit();
}
