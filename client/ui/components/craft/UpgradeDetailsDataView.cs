namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;

/// <summary>Lets buttons begin and finish the next level of the building that it shows.</summary>
public sealed class UpgradeDetailsDataView : AbstractDataView
{
    CityController _cityController;
    CityHouse _houseData;

    /// <summary>What only the town can do.</summary>
    [Authored("deeds")]
    Transform _deeds;

    /// <param name="cityController">There is none in an arena, where recipes can be looked at too.</param>
    [Inject]
    void Construct(CityController cityController = null) => _cityController = cityController;

    protected override void Created()
    {
        base.Created();
        _deeds.Object.SetActive(_cityController != null);
    }

    protected override void SetOutput(object obj) => _houseData = obj as CityHouse ?? _houseData;

    [Unused]
    public void UpgradeClick() => _cityController.UpgradeHouse(_houseData.ID);

    public void FinishUpgradeClick() => _cityController.CompleteUpgradeHouse(_houseData.ID);
}
