/*
 * Tests the currency counts and what is derived from them: log records, the analytics balance and
 * the currency bar. Set gives new totals, while IncrementalChangeCurrencyItem adds signed
 * differences. The bar is made from two lists of ids, and DescribeBar turns it into text whose
 * order is checked too. DisableAutoUpdate freezes the bar while the counts go on changing, and
 * EnableAutoUpdate lets it catch up. The last test covers the display of a possible reward.
 */
namespace Korvo.Tests.Player;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Tests.UI;

/// <summary>The player's amount of each currency, and what the bar at the top of the screen shows.</summary>
public sealed class CurrencyTests : SignedInFixture
{
    const string PlusButton = "plus"; // An entry of the currency bar, for buying more.
    const string ChangeRecord = "PLAYER_STATE GENERAL CurrencyChange|";

    PlayerCurrencies Currencies => _pair.GetService<PlayerCurrencies>();

    [Fact]
    public void Currency_counts_can_be_replaced_or_changed_incrementally()
    {
        Currencies.Set([
            CreateCoin("soft", 100),
            CreateCoin("soft", 120),
            CreateCoin("wood", 5),
            CreateCoin("castle", 5),
            new()
            {
                TemplateId = "food",
                Types = ItemType.COIN,
                Subtypes = ItemType.SPELL,
                Count = 1_000_000,
            },
        ]);
        // The last record of a currency counts. Unknown currencies and spells are ignored.
        Assert.Equal(120, Currencies.GoldCount);
        Assert.Equal(5, GetCount("wood"));
        Assert.Null(Currencies.GetCurrencyItem("castle"));
        Assert.False(Currencies.IsHave("food", 1_000_000));
        // An unknown currency is not available even in an amount of 0, so IsHave does more than
        // compare a missing count as 0.
        Assert.False(Currencies.IsHave("castle", 0));

        // Unlike in Set, records with the same id add up here. The last record has the id of a
        // known currency but another type, so its 9 is not added to the wood.
        Currencies.IncrementalChangeCurrencyItem([
            CreateCoin("soft", -20),
            CreateCoin("soft", 3),
            new()
            {
                TemplateId = "wood",
                Types = ItemType.TOKEN_RARITY,
                Count = 9,
            },
        ]);
        Assert.Equal(120 - 20 + 3, Currencies.GoldCount);
        Assert.Equal(5, GetCount("wood")); // Tokens are not changed in this way.
    }

    [Fact]
    public void Each_currency_change_is_logged()
    {
        // The assertion compares the whole log, so the lines from the sign-in have to go first.
        // The change of 0 for wood must leave no record.
        _pair.Log.Clear();
        Currencies.IncrementalChangeCurrencyItem([CreateCoin("soft", 5), CreateCoin("hard", 1), CreateCoin("wood", 0)]);
        Assert.Equal([ChangeRecord + "soft;5;", ChangeRecord + "hard;1;"], _pair.Log);
    }

    [Fact]
    public void The_first_currencies_after_a_sign_in_are_not_logged_as_changes()
    {
        // Shows that the currencies have arrived. Otherwise the missing log records would prove
        // nothing.
        Assert.True(Currencies.GoldCount > 0);
        Assert.DoesNotContain(_pair.Log, line => line.StartsWith(ChangeRecord));
    }

    [Fact]
    public void Several_currency_changes_send_a_single_balance_event()
    {
        _services.Start();
        long gold = Currencies.GoldCount; // Its id is "soft".
        Currencies.IncrementalChangeCurrencyItem([CreateCoin("soft", 5), CreateCoin("hard", 1), CreateCoin("wood", 0)]);
        // Three records lead to one call, and it carries the new total, not the difference of 5.
        Assert.StartsWith($"analytics balance {{\"soft\":{gold + 5},", Assert.Single(_services.Calls));
    }

    [Fact]
    public void The_currency_bar_shows_additional_currencies_first_and_none_twice()
    {
        Currencies.Set([CreateCoin("soft", 120), CreateCoin("hard", 3)]);
        Currencies.SetCurrencyList([PlusButton, "soft"]);
        Currencies.SetAdditionalCurrencyList(["soft", "hard"]); // "soft" is already in the bar, and keeps its place.
        Assert.Equal(["hard: 3", "plus: 0", "soft: 120"], DescribeBar());
    }

    [Fact]
    public void The_currency_bar_shows_the_plus_button_but_no_unknown_currencies()
    {
        Currencies.Set([CreateCoin("soft", 120)]);
        // Neither "plus" nor "unknown" has a count from Set, but only "plus" stays in the bar,
        // with a count of 0.
        Currencies.SetCurrencyList([PlusButton, "soft", "unknown"]);
        Assert.Equal(["plus: 0", "soft: 120"], DescribeBar());
    }

    [Fact]
    public void The_plus_button_in_the_currency_bar_has_no_limit()
    {
        Currencies.SetCurrencyList([PlusButton]);
        Assert.False(Assert.Single(Currencies.DynamicCurrencyList).IsFull);
    }

