namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>
/// Shows one of two objects, and runs one of two actions, depending on whether the player can pay a price.
/// </summary>
public class PriceComparerDataView : AbstractDataView, IHasSubject
{
    [Authored("enough"), Optional]
    SceneObject _positioveObject;

    [Authored("short"), Optional]
    SceneObject _negativeObject;

    [Authored("onEnough")]
    ActionList _positioveEvent;

    [Authored("onShort")]
    ActionList _negativeEvent;

    Player _player;
    object _sum;

    /// <summary>
    /// The total price. When it changes, the buttons below ignore taps until the player has had time to read it.
    /// </summary>
    object IHasSubject.Subject => _sum;

    [Inject]
    void Construct(Player player) => _player = player;

    protected override void SetOutput(object obj)
    {
        if (obj is not System.Collections.IList price)
            return;

        var currencies = price.OfType<PlayerCurrency>();
        // The sum of different currencies only tells whether the price has changed.
        _sum = currencies.Sum(currency => (long)currency.ItemCount);

        bool isAffordable = currencies.All(currency =>
            _player.PlayerCurrencies.IsHave(currency.ItemId, currency.ItemCount)
        );
        _positioveObject.OrNull()?.SetActive(isAffordable);
        _negativeObject.OrNull()?.SetActive(!isAffordable);
        var actions = isAffordable ? _positioveEvent : _negativeEvent;
        actions?.Invoke();
    }
}
