/*
 * Checks what HeroRules computes for a hero from the tables, the configuration and the items he
 * wears. Each test fills a PlayerUnitDto, passes it to UpdateHero and reads the results from the
 * same object, because UpdateHero writes them there. xUnit creates a new instance of the class for
 * each test case, so a test can add runes or enchantments to _config without changing it for the
 * others.
 */
namespace Korvo.Tests.Protocol;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;

public sealed class HeroRulesTests
{
    /// <summary>
    /// Without stars a hero may reach level 3, with one star level 9, but the level rows end at 4,
    /// so either table can set the limit. The price of a level stands in the row of the current
    /// level, that of a rarity in the row it leads to.
    /// </summary>
    readonly ServerTables _tables = new()
    {
        Heroes =
        [
            new()
            {
                Id = "hloin",
                VisualId = "hloin",
                Role = "warrior",
                Perks = ["shout"],
                Parameters = [CreateCharacteristic("hp", 100), CreateCharacteristic("move_speed", 5)],
                Growth = [CreateCharacteristic("hp", 10)],
            },
        ],
        HeroLevels =
        [
            new()
            {
                Level = 3,
                ExpNeed = 50,
                Price = new() { Id = "soft", Value = 7 },
            },
            new() { Level = 4 },
        ],
        HeroRarities =
        [
            new() { Rarity = Rarity.Common, Strength = 1 },
            new()
            {
                Rarity = Rarity.Uncommon,
                Strength = 1.5f,
                TokenCount = 10,
                Price = new() { Id = "soft", Value = 500 },
            },
        ],
        HeroStars =
        [
            new() { MaxLevel = 3, Strength = 1 },
            new()
            {
                Star = 1,
                MaxLevel = 9,
                Strength = 2,
                Opens = ArtifactSlot.AMULET,
            },
        ],
        FactionGains = { [FactionType.Faction_B] = [CreateCharacteristic("btl_critical", 3)] },
    };

    readonly DynamicConfig _config = new()
    {
        UnitRolesSubroles = [new() { Id = "warrior" }, new() { Id = "guardian" }],
        UnitPerks = [new() { Id = "shout" }, new() { Id = "rime" }, new() { Id = "rekindle" }],
        ItemArtifacts =
        [
            new()
            {
                ID = "mace",
                Level = 4,
                Slot = ArtifactSlot.MAIN_HAND,
                UnitRole = "guardian",
                Parameters =
                [
                    CreateCharacteristic("hp", 20),
                    CreateCharacteristic("btl_armor", 4),
                    CreateCharacteristic("btl_damage", 0),
                ],
                PerkTemplates = [new() { Id = "thunder" }],
            },
            new()
            {
                ID = "mail",
                Level = 4,
                Slot = ArtifactSlot.BODY,
            },
        ],
    };

    /// <summary>
    /// Static, because the field initializers above call it, and C# does not let them call instance
    /// methods.
    /// </summary>
    static CharacteristicModel CreateCharacteristic(string id, float value) => new() { Id = id, Value = value };

    [Fact]
    public void Hero_stats_and_limits_depend_on_level_stars_rarity_and_items()
    {
        var hero = new PlayerUnitDto
        {
            TemplateId = "hloin",
            Level = 3,
            Star = 1,
            Rarity = Rarity.Uncommon,
        };
        // The item's Id, not its TemplateId, comes back as FromArtifactId of the perk that the
        // mace brings.
        HeroRules.UpdateHero(hero, [new() { Id = "1", TemplateId = "mace" }], _tables, _config);

        const float atLevel3 = 100 + 2 * 10;
        const float rarityFactor = 1.5f;
        const float starFactor = 2;
        const float ofMace = 20;
        // 120 * 1.5 * 2 = 360, and the 20 of the mace come last, giving 380. Added before the
        // factors, they would give 420.
        const float health = atLevel3 * rarityFactor * starFactor + ofMace;
        // The order counts, too. The move speed stays at 5, so the factors of rarity and star do
        // not apply to it, and btl_damage is not listed because it is 0.
        Assert.Equal(
            [("hp", health), ("move_speed", 5), ("btl_armor", 4)],
            hero.CalculateParameters.Select(x => (x.Id, x.Value))
        );
        // He does no damage, so his power is 380 * (1 + 4 / 40) / 18: only health, increased by armour.
        Assert.Equal(23, hero.Rating);

        // The mace brings the role and the second perk.
        Assert.Equal("guardian", hero.UnitRole.Id);
        Assert.Equal([("shout", null), ("thunder", "1")], hero.UnitPerks.Select(x => (x.Id, x.FromArtifactId)));

        // One star raises the highest level to 9, and opens the slot for an amulet.
        Assert.False(hero.IsMaxLevel);
        Assert.Equal(7, hero.LevelUpPrice.Value);
        Assert.Equal(50, hero.ExpNeed);
        Assert.True(hero.IsMaxRarity);
        Assert.True(hero.IsMaxStar);
        Assert.True(hero.IsCauUseAmulet);
        Assert.False(hero.IsCanUseRing);
    }

