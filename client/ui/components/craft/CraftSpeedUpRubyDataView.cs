/*
 * Checks the incoming price against the player's currencies, then lets SetCount switch the
 * backgrounds and colour the number.
 */
namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>Shows the price for speeding up a craft, in red if the player cannot pay it.</summary>
public sealed class CraftSpeedUpRubyDataView : AbstractDataView
{
    [Authored("enough")]
    SceneObject _countBackNormal;

    [Authored("short")]
    SceneObject _countBackInsufficientFunds;

    [Authored("count")]
    Label _countText;
    Color _normalColor = Color.Parse("FFFFFF");

    [Authored]
    Color _insufficientFundsColor = Color.Parse("FF0000");
    Player _player;

    [Inject]
    void Construct(Player player) => _player = player;

    protected override void SetOutput(object obj)
    {
        // Null or data of another type leaves the last price on display.
        if (obj is not PlayerCurrency price)
            return;
        bool isAffordable = _player.PlayerCurrencies.IsHave(price.ItemId, price.ItemCount);
        SetCount(insufficientFunds: !isAffordable, price.ItemCount);
    }

    /// <summary>
    /// Sets both backgrounds, text and colour on each call, so nothing remains from the previous
    /// price. With insufficientFunds true and a count of 50, "50" appears in
    /// _insufficientFundsColor.
    /// </summary>
    public void SetCount(bool insufficientFunds, long count)
    {
        _countBackNormal.SetActive(!insufficientFunds);
        _countBackInsufficientFunds.SetActive(insufficientFunds);
        _countText.Text = $"{count}";
        _countText.Color = insufficientFunds ? _insufficientFundsColor : _normalColor;
    }
}
