namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.City;
using Korvo.Presentation;

/// <summary>
/// Keeps its object over the building that the data name.
/// </summary>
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

    // Late, so that it does not lag a frame behind a camera that moves.
    protected override void LateFrame()
    {
        if (_houseTooltipPivot)
            Object.Rect.StandOver(_houseTooltipPivot.GetBuildingNamePosition(), _cameraDirector.UsedCamera);
    }
}
