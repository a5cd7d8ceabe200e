namespace Korvo.Tests.Protocol;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;

public sealed class HeroRulesTests
{
    readonly ServerTables _tables = new()
    {
        Heroes = [new()
        {
            Id = "hloin", VisualId = "hloin", Role = "warrior", Perks = ["shout"], Parameters = [Of("hp", 100), Of("move_speed", 5)], Growth = [Of("hp", 10)]
        }],
        HeroLevels = [new() { Level = 3, ExpNeed = 50, Price = new() { Id = "soft", Value = 7 } }, new() { Level = 4 }],
        HeroRarities = [new() { Rarity = Rarity.Common, Strength = 1 }, new()
        {
            Rarity = Rarity.Uncommon, Strength = 1.5f, TokenCount = 10, Price = new() { Id = "soft", Value = 500 }
        }],
    };

    readonly DynamicConfig _config = new()
    {
        UnitRolesSubroles = [new() { Id = "warrior" }, new() { Id = "guardian" }],
        UnitPerks = [new() { Id = "shout" }, new() { Id = "other" }],
    };

    static CharacteristicModel Of(string id, float value) => new() { Id = id, Value = value };

    [Fact]
    public void Level_rarity_and_items_make_the_hero()
    {
        var hero = new PlayerUnitDto { TemplateId = "hloin", Level = 3, Rarity = Rarity.Uncommon };
        var mace = new ItemArtifactDTO
        {
            Slot = ArtifactSlot.MAIN_HAND, UnitRole = "guardian",
            Parameters = [Of("hp", 20), Of("btl_armor", 4), Of("btl_damage", 0)], PerkTemplates = [new() { Id = "thunder" }]
        };
        HeroRules.Apply(hero, [mace], _tables, _config, maxLevel: 5);
        Assert.Equal([("hp", 200), ("move_speed", 5), ("btl_armor", 4)], hero.CalculateParameters.Select(x => (x.Id, x.Value)));
        Assert.Equal(("guardian", 24), (hero.UnitRole.Id, hero.Rating));
        Assert.Equal(["shout", "thunder"], hero.UnitPerks.Select(x => x.Id));
        Assert.Equal((false, 7, 50), (hero.IsMaxLevel, hero.LevelUpPrice.Value, hero.ExpNeed));
        Assert.True(hero.IsMaxRarity);
    }

    [Theory]
    [InlineData(3, 3, true)] // the player's limit
    [InlineData(4, 9, true)] // the last level there is
    [InlineData(3, 9, false)]
    public void A_hero_can_rise_until_a_limit(int level, int maxLevel, bool isMax)
    {
        var hero = new PlayerUnitDto { TemplateId = "hloin", Level = level, Rarity = Rarity.Common };
        HeroRules.Apply(hero, [], _tables, _config, maxLevel);
        Assert.Equal((isMax, false, 10, 500), (hero.IsMaxLevel, hero.IsMaxRarity, hero.UpgradeRarityTokenCount, hero.RarityUpPrice.Value));
        Assert.NotNull(hero.LevelUpPrice);
    }
}
