namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;

/// <summary>Handles the buttons that start and finish the upgrade of a building.</summary>
public sealed class UpgradeDetailsDataView : AbstractDataView
{
    CityController _cityController;
    CityHouse _houseData;

    /// <summary>The buttons that work only in the city.</summary>
    [Authored("deeds")]
    Transform _cityButtons;

    /// <param name="cityController">Null in a battle, where recipes can be viewed too.</param>
    [Inject]
    void Construct(CityController cityController = null) => _cityController = cityController;

    protected override void Created()
    {
        base.Created();
        _cityButtons.Object.SetActive(_cityController != null);
    }

    protected override void SetOutput(object obj) => _houseData = obj as CityHouse ?? _houseData;

    [Unused]
    public void UpgradeClick() => _cityController.UpgradeHouse(_houseData.ID);

    public void FinishUpgradeClick() => _cityController.CompleteUpgradeHouse(_houseData.ID);
}
