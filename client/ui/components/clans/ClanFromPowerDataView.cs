/*
 * Compares the power of the player's deck with the power that a found clan requires, and picks one
 * of two label colours. Other data leaves the colour unchanged.
 */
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
        if (obj is not SearchedClanEntity clan)
            return;
        // Equal power is enough: if 500 is required, 499 is too weak and 500 is not.
        bool isTooWeak = _unitStorage.UnitsPowerForDeck < clan.FromPower;
        _fromPowerText.Color = isTooWeak ? _notEnoughPowerColor : _enoughPowerTextColor;
    }
}
