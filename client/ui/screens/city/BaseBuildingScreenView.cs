namespace Korvo.UI;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Presentation;
using Korvo.Settings;
using KorvoGame.CityScene;

/// <summary>The screen of one building. While it is open the camera looks at the building, and the rest of the city is dark.</summary>
public class BaseBuildingScreenView : BaseWindow
{
    const float FlightTime = 0.2f;

    CacheDataController _cacheDataController;
    CameraDirector _cameraDirector;
    IStencilFaderController _stencilFaderController;
    CityView _cityView;
    SpecialReactiveProperty<CameraSettings> _cameraSettings;

    [Inject]
    void Construct(
        CacheDataController cacheDataController, CameraDirector cameraDirector, IStencilFaderController stencilFaderController, CityView cityView,
        SpecialReactiveProperty<CameraSettings> cameraSettings) =>
        (_cacheDataController, _cameraDirector, _stencilFaderController, _cityView, _cameraSettings) =
        (cacheDataController, cameraDirector, stencilFaderController, cityView, cameraSettings);

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        var house = _cacheDataController.GetData<CityHouse>(UIConst.SELECTED_HOUSE_CACHE_NAME);
        _stencilFaderController.ShowFader(_cityView.GetHouseView(house?.Type)?.Object);
        _cameraDirector.SaveCurrentPoint();
        _cameraDirector.MoveToPosition(_cameraSettings.Value.GetPointType(house?.Type, _cameraDirector.CurrentPoint), null, true, FlightTime);
        _gameMessenger.RaiseEvent(new BuildingClickSignal(house));
    }

    protected override void PrepareHide()
    {
        base.PrepareHide();
        _stencilFaderController.HideFader();
        _cameraDirector.ReturnToSavedPoint(null, true, FlightTime);
        _gameMessenger.RaiseEvent(new BuildingClickSignal(null));
    }
}
