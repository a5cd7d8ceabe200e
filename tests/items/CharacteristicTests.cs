/*
 * Checks how a CharacteristicsContainer turns pairs of id and value into displayed text, takes in
 * the values of another container, and starts and ends a comparison. Most tests build containers
 * directly with Set; those about real items first write the table row with SetCharacteristics and
 * then create the gear from it. Describe reduces a list to one string, so a single assertion
 * covers selection, order and format. The last tests apply the same idea to enchantments and count
 * their effects per item type. Config, _pair and the methods that create items are inherited from
 * ItemFixture.
 */
namespace Korvo.Tests.Items;

using System.Globalization;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>How characteristics are listed, added and compared.</summary>
public sealed class CharacteristicTests : ItemFixture
{
    /// <summary>
    /// The lists have an order of their own: in the fourth case the critical hit is given first but
    /// listed after piercing. The scales differ as well: piercing is a fraction, so 0.12 becomes
    /// 12%, while a critical hit of 3 already means 3%. An item shows its speeds as words, and for
    /// move_speed a negative value is the fast one, because less time per distance is better.
    /// </summary>
    [Theory]
    [InlineData(
        "btl_damage:0 btl_damage_min:16 btl_damage_max:20 btl_armor_penetration:0.12",
        "Attack 16-20, Piercing 12%"
    )]
    [InlineData(
        "btl_damage:0 btl_damage_min:4 btl_damage_max:7 btl_attack_speed:4 btl_critical:3",
        "Attack 4-7, Attack speed Fast, Critical hit 3%"
    )]
    [InlineData(
        "btl_damage:0 btl_damage_min:26 btl_damage_max:42 btl_attack_speed:-2",
        "Attack 26-42, Attack speed Slow"
    )]
    [InlineData("btl_critical:5 btl_armor_penetration:0.06", "Piercing 6%, Critical hit 5%")]
    [InlineData(
        "hp:120 btl_armor:6 btl_critical:3 move_speed:-0.5",
        "Health 120, Defence 6, Critical hit 3%, Speed Fast"
    )]
    public void An_item_lists_the_characteristics_it_gives(string given, string listed)
    {
        // The row has to be written before the gear is created from it. The text holds pairs of
        // id:value with exactly one space between them; a second space would yield a piece without
        // a value, and parsing would throw.
        SetCharacteristics("sword", given);
        Assert.Equal(listed, Describe(CreateGear("sword").CharacteristicsContainer.ExcludeDefault));
    }

    [Fact]
    public void Characteristics_that_are_unknown_default_or_hidden_are_kept_but_not_listed()
    {
        var set = Set(
            ("luck", 5), // Unknown.
            ("btl_critical", 0), // The default.
            ("move_speed", 4), // The seconds for 10 cells.
            ("hp", 10),
            ("btl_heal", 1),
            ("btl_armor", 2)
        );
        set.ForceHide(["btl_heal"]);
        // Speed is 10 cells / 4 seconds = 2.5 per second. Three of the six entries are left out,
        // each for a different reason, and both lists must agree on that.
        Assert.Equal("Health 10, Defence 2, Speed 2.5/s", Describe(set.ExcludeDefault));
        Assert.Equal("Health 10, Defence 2, Speed 2.5/s", Describe(set.FirstSix));
        // Being left out of the lists does not remove an entry: it can still be read by its id.
        Assert.Equal(5, set.GetStat("luck").IntValue);
    }

    [Fact]
    public void A_small_card_lists_three_characteristics_even_if_they_are_hidden_elsewhere()
    {
        var set = Set(
            ("luck", 5), // Unknown, so no list shows it.
            ("btl_critical", 0), // The default, which is not shown either.
            ("move_speed", 4),
            ("hp", 10),
            ("btl_heal", 1),
            ("btl_armor", 2)
        );
        // Healing is hidden and yet comes first on the small card. As it takes one of the three
        // places, Speed no longer fits.
        set.ForceHide(["btl_heal"]);
        var smallCard = set.FirstFour; // Three, despite the name.
        Assert.Equal("Healing 1, Health 10, Defence 2", Describe(smallCard));
    }

    [Fact]
    public void A_new_list_of_characteristics_replaces_all_others()
    {
        var set = Set(("luck", 5), ("hp", 10), ("btl_armor", 2));
        // With additive set to false, luck and armour must be gone from All as well, not just from
        // the displayed list.
        set.Set(Config, [new() { Id = "hp", Value = 7 }], additive: false);
        Assert.Equal("Health 7", Describe(set.NotHidden));
        Assert.Single(set.All);
    }

    [Fact]
    public void The_attack_is_composed_of_its_minimum_and_maximum()
    {
        var hero = Set(("btl_damage", 0), ("btl_damage_min", 10));
        // A part that was not given counts as 0, here the maximum.
        Assert.Equal([10, 0], hero.GetStat("btl_damage").IntValuesArray);

        // The minimum exists on both sides and is summed, while the maximum is new to the hero and
        // is taken over as it is.
        hero.Add(Set(("btl_damage_min", 1), ("btl_damage_max", 20)));
        Assert.Equal([10 + 1, 20], hero.GetStat("btl_damage").IntValuesArray);

        // The minimum and the maximum are not listed separately.
        Assert.Equal("Attack 11-20", Describe(hero.ExcludeDefault));
        Assert.Equal("Attack 11-20", Describe(hero.NotHidden));
    }

