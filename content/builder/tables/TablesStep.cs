/*
 * Turns the text tables into the JSON files of client and server, and writes out the tutorial
 * scripts. Build calls BuildTables, which sorts the sources by folder into one SourceTables,
 * registers the item names, and then lets the builders fill one shared GameTables in turn. Errors
 * in rows gather in SourceTables, so that a run can go on past them. ThrowIfErrors turns them into
 * an exception at two points, before and after the new player is built. Files are added to the
 * output after that, so reported errors leave none behind.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.ContentBuilder.Texts;
using Korvo.Game.Player;
using Korvo.Protocol;
using Newtonsoft.Json.Linq;

/// <summary>
/// Builds the configuration of the server, the tables of the client and the record of a new player from content/tables.
/// </summary>
public sealed class TablesStep : IContentStep
{
    /// <summary>The item types that prices, rewards and requirements can use, and their tables.</summary>
    static readonly (ItemType Type, string[] Tables)[] ItemTables =
    [
        (ItemType.COIN, ["currencies", "spells"]),
        (ItemType.BASE_ITEM, ItemBuilder.Tables),
        (ItemType.BUILD, ["buildings"]),
        (ItemType.TECH, ["technologies"]),
        (ItemType.RECIPE, ["recipes"]),
        (ItemType.CATALYST, ["catalysts"]),
        (ItemType.RUNE, ["runes"]),
        (ItemType.ENCHANT_ITEM, ["enchantments"]),
        (ItemType.CRAFT_BOOSTER, ["stones"]),
        (ItemType.TIME_SCROLL, ["scrolls"]),
        (ItemType.SKIN, ["skins"]),
        (ItemType.DYE, ["dyes"]),
        (ItemType.SHIELD_PATTERN, ["patterns"]),
        (ItemType.MODIFIER, ["modifiers"]),
        (ItemType.PREMIUM, ["statuses"]),
        (ItemType.LOOTBOX, ["chests"]),
        (ItemType.UNIT, ["heroes"]),
        (ItemType.WORK, ["workers"]),
        (ItemType.MISSION, ["missions"]),
        (ItemType.GRIND_BATTLE, ["grind-places"]),
    ];

    public IReadOnlyList<string> Sources { get; } = ["tables/*", "texts/en/*"];
    /// <summary>
    /// BuildTables takes files outside tables/ and texts/ as content to which the tables can refer,
    /// so these must be among its sources too.
    /// </summary>
    public IReadOnlyList<string> ReferencedFiles => ContentIndex.Sources;

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        var (game, newPlayer) = BuildTables(sources);
        output.AddFile("config/ClientConfigs.json", Json.Write(game.Client));
        output.AddFile("config/AvatarConfig.json", Json.Write(game.Portraits));
        foreach (var (name, script) in game.Scripts)
            output.AddFile($"tutorials/{name}.script", script);
        output.AddFile("server/tables/config.json", Json.Write(game.Config));
        output.AddFile("server/tables/rules.json", Json.Write(game.Server));
        // Written once and used twice: whole for the server, and parsed again below, where the
        // mock file gets just the "Player" part.
        string player = Json.Write(newPlayer);
        output.AddFile("server/tables/player.json", player);

        // Testers fill the client with these files when there is no server.
        output.AddFile("mock/DynamicConfig.json", Json.Write(game.Config));
        output.AddFile("mock/PlayerDTO.json", Json.Write(JObject.Parse(player)["Player"]));
        output.AddFile("mock/BattleConfigDTO.json", Json.Write(game.Server.Battle));
    }

    /// <summary>Reads the tables of a folder like content/, without writing any files.</summary>
    public static (GameTables Game, object NewPlayer) BuildTables(string contentFolder) =>
        BuildTables([
            .. SourceFolder.FindFiles(contentFolder).Where(file => ContentPipeline.IsInput(new TablesStep(), file)),
        ]);

    /// <summary>
    /// Throws a ContentException with the collected errors. A table that is missing altogether ends
    /// the run at once, because the indexer of SourceTables throws instead of reporting.
    /// </summary>
    public static (GameTables Game, object NewPlayer) BuildTables(IReadOnlyList<SourceFile> sources)
    {
        var texts = sources.Where(x => x.IsIn("texts/")).SelectMany(TextFile.Read).Select(x => x.Key).ToHashSet();
        // What is neither a table nor a text becomes the ContentIndex of the tables.
        var others = sources.Where(x => !x.IsIn("tables/") && !x.IsIn("texts/")).ToArray();
        var tables = new SourceTables(sources.Where(x => x.IsIn("tables/")), texts, others);
        // Comes before the builders, so that they find the names of items from all tables,
        // whatever their own order.
        RegisterItemNames(tables);

        // The builders share this object. One that reads what another has put into it must stay
        // below that other one.
        var game = new GameTables { Appearance = new(tables) };
        game.Appearance.Build(game);
        AbilityBuilder.Build(tables, game);
        TabBuilder.Build(tables, game);
        EconomyBuilder.Build(tables, game);
        HeroBuilder.Build(tables, game);
        ItemBuilder.Build(tables, game);
        ConsumableBuilder.Build(tables, game);
        GearUpgradeBuilder.Build(tables, game);
        CosmeticsBuilder.Build(tables, game);
        ChestBuilder.Build(tables, game);
        RecipeBuilder.Build(tables, game);
        ForgeBuilder.Build(tables, game);
        CityBuilder.Build(tables, game);
        ResearchBuilder.Build(tables, game);
        InvestmentBuilder.Build(tables, game);
        StreetBuilder.Build(tables, game);
        TradeBuilder.Build(tables, game);
        LetterBuilder.Build(tables, game);
        ChatBuilder.Build(tables, game);
        BattleRulesBuilder.Build(tables, game);
        EmoticonBuilder.Build(tables, game);
        SpellBuilder.Build(tables, game);
        MissionBuilder.Build(tables, game);
        ExpectedGearBuilder.Build(tables, game);
        TowerBuilder.Build(tables, game);
        LadderBuilder.Build(tables, game);
        FriendBuilder.Build(tables, game);
        ClanEmblemBuilder.Build(tables, game);
        ClanBuilder.Build(tables, game);
        ClanBossBuilder.Build(tables, game);
        LabyrinthBuilder.Build(tables, game);
        LabyrinthVisualsBuilder.Build(tables, game);
        DialogueBuilder.Build(tables, game);
        TutorialBuilder.Build(tables, game);
        QuestBuilder.Build(tables, game);
        PortraitBuilder.Build(tables, game);
        ShopBuilder.Build(tables, game);
        AchievementBuilder.Build(tables, game);
        EventVisualsBuilder.Build(tables, game);
        AddFallbacks(tables, game);
        // The new player is created from all other tables, so these must not have errors.
        tables.ThrowIfErrors();
        var newPlayer = NewPlayerBuilder.Build(tables, game);
        // Has to follow NewPlayerBuilder, or columns that it alone reads would be reported as
        // unused. The second ThrowIfErrors is for these reports and for errors from the new
        // player.
        tables.ReportUnusedColumns();
        tables.ThrowIfErrors();
        return (game, newPlayer);
    }

    /// <summary>Adds the names and pictures that the client shows for unknown items.</summary>
    static void AddFallbacks(SourceTables tables, GameTables game)
    {
        foreach (var row in tables["fallbacks"])
        {
            // The cells "key" and "picture" hold names of members, not values. With "ID" as key,
            // "Unknown" as name and "Icon" as picture, the entry is { ID: "Unknown", Icon:
            // "image_not_found" }. The key must be filled, because a dictionary takes no null key;
            // without a picture, the entry has just the name.
            string idMember = row.GetText("key");
            string pictureMember = row.GetText("picture");
            var entry = new Dictionary<string, string> { [idMember] = row.GetText("name") };
            if (pictureMember != null)
                entry[pictureMember] = "image_not_found";
            game.AddClientRow(row.Id, row.GetText("list"), entry);
        }
    }

    /// <summary>
    /// Gives each id in ItemTables its item type, and reports ids that are used more than once.
    /// Types are registered in the order of ItemTables, so the error for a name shared by two types
    /// stands at the later one.
    /// </summary>
    static void RegisterItemNames(SourceTables tables)
    {
        foreach (var (type, names) in ItemTables)
        foreach (var rows in tables[names].GroupBy(x => x.Id))
        {
            // Some rows are of another type than their table: the currency "exp" is the experience of the player.
            var itemType = rows.First().GetEnum("counts as", type);
            // A group is added once, however many rows it has. That is why the line below also
            // counts the rows: an id that stands in both currencies and spells forms one group of
            // two, and its last row, the one in spells, gets the error.
            bool isNewName = tables.ItemNames.AddItem(rows.Key, itemType);
            if (!isNewName || rows.Count() > 1)
                rows.Last().ReportError($"The name \"{rows.Key}\" is already used for something else.");
            // Buildings get a second name for another item type: the building "forge" is also
            // known as "forge.master". The test uses the type of the table, so "counts as" does
            // not change it.
            if (type == ItemType.BUILD)
                tables.ItemNames.AddItem(rows.Key, ItemType.BUILD_MASTER, rows.Key + ".master");
            // In the same way, the hero "knight" also gets the name "knight.token".
            if (type == ItemType.UNIT)
                tables.ItemNames.AddItem(rows.Key, ItemType.TOKEN_RARITY, rows.Key + ".token");
        }
    }
}
