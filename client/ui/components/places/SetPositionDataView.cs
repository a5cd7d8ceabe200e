namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.City;
using Korvo.Presentation;

/// <summary>Keeps its object above a building. The data contains the key of the building.</summary>
public sealed class SetPositionDataView : AbstractDataView
{
    CityPivotsData _cityPivotsData;
    CameraDirector _cameraDirector;
    CityHouseTooltipPivot _houseTooltipPivot;

    [Inject]
    void Construct(CityPivotsData cityPivotsData, CameraDirector cameraDirector)
    {
        _cityPivotsData = cityPivotsData;
        _cameraDirector = cameraDirector;
    }

    protected override void SetOutput(object obj) =>
        _houseTooltipPivot = obj is string key ? _cityPivotsData.PivotsData.GetValueOrDefault(key) : null;

    // Runs in LateFrame, after the camera has moved. Otherwise the object would be one frame late.
    protected override void LateFrame()
    {
        if (_houseTooltipPivot)
            Object.Rect.MoveOverWorldPoint(_houseTooltipPivot.GetBuildingNamePosition(), _cameraDirector.UsedCamera);
    }
}
