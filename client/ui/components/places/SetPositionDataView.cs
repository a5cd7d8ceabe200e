namespace Korvo.UI;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.City;
using Korvo.Presentation;

/// <summary>Keeps its object, which hangs at the lower left corner of the canvas, over the building that the data name.</summary>
public sealed class SetPositionDataView : AbstractDataView
{
    CityPivotsData _cityPivotsData;
    CameraDirector _cameraDirector;
    SpecialReactiveProperty<SceneCanvas> _sceneCanvas;
    CityHouseTooltipPivot _houseTooltipPivot;

    [Inject]
    void Construct(CityPivotsData cityPivotsData, CameraDirector cameraDirector, SpecialReactiveProperty<SceneCanvas> sceneCanvas) =>
        (_cityPivotsData, _cameraDirector, _sceneCanvas) = (cityPivotsData, cameraDirector, sceneCanvas);

    protected override void SetOutput(object obj) => _houseTooltipPivot = obj is string key ? _cityPivotsData.PivotsData.GetValueOrDefault(key) : null;

    // Late, so that it does not lag a frame behind a camera that moves.
    protected override void LateFrame()
    {
        if (!_houseTooltipPivot) return;
        var seen = _cameraDirector.UsedCamera.WorldToViewport(_houseTooltipPivot.GetBuildingNamePosition());
        Object.Rect.AnchoredPosition = new Vector2(seen.X, seen.Y) * _sceneCanvas.Value.CanvasTransform.Size;
    }
}
