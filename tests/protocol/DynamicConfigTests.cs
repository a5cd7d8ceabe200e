namespace Korvo.Tests.Protocol;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;

public class DynamicConfigTests
{
    const string Document = """
        {
          "ItemArtifacts": [
            {"ID":"sword_1","BID":"sword","Rarity":1,"VisualId":"sword_look","Parameters":[{"Id":"min","Value":3},{"Id":"max","Value":5}]},
            {"ID":"sword_2","BID":"sword","Rarity":2,"VisualId":"sword_look","Parameters":null},
            {"ID":"sword_1","BID":"sword","Rarity":5},
            null
          ],
          "WorkerTemplate": [{"Id":"smith","Parameters":[{"Id":"max","Value":1}]}],
          "Characteristics": {
            "min":{"Id":"min"}, "max":{"Id":"max"}, "nothing":null, "move_speed":{"Id":"move_speed"},
            "average":{"Id":"average","DependsOnCharacteristics":"min;max"}, "peak":{"Id":"peak","DependsOnCharacteristics":"max"}
          },
          "CraftRecipes": [{"Id":"r1","TemplateId":"t1","Name":"first"},{"Id":"r2","TemplateId":"t1","Name":"second"}],
          "HouseResources": [
            {"ProcessId":"p1","BuildId":"farm_1","RewardPerHour":{"DefaultValue":{"Id":"food"},"Groups":{"b":{"GroupId":"b","Value":{"Id":"hay"}}}}},
            {"ProcessId":"p2","BuildId":"farm_1","RewardPerHour":{"DefaultValue":{"Id":"milk"}}}
          ],
          "TechnologyTemplate": [
            {"Id":"good","Level":2,"TechNodeType":1,"MetaData":"{\"Level\":9,\"Upgrades\":[{\"UpgradeType\":1,\"Characteristics\":[{},{},{}]}]}"},
            {"Id":"bad","Level":1,"MetaData":"{\"Upgrades\":["}
          ],
          "CategoryTemplate": [{"ID":"CreateClan","Icon":"mine"},{"ID":"category_item_settings_debug"}],
          "TowerMissions": [{"Id":"f2","Level":2},{"Id":"f1","Level":1}],
          "Factions": [{"Id":"Faction_B"}],
          "UnitTokenInfos": [{"Id":"token_hero_1","Rarity":4}],
          "ItemSkinTemplate": [{"Id":"split","Slot":"a;b;"},{"Id":"kept","Slot":"a","CompatibleSlots":["c"]}],
          "ChestTemplates": null, "RuneTemplate": null, "SomethingNewer": {"x":1}
        }
        """;

    readonly DynamicConfig _config = new();

    public DynamicConfigTests()
    {
        _config.Initialize();
        _config.UpdateConfig(Json.Read<DynamicConfig>(Document));
    }

    [Fact]
    public void Reading_a_configuration_fills_in_derived_values_and_reports_problems()
    {
        // "average" is computed from "min" and "max", and "peak" from "max".
        Assert.Equal(["min", "max", "average", "peak"], _config.ItemArtifacts[0].Parameters.Select(x => x.Id));
        Assert.Equal(["max", "average", "peak"], _config.WorkerTemplate[0].Parameters.Select(x => x.Id));
        Assert.True(_config.Characteristics["move_speed"].IsCanBeReplacedByLabel);

        // The document lists the second floor first.
        Assert.Equal(["f1", "f2"], _config.TowerMissions.Select(x => x.Id));

        // The first skin has only the text "a;b;", but the second one has its own list.
        Assert.Equal(["a", "b", ""], _config.ItemSkinTemplate[0].CompatibleSlots);
        Assert.Equal(["c"], _config.ItemSkinTemplate[1].CompatibleSlots);

        // Each hero's token is also a currency, without a limit.
        var token = _config.GetCurrencyConfig("token_hero_1");
        Assert.Equal(CurrencyType.RarityToken, token.Type);
        Assert.Equal(Rarity.Epic, token.rarity);
        Assert.Equal(-1, token.Limit);

        // The client adds its own tabs if the document lacks them, but always adds the debug tab.
        Assert.Equal("mine", _config.GetCategoryConfig("CreateClan").Icon);
        Assert.Equal(2, _config.CategoryTemplate.Count(x => x.ID == "category_item_settings_debug"));

        // Missing tables get defaults.
        Assert.Equal(1f, _config.GeneralParams.LevelDifferenceMergeFactor);
        Assert.Equal(1f, _config.GeneralParams.LevelDifferenceCatalystFactor);
        Assert.True(_config.TryGetChestTemplate("chest_referal_0", out _));
        Assert.Empty(_config.RuneTemplate);

        // A technology's details get the level of its row, not the one in their own text.
        var technologies = _config.TechnologyTemplate;
        Assert.All(technologies, x => Assert.Equal(TechNodeType.WithoutFaction, x.TechNodeType));
        Assert.Equal(2, technologies[0].TechnologyDetails.Level);
        Assert.False(technologies[0].TechnologyDetails.IsNeedShowShortForm);

        // The details of the technology "bad" are cut off.
        Assert.Null(technologies[1].TechnologyDetails);
        Assert.Contains(_config.Remarks, x => x.Contains("bad"));
        Assert.Contains(_config.Remarks, x => x.Contains("two rows with the id \"sword_1\""));
    }