    /// <summary>
    /// There is no table row for "luck" and so no format, which means that the value must come out
    /// without rounding.
    /// </summary>
    [Fact]
    public void A_characteristic_without_a_format_shows_its_exact_value() =>
        Assert.Equal("1.234", Set(("luck", 1.234f)).GetStat("luck").FormattedValue);

    [Fact]
    public void A_characteristic_that_is_composed_of_itself_keeps_its_value()
    {
        // The row now names itself as its own part. Resolving it must come to an end and leave the
        // 2 neither doubled nor lost.
        Config.Characteristics["btl_armor"].DependsOnCharacteristics = "btl_armor";
        Assert.Equal("Defence 2", Describe(Set(("btl_armor", 2)).NotHidden));
    }

    [Fact]
    public void Adding_an_item_raises_the_heros_characteristics_and_brings_new_ones()
    {
        var hero = Set(("hp", 100));
        var item = Set(("hp", 5), ("btl_armor", 2));
        hero.Add(item);
        Assert.Equal("Health 105, Defence 2", Describe(hero.ExcludeDefault));
    }

    /// <summary>This is deliberate. The other lists contain those of the item, too.</summary>
    [Fact]
    public void NotHidden_lists_only_the_heros_own_characteristics_after_adding_an_item()
    {
        var hero = Set(("hp", 100));
        var item = Set(("hp", 5), ("btl_armor", 2));
        hero.Add(item);
        Assert.Equal("Health 105", Describe(hero.NotHidden));
    }

    /// <summary>
    /// FormattedCompareResult gives only the size of the difference; its direction is found in
    /// IsCompareResultBetter. A critical hit that drops from 5 to 2.5 therefore shows "2.5%"
    /// together with false. Equal values give an empty text and an inactive comparison.
    /// </summary>
    [Theory]
    [InlineData("hp", 10, 14, "4", true)]
    [InlineData("btl_critical", 5, 2.5f, "2.5%", false)]
    [InlineData("btl_attack_speed", 0, 1, "0.1/s", true)] // 10 is one hit per second.
    [InlineData("move_speed", 5, 4, "0.5/s", true)] // Stored as the seconds for 10 cells: 10 / 4 - 10 / 5.
    [InlineData("btl_armor", 3, 3, "", false)]
    [InlineData("luck", 1, 3, "2", false)] // Without a table row, less counts as better.
    public void Differences_are_calculated_from_the_displayed_values(
        string id,
        float own,
        float other,
        string difference,
        bool isBetter
    )
    {
        var set = Set((id, own));
        set.AddCompareContainer(Set((id, other)), isNeedShowCompareValuesAsResultValues: false);
        var stat = set.GetStat(id);
        Assert.Equal(difference, stat.FormattedCompareResult);
        Assert.Equal(isBetter, stat.IsCompareResultBetter);
        Assert.Equal(own != other, stat.IsCompareActive);
    }

    /// <summary>
    /// For speed the sign follows the displayed value and not the stored one: going from 5 to 4
    /// seconds is 10 / 4 - 10 / 5 = +0.5. In the last case 10 / 101 is about 0.099 and is displayed
    /// as 0.1, the same as 10 / 100. The minus is the typographic character, not a hyphen.
    /// </summary>
    [Theory]
    [InlineData(5, 4, "+0.5/s")]
    [InlineData(4, 5, "−0.5/s")]
    [InlineData(100, 101, "")] // Both are 0.1 cells per second.
    public void A_difference_has_no_sign_if_the_displayed_values_are_equal(float own, float other, string difference)
    {
        var set = Set(("move_speed", own));
        set.AddCompareContainer(Set(("move_speed", other)), isNeedShowCompareValuesAsResultValues: false);
        Assert.Equal(difference, set.GetStat("move_speed").SignedCompareResult);
    }

    [Fact]
    public void A_comparison_lists_the_characteristics_of_both_items_until_it_ends()
    {
        var worn = Set(("hp", 10));
        var other = Set(("btl_attack_speed", 1), ("btl_heal", 7));

        // What the worn item lacks is listed with the value of the other one.
        worn.AddCompareContainer(other, isNeedShowCompareValuesAsResultValues: true);
        Assert.Equal("Healing 7, Health 10, Attack speed 0.1/s", Describe(worn.NotHidden));
        Assert.Equal("Healing 7, Health 10, Attack speed 0.1/s", Describe(worn.ExcludeDefault));

        // Each is missing in one of the items, so the difference is its whole value. It has no sign.
        Assert.Equal(["7", "10", "0.1/s"], worn.NotHidden.Select(stat => stat.FormattedCompareResult));

        // Ending the comparison must also remove the entries that only the other item had, so the
        // worn item is left with its own single one.
        worn.ClearCompareValues();
        Assert.Equal("Health 10", Describe(worn.NotHidden));
        Assert.Single(worn.All);
    }

