namespace KorvoGame.CityScene;

using Korvo.Engine;

/// <summary>
/// If the window is narrower than the reference size of the interface, the camera shows more height instead of less
/// width.
/// </summary>
public sealed class CameraFitChanger : Component
{
    static readonly float Reference = UiSpace.ReferenceSize.X / UiSpace.ReferenceSize.Y;

    Camera _camera;

    public static bool IsVerticalFit() => !(Reference > (float)Device.Width / Device.Height);

    protected override void Created()
    {
        _camera = GetComponent<Camera>();
        _camera.GateAspect = Reference;
        UpdateGateFitState();
    }

    protected override void Frame() => UpdateGateFitState();

    void UpdateGateFitState() => _camera.FitsWidth = !IsVerticalFit();
}
