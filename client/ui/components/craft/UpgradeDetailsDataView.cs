namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;

/// <summary>Lets buttons begin and finish the next level of the building that it shows.</summary>
public sealed class UpgradeDetailsDataView : AbstractDataView
{
    CityController _cityController;
    CityHouse _houseData;

    [Inject] void Construct(CityController cityController) => _cityController = cityController;

    protected override void SetOutput(object obj) => _houseData = obj as CityHouse ?? _houseData;

    public void UpgradeClick() => _cityController.UpgradeHouse(_houseData.ID);
    public void FinishUpgradeClick() => _cityController.CompleteUpgradeHouse(_houseData.ID);
}