    [Fact]
    public void A_frozen_currency_bar_shows_the_price_as_already_spent()
    {
        Currencies.Set([CreateCoin("soft", 120), CreateCoin("hard", 3)]);
        Currencies.SetCurrencyList(["soft", "hard"]);
        var price = _pair.GetService<ItemFactory>().GetItem(ItemType.COIN.Of("soft", 50));

        // The price is taken off the shown amount only: the bar says 70, while the real count
        // stays at 120.
        Currencies.DisableAutoUpdate([price]);
        Assert.Equal([$"soft: {120 - 50}", "hard: 3"], DescribeBar());
        Assert.Equal(120, Currencies.GoldCount);

        // A change of the real counts does not bring the price back.
        Currencies.IncrementalChangeCurrencyItem([CreateCoin("hard", 1)]);
        Assert.Equal([$"soft: {120 - 50}", "hard: 3"], DescribeBar());

        // Nothing was really spent, so the 50 come back. The bar also catches up with the change
        // made while it was frozen: 3 + 1 = 4.
        Currencies.EnableAutoUpdate();
        Assert.Equal(["soft: 120", "hard: 4"], DescribeBar());
    }

    [Fact]
    public void A_frozen_currency_bar_does_not_change()
    {
        Currencies.Set([CreateCoin("soft", 120), CreateCoin("hard", 3)]);
        Currencies.SetCurrencyList(["soft"]);
        Currencies.SetAdditionalCurrencyList(["hard"]);

        // With no price, a difference in the bar could only come from the change below. That
        // change is to "hard", which checks that the additional currencies are frozen as well.
        Currencies.DisableAutoUpdate(itemsToFakeConsume: []);
        Currencies.IncrementalChangeCurrencyItem([CreateCoin("hard", 1)]);
        Assert.Equal(["hard: 3", "soft: 120"], DescribeBar());

        Currencies.EnableAutoUpdate();
        Assert.Equal(["hard: 4", "soft: 120"], DescribeBar());
    }

    [Fact]
    public void Freezing_the_currency_bar_keeps_the_plus_button()
    {
        Currencies.Set([CreateCoin("soft", 120), CreateCoin("hard", 3)]);
        Currencies.SetCurrencyList([PlusButton, "soft"]);
        Currencies.SetAdditionalCurrencyList(["hard"]);

        // The button stands for no currency that the player owns, so it could get lost when the
        // bar is frozen or released. Both must keep it, and in the same place.
        Currencies.DisableAutoUpdate(itemsToFakeConsume: []);
        Assert.Equal(["hard: 3", "plus: 0", "soft: 120"], DescribeBar());

        Currencies.EnableAutoUpdate();
        Assert.Equal(["hard: 3", "plus: 0", "soft: 120"], DescribeBar());
    }

    /// <summary>
    /// A range of 1 to 1 hides the amount. Equal ends above that show a single number, as for 3,
    /// and different ends show both, with spaces around the dash only in the longer text.
    /// </summary>
    [Theory]
    [InlineData(1, 1, "1", "1", false)]
    [InlineData(3, 3, "3", "3", true)]
    [InlineData(1, 4, "1 - 4", "1-4", true)]
    public void A_possible_reward_shows_its_chance_and_the_range_of_its_amount(
        int min,
        int max,
        string text,
        string shortText,
        bool isAmountShown
    )
    {
        SourceContent.LoadTexts("en");
        // 0.125 has an exact binary value, so 12.5 lies precisely between 12 and 13 and the
        // rounding rule decides.
        var chance = new ChanceShortItemDto
        {
            DropChance = 0.125f,
            MinCount = min,
            MaxCount = max,
        };
        // With a chance as the second argument, the factory must return a chance item. IsType
        // demands exactly this class and rejects derived ones.
        var item = Assert.IsType<PlayerChanceCurrency>(
            _pair.GetService<ItemFactory>().GetItem(ItemType.COIN.Of("soft", min), chance)
        );
        Assert.Equal(12, item.DropChance); // 12.5 per cent, rounded to the even number.
        Assert.Equal(text, item.MinMaxCountString);
        Assert.Equal(shortText, item.MinMaxCountShortString);
        Assert.Equal(isAmountShown, item.ShowCount);
        Assert.Equal(isAmountShown, item.IsShowMinCount);
    }

    /// <summary>
    /// Only for known currencies: GetCurrencyItem returns null for others, such as "castle", and
    /// this would then throw.
    /// </summary>
    long GetCount(string id) => Currencies.GetCurrencyItem(id).Count.Value;

    /// <summary>
    /// Evaluated lazily, when the assertion reads it, so it describes the bar at that moment.
    /// </summary>
    IEnumerable<string> DescribeBar() =>
        Currencies.DynamicCurrencyList.Select(currency => $"{currency.ItemId}: {currency.Count.Value}");

    /// <summary>
    /// The count is a total when passed to Set, but a difference, which may be negative, when
    /// passed to IncrementalChangeCurrencyItem.
    /// </summary>
    static InventoryItemDto CreateCoin(string id, long count) =>
        new()
        {
            TemplateId = id,
            Types = ItemType.COIN,
            Count = count,
        };
}
