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
    static readonly (ItemType Type, string[] Tables)[] Things =
    [
        (ItemType.COIN, ["currencies", "spells"]),
        (ItemType.BASE_ITEM, Items.Tables),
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
    public IReadOnlyList<string> LooksAt => Surroundings.Sources;

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        var (game, newPlayer) = Read(sources);
        output.Add("config/ClientConfigs.json", Json.Write(game.Client));
        output.Add("config/AvatarConfig.json", Json.Write(game.Portraits));
        foreach (var (name, script) in game.Scripts)
            output.Add($"tutorials/{name}.script", script);
        output.Add("server/tables/config.json", Json.Write(game.Config));
        output.Add("server/tables/rules.json", Json.Write(game.Server));
        string player = Json.Write(newPlayer);
        output.Add("server/tables/player.json", player);

        // Testers fill the client with these files when there is no server.
        output.Add("mock/DynamicConfig.json", Json.Write(game.Config));
        output.Add("mock/PlayerDTO.json", Json.Write(JObject.Parse(player)["Player"]));
        output.Add("mock/BattleConfigDTO.json", Json.Write(game.Server.Battle));
    }

    /// <summary>Reads the tables of a folder like content/, without writing any files.</summary>
    public static (GameTables Game, object NewPlayer) Read(string content) =>
        Read([.. SourceFolder.Find(content).Where(file => Builder.Reads(new TablesStep(), file))]);

    public static (GameTables Game, object NewPlayer) Read(IReadOnlyList<SourceFile> sources)
    {
        var texts = sources.Where(x => x.IsIn("texts/")).SelectMany(TextFile.Read).Select(x => x.Key).ToHashSet();
        var others = sources.Where(x => !x.IsIn("tables/") && !x.IsIn("texts/")).ToArray();
        var tables = new TableFolder(sources.Where(x => x.IsIn("tables/")), texts, others);
        NameThings(tables);

        var game = new GameTables { Figures = new(tables) };
        game.Figures.Build(game);
        Abilities.Build(tables, game);
        Tabs.Build(tables, game);
        Basics.Build(tables, game);
        Heroes.Build(tables, game);
        Items.Build(tables, game);
        Goods.Build(tables, game);
        Improvements.Build(tables, game);
        Looks.Build(tables, game);
        Chests.Build(tables, game);
        Recipes.Build(tables, game);
        ForgeTables.Build(tables, game);
        City.Build(tables, game);
        Research.Build(tables, game);
        Investments.Build(tables, game);
        Streets.Build(tables, game);
        Trades.Build(tables, game);
        Letters.Build(tables, game);
        Chat.Build(tables, game);
        BattleRules.Build(tables, game);
        Emoticons.Build(tables, game);
        Spells.Build(tables, game);
        Missions.Build(tables, game);
        Expectations.Build(tables, game);
        Tower.Build(tables, game);
        Ladder.Build(tables, game);
        Friends.Build(tables, game);
        Heraldry.Build(tables, game);
        ClansTable.Build(tables, game);
        ClanBosses.Build(tables, game);
        Labyrinths.Build(tables, game);
        Dungeons.Build(tables, game);
        Dialogues.Build(tables, game);
        Tutorial.Build(tables, game);
        Quests.Build(tables, game);
        Portraits.Build(tables, game);
        Shop.Build(tables, game);
        Feats.Build(tables, game);
        EventLooks.Build(tables, game);
        AddFallbacks(tables, game);
        // The new player is created from all other tables, so these must not have errors.
        tables.ThrowIfWrong();
        var newPlayer = NewPlayer.Build(tables, game);
        tables.FindUnusedColumns();
        tables.ThrowIfWrong();
        return (game, newPlayer);
    }

    /// <summary>Adds the names and pictures that the client shows for unknown items.</summary>
    static void AddFallbacks(TableFolder tables, GameTables game)
    {
        foreach (var row in tables["fallbacks"])
        {
            var entry = new Dictionary<string, string> { [row.Text("key")] = row.Text("name") };
            if (row.Text("picture") is { } picture)
                entry[picture] = "image_not_found";
            game.Show(row.Id, row.Text("list"), entry);
        }
    }

    static void NameThings(TableFolder tables)
    {
        foreach (var (type, names) in Things)
        foreach (var rows in tables[names].GroupBy(x => x.Id))
        {
            // Technologies have a row for each level.
            if (
                !tables.Ids.Add(rows.Key, rows.First().One("counts as", type))
                || type != ItemType.TECH && rows.Count() > 1
            )
                rows.Last().Complain($"\"{rows.Key}\" is the name of something else already.");
            if (type == ItemType.BUILD)
                tables.Ids.Add(rows.Key, ItemType.BUILD_MASTER, rows.Key + ".master");
            if (type == ItemType.UNIT)
                tables.Ids.Add(rows.Key, ItemType.TOKEN_RARITY, rows.Key + ".token");
        }
    }
}