    /// <summary>
    /// Both items have level 4, so additions of level 3 work and those of level 2 do not. Common
    /// rarity and no stars give factors of 1, so the health is 170 or 140.
    /// </summary>
    [Theory]
    [InlineData(3, 120 + 20 + 30, "shout rime thunder rekindle")] // the hero, his mace and the enchantment
    [InlineData(2, 120 + 20, "shout thunder")]
    public void Runes_and_enchantments_work_in_items_up_to_one_level_above_them(int level, float health, string working)
    {
        // The effect is for a guardian. The hero himself is a warrior and has that role only
        // through the mace.
        _config.RuneTemplate.Add(
            new()
            {
                Id = "frost",
                Level = level,
                Faction = FactionType.Faction_B,
                Effects = [new() { UnitRole = "guardian", Perks = ["rime"] }],
            }
        );
        _config.EnchantmentTemplates.Add(
            new()
            {
                Id = "phoenix",
                Level = level,
                Faction = FactionType.Faction_A,
                Perk = "rekindle",
            }
        );
        List<InventoryItemDto> worn =
        [
            new() { Id = "1", TemplateId = "mace" },
            new() { Id = "2", TemplateId = "mail" },
        ];
        // Customization is not assigned here, so InventoryItemDto has to create it itself.
        worn[0].Customization.Rune = new() { Id = "frost" };
        worn[1].Customization.Enchantment = new()
        {
            Id = "phoenix",
            Characteristics = [new() { Id = "hp", Value = 30 }],
        };
        var hero = new PlayerUnitDto
        {
            TemplateId = "hloin",
            Level = 3,
            Rarity = Rarity.Common,
        };

        HeroRules.UpdateHero(hero, worn, _tables, _config);
        Assert.Equal(health, hero.CalculateParameters[0].Value);
        // Expected for both levels: a rune whose perk does not work still gives the hero its
        // faction and the gain that belongs to it.
        Assert.Equal(FactionType.Faction_B, hero.Faction);
        Assert.Equal(3, hero.CalculateParameters[^1].Value); // the critical hits of this faction

        // All perks are shown, even if they have no effect.
        Assert.Equal(4, hero.UnitPerks.Count);
        // The names are joined into one text, so their order counts: the hero's own perk, then the
        // rune's before that of the mace, and the enchantment's last.
        Assert.Equal(working, string.Join(' ', HeroRules.GetActivePerks(hero, worn, _config).Select(perk => perk.Id)));
    }

    /// <summary>
    /// With one star the limit is 9, but no row follows level 4, so the tables stop him there. At
    /// level 3 only the stars can stop him.
    /// </summary>
    [Theory]
    [InlineData(3, 0, true)] // the limit of his stars
    [InlineData(4, 1, true)] // the highest level of all
    [InlineData(3, 1, false)]
    public void The_highest_level_depends_on_the_stars_and_on_the_tables(int level, int stars, bool isMax)
    {
        var hero = CreateCommonHero(level, stars);
        Assert.Equal(isMax, hero.IsMaxLevel);
        Assert.NotNull(hero.LevelUpPrice); // The last level has no price in the tables, but the client expects one.
    }

    [Theory]
    [InlineData(3, 0)] // the highest level without a star
    [InlineData(3, 1)] // With a star, he can reach a higher level.
    [InlineData(4, 1)] // the highest level of all
    public void A_common_hero_can_become_uncommon_at_any_level(int level, int stars)
    {
        var hero = CreateCommonHero(level, stars);
        var uncommon = _tables.HeroRarities.Find(row => row.Rarity == Rarity.Uncommon);
        Assert.False(hero.IsMaxRarity);
        Assert.Equal(uncommon.TokenCount, hero.UpgradeRarityTokenCount);
        Assert.Equal(uncommon.Price.Value, hero.RarityUpPrice.Value);
    }

    /// <summary>
    /// He wears nothing, so the results depend only on his level, his stars and the tables.
    /// </summary>
    PlayerUnitDto CreateCommonHero(int level, int stars)
    {
        var hero = new PlayerUnitDto
        {
            TemplateId = "hloin",
            Level = level,
            Star = stars,
            Rarity = Rarity.Common,
            IsAvailable = true,
        };
        HeroRules.UpdateHero(hero, [], _tables, _config);
        return hero;
    }
}
