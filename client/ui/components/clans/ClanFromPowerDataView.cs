namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Social;

/// <summary>Colours the power that a clan requires, by whether the player has enough.</summary>
public sealed class ClanFromPowerDataView : AbstractDataView
{
    [Authored]
    Label _fromPowerText;

    [Authored("less")]
    Color _notEnoughPowerColor;

    [Authored("enough")]
    Color _enoughPowerTextColor;
    UnitStorage _unitStorage;

    [Inject]
    void Construct(UnitStorage unitStorage) => _unitStorage = unitStorage;

    protected override void SetOutput(object obj)
    {
        if (obj is SearchedClanEntity clan)
            _fromPowerText.Color =
                _unitStorage.UnitsPowerForDeck < clan.FromPower ? _notEnoughPowerColor : _enoughPowerTextColor;
    }
}
