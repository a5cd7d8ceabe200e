namespace Korvo.UI.Window;

using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.GameInput.Raycast;
using KorvoGame.CityScene;

/// <summary>The main screen, over the town. While it is shown, a tap on a building opens that.</summary>
public sealed class CityWindow : BaseWindow
{
    RaycastController _raycastController;
    CityView _cityView;
    CityController _cityController;

    [Inject]
    void Construct(RaycastController raycastController, CityView cityView, CityController cityController) =>
        (_raycastController, _cityView, _cityController) = (raycastController, cityView, cityController);

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        _raycastController.OnClick += OnCityClick;
    }

    protected override void PrepareHide()
    {
        _raycastController.OnClick -= OnCityClick;
        base.PrepareHide();
    }

    protected override void Destroyed()
    {
        if (_raycastController is not null) _raycastController.OnClick -= OnCityClick;
        base.Destroyed();
    }

    void OnCityClick(RaycastObj hit)
    {
        if (hit?.transform.Object.GetUp<CityHouseView>() is not { } view) return;
        if (_cityView.CreatedHouses.FirstOrDefault(created => created.Value.BuildingScript == view).Key is { } type) _cityController.ClickHouseByType(type);
    }
}
