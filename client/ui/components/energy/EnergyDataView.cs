namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.ItemRequests;

/// <summary>
/// Colours an amount of energy. Negative amounts are costs, and get the warning colour if the player cannot pay them.
/// </summary>
public sealed class EnergyDataView : AbstractDataView
{
    [Authored("colors")]
    ColorSwitchComponent _colorSwitch;
    ItemRequestsStorage _itemRequestsStorage;

    [Inject]
    void Construct(ItemRequestsStorage itemRequestsStorage) => _itemRequestsStorage = itemRequestsStorage;

    protected override void SetOutput(object obj)
    {
        if (obj is not int energy)
            return;

        bool isCost = energy < 0;
        if (!isCost || _itemRequestsStorage.CurrentEnergy >= -energy)
            _colorSwitch.SetPositiveColor();
        else
            _colorSwitch.SetNegativeColor();
    }
}
