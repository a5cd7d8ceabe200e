namespace KorvoGame.CityScene;

using Korvo.Engine;

/// <summary>
/// Keeps the visible width of the scene if the window is narrower than the interface's reference size. The camera then
/// shows more height.
/// </summary>
public sealed class CameraFitChanger : Component
{
    static readonly float ReferenceAspect = UiSpace.ReferenceSize.X / UiSpace.ReferenceSize.Y;

    Camera _camera;

    public static bool IsVerticalFit() => !(ReferenceAspect > (float)Device.Width / Device.Height);

    protected override void Created()
    {
        _camera = GetComponent<Camera>();
        _camera.GateAspect = ReferenceAspect;
        UpdateGateFitState();
    }

    protected override void Frame() => UpdateGateFitState();

    void UpdateGateFitState() => _camera.FitsWidth = !IsVerticalFit();
}
