namespace Korvo.Tests.Player;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Tests.UI;

/// <summary>The player's amount of each currency, and what the bar at the top of the screen shows.</summary>
public sealed class CurrencyTests : SignedInFixture
{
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
        Assert.False(Currencies.IsHave("castle", 0));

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
    public void Currency_changes_are_logged_with_a_single_balance_event()
    {
        _services.Start();
        Assert.DoesNotContain(_pair.Log, line => line.Contains("CurrencyChange")); // The sign-in does not count as one.
        _pair.Log.Clear();
        long gold = Currencies.GoldCount; // Its id is "soft".
        Currencies.IncrementalChangeCurrencyItem([CreateCoin("soft", 5), CreateCoin("hard", 1), CreateCoin("wood", 0)]);
        Assert.Equal(
            ["soft;5;", "hard;1;"],
            _pair.Log.Where(line => line.StartsWith("PLAYER_STATE")).Select(line => line[(line.IndexOf('|') + 1)..])
        );
        Assert.StartsWith($"analytics balance {{\"soft\":{gold + 5},", Assert.Single(_services.Calls));
    }

    [Fact]
    public void The_currency_bar_shows_additional_currencies_first_and_none_twice()
    {
        Currencies.Set([CreateCoin("soft", 120), CreateCoin("hard", 3)]);
        Currencies.SetCurrencyList(["plus", "soft", "castle"]); // There is no currency "castle".
        Currencies.SetAdditionalCurrencyList(["soft", "hard"]); // The bar already shows "soft".
        Assert.Equal([("hard", 3), ("plus", 0), ("soft", 120)], Bar());
    }

    [Fact]
    public void The_plus_button_in_the_currency_bar_has_no_limit()
    {
        Currencies.SetCurrencyList(["plus"]);
        Assert.False(Assert.Single(Currencies.DynamicCurrencyList).IsFull);
    }

    [Fact]
    public void A_frozen_currency_bar_ignores_changes_and_shows_the_price_as_already_spent()
    {
        Currencies.Set([CreateCoin("soft", 120), CreateCoin("hard", 3)]);
        Currencies.SetCurrencyList(["plus", "soft"]);
        Currencies.SetAdditionalCurrencyList(["hard"]);
        var price = _pair.GetService<ItemFactory>().GetItem(ItemType.COIN.Of("soft", 50), chance: null);

        Currencies.DisableAutoUpdate([price]);
        Currencies.IncrementalChangeCurrencyItem([CreateCoin("hard", 1)]);
        Assert.Equal([("hard", 3), ("plus", 0), ("soft", 120 - 50)], Bar());
        Assert.Equal(120, Currencies.GoldCount);

        Currencies.EnableAutoUpdate();
        Assert.Equal([("hard", 3 + 1), ("plus", 0), ("soft", 120)], Bar());
    }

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
        var chance = new ChanceShortItemDto
        {
            DropChance = 0.125f,
            MinCount = min,
            MaxCount = max,
        };
        var item = Assert.IsType<PlayerChanceCurrency>(
            _pair.GetService<ItemFactory>().GetItem(ItemType.COIN.Of("soft", min), chance)
        );
        Assert.Equal(12, item.DropChance); // 12.5 per cent, rounded to the even number.
        Assert.Equal(text, item.MinMaxCountString);
        Assert.Equal(shortText, item.MinMaxCountShortString);
        Assert.Equal(isAmountShown, item.ShowCount);
        Assert.Equal(isAmountShown, item.IsShowMinCount);
    }

    long GetCount(string id) => Currencies.GetCurrencyItem(id).Count.Value;

    IEnumerable<(string, long)> Bar() =>
        Currencies.DynamicCurrencyList.Select(currency => (currency.ItemId, currency.Count.Value));

    static InventoryItemDto CreateCoin(string id, long count) =>
        new()
        {
            TemplateId = id,
            Types = ItemType.COIN,
            Count = count,
        };
}