    [Fact]
    public void Lookups_return_the_first_exact_match()
    {
        // Two of the three items have the id "sword_1". The first one is common.
        Assert.Equal(3, _config.ItemArtifacts.Count);
        Assert.True(_config.TryGetArtifactConfig("sword_1", out var sword));
        Assert.Equal(Rarity.Common, sword.Rarity);
        Assert.False(_config.TryGetArtifactConfig("Sword_1", out _));
        Assert.False(_config.TryGetArtifactConfig(null, out _));

        // This is the only faction.
        Assert.NotNull(_config.GetFaction(FactionType.Faction_B));
        Assert.Null(_config.GetFaction(FactionType.None));
    }

    [Fact]
    public void The_lower_rarity_of_an_item_is_exactly_one_step_lower()
    {
        // There are a common, an uncommon and a legendary sword.
        var commonSword = _config.ItemArtifacts[0];
        Assert.Same(commonSword, _config.GetArtifactWithLowerRarity("sword", Rarity.Uncommon));
        Assert.Null(_config.GetArtifactWithLowerRarity("sword", Rarity.Common));
        Assert.Null(_config.GetArtifactWithLowerRarity("sword", Rarity.Legendary));
    }

    [Fact]
    public void A_player_keeps_the_value_of_his_test_group_even_if_he_leaves_the_group()
    {
        // The farm's process "p1" makes hay for the players in the test group "b", and food for all others.
        Assert.Equal("p1", FindProcess("hay", groups: ["a", "b"]));

        // He has left the group. But the first search has fixed the value, so "p1" still makes hay for him, and no food.
        Assert.Equal("p1", FindProcess("hay", groups: []));
        Assert.Null(FindProcess("food", groups: []));

        // "p2" makes milk for everybody.
        Assert.Equal("p2", FindProcess("milk", groups: null));

        string FindProcess(string product, List<string> groups) =>
            _config.GetExtractedResourceConfig("farm_1", product, groups)?.ProcessId;
    }

    [Fact]
    public void A_new_configuration_replaces_everything_except_known_recipe_names()
    {
        var updates = 0;
        _config.OnDataUpdated += () => updates++;

        // The old configuration has two recipes with the template "t1", named "first" and "second".
        _config.UpdateConfig(
            Json.Read<DynamicConfig>(
                """{"CraftRecipes":[{"Id":"r3","TemplateId":"t1","Name":"third"},{"Id":"r4","TemplateId":"t2","Name":"new"}]}"""
            )
        );

        Assert.Equal(1, updates);
        Assert.Equal(["r3", "r4"], _config.CraftRecipesMap.Keys);
        Assert.Empty(_config.ArtifactsMap);

        // The first name of a recipe is kept for good, because players can own recipes that have left the tables.
        Assert.Equal("first", _config.RecipesNameCache["t1"]);
        Assert.Equal("new", _config.RecipesNameCache["t2"]);
    }

    [Theory]
    [InlineData("", true)]
    [InlineData("null", true)]
    [InlineData("[]", false)]
    [InlineData("""{"ItemArtifacts":[{"ID":"other"}""", false)]
    [InlineData("""{"ItemArtifacts":[{"ID":"other","Level":"high"}]}""", false)]
    [InlineData("""{"ItemArtifacts":[]} trailing""", false)]
    public void An_empty_or_invalid_configuration_changes_nothing(string text, bool isEmpty)
    {
        _config.OnDataUpdated += () => Assert.Fail("updated");

        var error = Record.Exception(() => _config.UpdateConfig(Json.Read<DynamicConfig>(text)));

        if (isEmpty)
            Assert.Null(error);
        else
            Assert.IsAssignableFrom<Newtonsoft.Json.JsonException>(error);
        Assert.Equal(3, _config.ItemArtifacts.Count);
    }
}
