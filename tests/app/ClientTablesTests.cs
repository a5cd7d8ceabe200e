/*
 * Checks how lookups in the client's tables choose an entry when ids match loosely, when several
 * entries fit or when none does. Each test builds a small table in memory, asks it and compares
 * the entry it gets, so the tests share no state and need no running game. The order of the
 * entries in a table is often part of the test, because either the first match counts or a more
 * specific entry has to win over an earlier one.
 */
namespace Korvo.Tests.App;

using System.Numerics;
using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Settings.Content;

/// <summary>Lookups in the client's tables that do more than compare an id.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class ClientTablesTests
{
    /// <summary>
    /// A part "_v" with digits is cut out wherever it stands: "mill_v12_north" becomes
    /// "mill_north". "mill_view" stays whole, because no digits follow its "_v". Case matters, so
    /// "Mill" finds nothing.
    /// </summary>
    [Theory]
    [InlineData("mill", "mill")]
    [InlineData("mill_v2", "mill")]
    [InlineData("mill_v12_north", "mill_north")]
    [InlineData("mill_view", "mill_view")]
    [InlineData("Mill", null)]
    public void Variants_of_a_campaign_share_a_map(string id, string expected)
    {
        var table = new CampaignsConfig
        {
            Campaigns =
            [
                new() { VisualId = "mill" },
                new() { VisualId = "mill_north" },
                new() { VisualId = "mill_view" },
                new() { VisualId = "mill", Name = "second" },
            ],
        };
        // Without a match, the method returns false and sets the result to null, which the checks
        // below rely on.
        Assert.Equal(expected != null, table.TryGetCampaign(id, out var found));
        Assert.Equal(expected, found?.VisualId);
        Assert.Null(found?.Name); // Of two maps with the same id, the first one counts.
    }

    /// <summary>
    /// The entry for the type stands first in the table, so the one for the item must win by
    /// precedence and not by its position.
    /// </summary>
    [Fact]
    public void Colours_for_an_item_take_precedence_over_colours_for_its_type()
    {
        // The two lists have equal contents, and are told apart by reference with Assert.Same.
        var byType = new List<ColorData> { new() };
        var byItem = new List<ColorData> { new() };
        var dye = new DyeConfig
        {
            ColorSets =
            [
                new() { CompatibleTypes = [ArtifactType.Wpn_Sword], ColorDatas = byType },
                new() { CompatibleItems = ["dawnkeeper"], ColorDatas = byItem },
            ],
        };
        Assert.True(dye.TryGetColors(ArtifactType.Wpn_Sword, isPvP: false, "dawnkeeper", out var colors, out _));
        Assert.Same(byItem, colors);
        Assert.True(dye.TryGetColors(ArtifactType.Wpn_Sword, isPvP: false, "other", out colors, out _));
        Assert.Same(byType, colors);

        // Items for PvP need rules of their own.
        Assert.False(dye.TryGetColors(ArtifactType.Wpn_Sword, isPvP: true, "other", out colors, out _));
        // A failed lookup gives an empty list rather than null, and also replaces the colours
        // found before.
        Assert.Empty(colors);
    }

    [Fact]
    public void A_rarity_look_for_one_item_takes_precedence_over_looks_for_its_type()
    {
        // At level 9 this one fits, too, and comes before the look for the item in the table. The
        // item's look still has to win.
        var forGoodSwords = new RaritySetData { CompatibleTypes = [ArtifactType.Wpn_Sword], ApplyFromLevel = 9 };
        var forDawnkeeper = new RaritySetData { CompatibleItems = ["dawnkeeper"], ApplyFromLevel = 7 };
        var forSwords = new RaritySetData { CompatibleTypes = [ArtifactType.Wpn_Sword], ApplyFromLevel = 5 };
        var rarities = new RaritiesConfig
        {
            RarityConfigs =
            [
                new() { Rarity = Rarity.Epic, RaritySetDatas = [forGoodSwords, forDawnkeeper, forSwords] },
            ],
        };

        (int Level, RaritySetData Look)[] expectedLooks =
        [
            (4, null),
            (5, forSwords),
            (6, forSwords),
            (7, forDawnkeeper),
            (9, forDawnkeeper),
        ];
        // Below level 5 nothing applies. Levels 5 and 6 reach the look for swords only, and from
        // level 7 on the look for dawnkeeper hides both looks for the type. The return value is
        // not needed, because a missing look is null.
        foreach (var (level, expected) in expectedLooks)
        {
            rarities.TryGetRarity("dawnkeeper", ArtifactType.Wpn_Sword, Rarity.Epic, isPvP: false, level, out var look);
            Assert.Same(expected, look);
        }
    }

    [Fact]
    public void Shield_patterns_survive_conversion_to_text()
    {
        var shield = new ShieldPatternConfig
        {
            LeftPattern = new()
            {
                TextureAssetKey = "star",
                IsInverted = true,
                Tiling = new(1.5f, 2),
                Offset = new(0, -0.25f),
            },
            RightPattern = new() { TextureAssetKey = "moon" },
        };
        // After the key come the left and the right pattern, separated by "&". Each has its
        // texture, 1 or 0 for inverted, two numbers for the tiling and two for the offset. The
        // right pattern sets just its texture, so its other values are zeros.
        var text = new PatternDatas(shield).ToString();
        Assert.Equal(";pattern:star,1,1.5,2,0,-0.25&moon,0,0,0,0,0", text);

        // ToString writes the key, but the constructor expects the text without it, so it has to
        // be cut off before reading.
        var read = new PatternDatas(text[PatternDatas.Key.Length..]).Patterns;
        Assert.Equal("star", read[0].TextureAssetKey);
        Assert.True(read[0].IsInverted);
        Assert.Equal(new Vector2(1.5f, 2), read[0].Tiling);
        Assert.Equal(new Vector2(0, -0.25f), read[0].Offset);

        Assert.False(new PatternData("star,true,1,1,0,0").IsInverted); // Only 1 means true.
        // Empty text is accepted, and gives the key with no patterns after it.
        Assert.Equal(PatternDatas.Key, new PatternDatas("").ToString());
    }

    /// <summary>Creates a level of a building, whose looks have names such as "summer_1".</summary>
    static BuildingLevelConfig CreateLevel(int level, params string[] styles) =>
        new()
        {
            Level = level,
            BuildingStyle =
            [
                .. styles.Select(x => new BuildingStyleConfig { StyleName = x, VisualPref = new($"{x}_{level}") }),
            ],
        };

    /// <summary>
    /// The fallback works within a level: "spring" is missing at level 1, so its first style,
    /// "summer", is used. Level 2 has no style to fall back to, and does not borrow one from level
    /// 1.
    /// </summary>
    [Fact]
    public void A_building_without_the_current_style_uses_its_first_one()
    {
        var forge = new BuildingConfig { LevelsData = [CreateLevel(1, "summer", "winter"), CreateLevel(2)] };
        Assert.Equal("winter_1", forge.GetVisualPref(1, "winter").AssetId);
        Assert.Equal("summer_1", forge.GetVisualPref(1, "spring").AssetId);
        Assert.Null(forge.GetVisualPref(2, "summer")); // Has no styles.
        Assert.Null(forge.GetVisualPref(3, "summer")); // Does not exist.
    }

    /// <summary>
    /// The tutorial levels are negative numbers, so they cannot collide with real levels.
    /// CreateLevel puts the number into the name of the asset: HardTutorial is -1 and gives
    /// "summer_-1", OtherTutorials is -2 and gives "summer_-2".
    /// </summary>
    [Fact]
    public void Buildings_have_their_own_levels_for_the_tutorial()
    {
        var forge = new BuildingConfig
        {
            LevelsData =
            [
                CreateLevel(1, "summer"),
                CreateLevel(BuildingLevelConfig.HardTutorial, "summer"),
                CreateLevel(BuildingLevelConfig.OtherTutorials, "summer"),
            ],
        };
        Assert.Equal("summer_-1", forge.GetTutorVisualPref("summer", TutorialType.Hard).AssetId);
        Assert.Equal("summer_-2", forge.GetTutorVisualPref("summer", TutorialType.PreHard).AssetId);
    }

    /// <summary>
    /// The lower limit is exclusive and the upper one inclusive. 24 hours are thus too short for
    /// the first group, while 72 hours still belong to it and not to the second one, which starts
    /// at the same number.
    /// </summary>
    [Theory]
    [InlineData(24, null)]
    [InlineData(25, "short")]
    [InlineData(72, "short")]
    [InlineData(73, "long")]
    public void Premium_reminders_depend_on_the_duration(int hours, string expected)
    {
        var groups = new PremiumPromoCheckpointsGroupsConfig
        {
            Checkpoints =
            [
                new()
                {
                    // The second group has no MaxDuration, and still applies to 73 hours, so a
                    // missing maximum means no upper limit.
                    MinDuration = 24,
                    MaxDuration = 72,
                    Checkpoints = ["short"],
                },
                new() { MinDuration = 72, Checkpoints = ["long"] },
            ],
        };
        // Without a fitting group the result is null, not an empty list.
        Assert.Equal(expected, groups.ReturnCheckpointsByDuration(hours)?.Single());
        Assert.Null(groups.ReturnSuperPremiumCheckpointsByDuration(hours)); // It has its own reminders: here, none.
    }

    [Fact]
    public void Lookups_handle_missing_and_duplicate_entries()
    {
        var chests = new ClanBossChestsConfig { Chests = [new(), new(), new()] };
        // With three chests, level 4 leads to index 1, the remainder of 4 divided by 3.
        Assert.Same(chests.Chests[1], chests.GetChestByLevel(4)); // After the last chest, they start again.
        // A table without chests has no count to divide by, so this case has to return false on
        // its own.
        Assert.False(new ClanBossChestsConfig().TryGetChestByLevel(4, out _));

        // Both units have the same id, and a name is given to the first one so that the test can
        // tell which was found.
        var units = new UnitsConfig
        {
            Units = [new() { Id = "imp", Name = "first" }, new() { Id = "imp" }],
            UnitsInventory = [new() { VisualId = "horns" }],
        };
        Assert.True(units.TryGetUnitModelPart("horns", out _));
        Assert.True(units.TryGetUnit("imp", out var imp));
        Assert.Equal("first", imp.Name);
        // A null id counts as not found and does not throw.
        Assert.False(units.TryGetUnit(null, out _));

        // The woman's part exists but has an empty model name, which counts as missing, so the
        // part for men is used for her as well.
        var item = new ArtifactConfig
        {
            PartData = new() { ModelName = "his" },
            WomanPartData = new() { ModelName = "" },
            RaritySettings = [new() { Rarity = Rarity.Rare, IconSmall = new ContentReference("blue") }],
        };
        Assert.Equal("his", item.GetPartData(isWoman: true).ModelName);
        Assert.Equal("blue", item.GetSmallIconString(new() { Rarity = Rarity.Rare }));
        // A rarity without settings gives an empty string, not null.
        Assert.Equal("", item.GetSmallIconString(new() { Rarity = Rarity.Epic }));
        // The array can contain null for texts that are not set, and its order does not matter
        // here, so it is filtered and sorted first.
        Assert.Equal(
            ["his name", "id"],
            new ArtifactConfig { Id = "id", Name = "his name" }
                .ReturnStringArray()
                .Where(x => x != null)
                .Order()
        );
    }
}