    [Fact]
    public void An_attack_is_listed_as_a_range_but_compared_by_its_minimum()
    {
        SetCharacteristics("sword", "btl_damage:0 btl_damage_min:13 btl_damage_max:19");
        var sword = CreateGear("sword").CharacteristicsContainer;
        // Set without arguments gives an empty container, so all that is listed below comes from
        // the sword.
        var emptyHand = Set();

        // During the comparison, the empty hand is listed with the attack of the sword.
        emptyHand.AddCompareContainer(sword, isNeedShowCompareValuesAsResultValues: true);
        Assert.Equal("Attack 13-19", Describe(emptyHand.ExcludeDefault));
        // The range 13-19 is reduced to its minimum here: 13 against nothing gives 13.
        Assert.Equal("13", Assert.Single(emptyHand.NotHidden).FormattedCompareResult);

        emptyHand.ClearCompareValues();
        Assert.Empty(emptyHand.All);
    }

    /// <summary>
    /// This is deliberate: the two share their lists of values, and callers create the other one only for the
    /// comparison.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_end_of_a_comparison_also_clears_the_other_container(bool isNeedShowCompareValuesAsResultValues)
    {
        var worn = Set(("hp", 10));
        var other = Set(("btl_damage", 0), ("btl_damage_min", 13), ("btl_damage_max", 19), ("btl_armor", 7));
        worn.AddCompareContainer(other, isNeedShowCompareValuesAsResultValues);
        worn.ClearCompareValues();
        // The four entries stay in the other container, but their lists of values are empty. Code
        // that needs that container after the comparison has to create it anew.
        Assert.Equal(4, other.All.Count);
        Assert.All(other.All.Values, stat => Assert.Empty(stat.Values));
    }

    /// <summary>
    /// Health appears in both forms: a fixed 30 without a plus and a range of 120-180 with one. The
    /// plus thus depends on the kind of value, not on the characteristic.
    /// </summary>
    [Theory]
    [InlineData("ench_ward_2", "Health 30, Defence +6-10")] // By design, only ranges have a plus.
    [InlineData("ench_owl", "Critical hit +3-6%")]
    [InlineData("ench_phoenix", "Health +120-180")]
    public void An_enchantment_lists_the_ranges_of_its_characteristics(string id, string ranges) =>
        Assert.Equal(ranges, Describe(((EnchantmentItem)CreateItem(ItemType.ENCHANT_ITEM, id)).Characteristics));

    [Theory]
    [InlineData("ench_ward_2", 4)] // For four kinds of helmets.
    [InlineData("ench_phoenix", 3)] // For three kinds of armour.
    public void An_enchantment_for_three_or_more_item_types_has_a_separate_effect_for_each(string id, int itemTypes)
    {
        var effects = ((EnchantmentItem)CreateItem(ItemType.ENCHANT_ITEM, id)).EffectsList;
        Assert.Equal(itemTypes, effects.Count);
        // IsNotType compares the exact type, so this excludes the merged effect that an
        // enchantment for two item types gets in the next test.
        Assert.All(effects, effect => Assert.IsNotType<EnchantmentEffectMerged>(effect));
    }

    [Fact]
    public void An_enchantment_with_a_perk_for_two_item_types_has_a_single_effect()
    {
        var item = (EnchantmentItem)CreateItem(ItemType.ENCHANT_ITEM, "ench_owl"); // For hats and hoods.
        // Single and IsType return what they check, so one line proves that there is one effect,
        // that it is merged, and gives access to its second item type.
        var effect = Assert.IsType<EnchantmentEffectMerged>(Assert.Single(item.EffectsList));
        Assert.Equal("hood", effect.ItemTypeLocalization2);
    }

    /// <summary>Sets the characteristics of an item in the tables.</summary>
    void SetCharacteristics(string piece, string stats) =>
        Config.ArtifactsMap[GetId(piece)].Parameters = [
            .. stats
                .Split(' ')
                .Select(stat => stat.Split(':'))
                .Select(stat => new CharacteristicModel
                {
                    Id = stat[0],
                    Value = float.Parse(stat[1], CultureInfo.InvariantCulture),
                }),
        ];

    /// <summary>
    /// Builds a container from bare values without creating an item, which also allows ids that the
    /// tables do not know, such as "luck". Names and formats still come from the fixture's Config,
    /// so changes to its rows take effect here.
    /// </summary>
    CharacteristicsContainer Set(params (string Id, float Value)[] stats) =>
        new(
            Config,
            _pair.GetService<Formulas>(),
            [.. stats.Select(stat => new CharacteristicModel { Id = stat.Id, Value = stat.Value })],
            false,
            false
        );

    /// <summary>
    /// Keeps the order of the list, so a wrong order fails a test just like a wrong value. An empty
    /// list gives an empty string.
    /// </summary>
    static string Describe(List<CharacteristicItem> stats) =>
        string.Join(", ", stats.Select(stat => $"{stat.NameLocalized} {stat.FormattedValue}"));
}
