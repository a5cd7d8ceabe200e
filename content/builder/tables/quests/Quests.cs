/*
 * Fills the quest lists of the server from the tables: the story, the daily quests with their
 * chests, and the errands with their battles. Target is the common core of story and daily quests
 * and decides from the type of task which class describes the goal. Errand builds its battles
 * through Missions, then orders them and condenses their loot into one line of text for the
 * client. Complaints about a row do not replace a result, so the methods still return an object
 * after making one. Gift and Possible search the item configuration, which therefore has to be
 * complete beforehand.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Game.DTO;
using Korvo.Game.DTO.Quests;
using Korvo.Game.Player;
using Korvo.Protocol;
using static Korvo.Game.DTO.QuestTargetType;

/// <summary>Builds the quests of the story, the pool of daily quests, and the errands of citizens.</summary>
static class Quests
{
    /// <summary>The campaign whose arena looks like the surroundings of the town, where errands take place.</summary>
    const string AroundTheTown = "campaign_1_1";

    /// <summary>
    /// The lists are extended and not cleared, so this should run once for each game.
    /// </summary>
    public static void Build(TableFolder tables, GameTables game)
    {
        var quests = game.Server.Quests;
        foreach (var row in tables.ById("story-quests").Values)
            quests.Story.Add(Story(row, tables, game));
        // Named runs before DailyTarget, because initialisers are evaluated in the order in which
        // they are written. The texts of a quest are thus checked before its target.
        quests.Daily.AddRange(
            tables
                .ById("daily-quests")
                .Values.Select(row => new DailyQuestTemplate
                {
                    Id = Named(row).Id,
                    Needs = row.Amounts("needs"),
                    Target = DailyTarget(row),
                    Points = row.Number("points"),
                })
        );
        // Sorting by points makes the result independent of the order of the rows. Each chest has
        // three variants, for players from level 1, 10 and 17.
        quests.Chests.AddRange(
            tables["daily-chests"]
                .Select(row => new DailyChestTemplate
                {
                    Id = row.Id,
                    Chests = new()
                    {
                        [1] = row.Reference("holds", "chests"),
                        [10] = row.Reference("from level 10", "chests"),
                        [17] = row.Reference("from level 17", "chests"),
                    },
                    Points = row.Number("points"),
                })
                .OrderBy(chest => chest.Points)
        );
        // "daily" selects the chains, and anything else ends up with the small quests. The same
        // word decides in Errand how many battles are expected.
        foreach (var row in tables.ById("errands").Values)
            (row.Text("kind") == "daily" ? quests.DailyMissions : quests.SmallQuests).Add(Errand(row, tables, game));

        // The rules for opening, counting and waiting come from three named rows, not from the
        // rows of the quests themselves.
        var daily = Terms("daily quests");
        var missions = Terms("daily missions");
        var small = Terms("small quests");
        quests.DailyNeeds = daily.Amounts("opens with");
        quests.DailyMissionNeeds = missions.Amounts("opens with");
        quests.SmallQuestNeeds = small.Amounts("opens with");
        quests.DailyCount = daily.Number("count");
        quests.SmallQuestRest = small.Seconds("rest");
        quests.SmallQuestRestRefused = small.Seconds("refused");

        Row Terms(string what) => tables.Row("quest-terms", what);
    }

    static StoryQuestTemplate Story(Row row, TableFolder tables, GameTables game)
    {
        row.Key(row.Id + ".text");
        // Finds the nearest earlier quest of the same group. The search stops at the first row
        // with this id, so a quest cannot become its own predecessor if the id occurs twice: for
        // the rows a, b and b in one group, both b rows find a.
        var above = tables["story-quests"]
            .TakeWhile(other => other != row && other.Id != row.Id)
            .LastOrDefault(other => other.Group == row.Group);
        // "Counts" is only set for player_event, where "what" names a statistic. "After" joins the
        // quests named in the table with the predecessor found above, so the first quest of a
        // group only waits for those in the table.
        return new()
        {
            Id = row.Id,
            Target = Target(Named(row)),
            Counts = row.One<QuestTargetType>("do") == player_event ? row.Reference("what", "statistics") : null,
            VisualScript = row.Made(row.Text("shown by"), "tutorials", ".script"),
            Needs = row.Amounts("needs"),
            Gives = row.AmountsWithRarity("gives").ConvertAll(gift => Gift(gift, row, game)),
            After =
            [
                .. row.References("after", "story-quests", "tutorial-quests"),
                .. above == null ? [] : new[] { above.Id },
            ],
        };
    }

    /// <summary>Creates a reward. "sword+rare:1" stands for a rare sword.</summary>
    static ShortItemDto Gift(ShortItemDtoWithRarity gift, Row row, GameTables game)
    {
        // Handles gifts that name no rarity, such as currencies, and leaves their type untouched.
        if (gift.MinimalRarity == Rarity.None)
            return gift.Type.Of(gift.Id, gift.Value);
        // Translates a base id and a rarity into one concrete piece. A better piece does not
        // match, because the rarity must be equal.
        var piece = game.Config.ItemArtifacts.Find(gear => gear.BID == gift.Id && gear.Rarity == gift.MinimalRarity);
        if (piece == null)
            row.Complain($"There is no {gift.MinimalRarity} {gift.Id}.");
        // The null check lets the method finish after the complaint. The reward then has no id.
        return ItemType.ITEM.Of(piece?.ID, gift.Value);
    }

    /// <summary>
    /// Checks the texts that both story and daily quests need, then returns the row so that the
    /// call fits inside an initialiser. The key for the type of task is in lower case, as in
    /// "quest_target.quest_daily".
    /// </summary>
    static Row Named(Row row)
    {
        row.Key(row.Id + ".name");
        row.Key($"quest_target.{row.One<QuestTargetType>("do")}".ToLowerInvariant());
        return row;
    }

    /// <summary>
    /// Adds the one restriction that daily quests have over story quests. The target is returned
    /// even after a complaint.
    /// </summary>
    static BaseQuestTarget DailyTarget(Row row)
    {
        var target = Target(row);
        if (target.Type == player_event)
            row.Complain("Nothing tells the server that a daily quest with player_event is done.");
        return target;
    }

    /// <summary>
    /// Builds the target in two steps: the switch creates the class with its details, and the lines
    /// after it set the type and the number. Callers get an object in every case, which DailyTarget
    /// relies on when it reads the type.
    /// </summary>
    public static BaseQuestTarget Target(Row row)
    {
        var kind = row.One<QuestTargetType>("do");
        string what = row.Text("what");
        // Specific cases must stay above general ones: "gear" would otherwise be looked up as a
        // recipe, and a battle type as a mission. For Grind_battle_win, "_1" is added to the id of
        // the place, so "forest" becomes "forest_1", while an empty column leaves the id null.
        BaseQuestTarget target = kind switch
        {
            Item_craft when what == "gear" => new CraftQuest { RarityType = Rarity.Common },
            Item_craft => new CraftQuest { RecipeTemplateId = row.Reference("what", "recipes") },
            Item_equip => Equip(
                row.References("what", ["heroes", "tutorial-heroes", .. Items.Tables, "dyes", "runes", "enchantments"])
            ),
            Item_sell => new SellItemQuest { SellType = row.One<SellType>("what") },
            Battle_win or Battle_lose when Enum.TryParse<BattleType>(what, ignoreCase: true, out var type) =>
                new BattleQuest { BattleType = type },
            Battle_win or Battle_lose => new BattleQuest
            {
                MissionTemplateId = row.Reference("what", "missions", "tutorial-battles"),
            },
            Build_level => new BuildQuest { TemplateId = row.Reference("what", "buildings") },
            Unit_level or Unit_star or Unit_rarity => new UpgradeUnitQuest
            {
                HeroTemplateId = row.Reference("what", "heroes"),
            },
            Learn_tech => new TechnologyQuest { TemplateId = row.Reference("what", "technologies") },
            Quest_complete => new CompletedQuest
            {
                TemplateId = row.Reference("what", "story-quests"),
                Count = row.Number("times"),
            },
            Tower_level => new TowerQuest { RequiredLevel = row.Number("times") },
            Grind_battle_win => new GrindBattleQuest
            {
                TemplateId = row.Reference("what", "grind-places") is { } place ? place + "_1" : null,
            },
            Get_citizen_gold => new CitizenGoldQuest(),
            Buy_shop_item => new ShopItemQuest(),
            Clan_boss => new ClanBossQuest(),
            Level_up or Item_equiped or Login or player_event or Quest_daily => new(),
            Battle_start or Battle_count or Battle_reward => new(),
            _ => null,
        };
        // Only the last case of the switch gives null. Types without details return a plain
        // target, so they do not cause this complaint.
        if (target == null)
            row.Complain($"Quests.Target does not say what a quest of the kind {kind} is about.");
        target ??= new();
        // Comes after the switch so that no case can forget it. Quest_complete with 3 in "times"
        // stores the number both as its own Count and as RequiredCount.
        target.Type = kind;
        target.RequiredCount = row.Number("times");
        // Zero and negative numbers are reported, but stay in the target.
        if (target.RequiredCount < 1)
            row.Complain("A quest needs something to do, and how often.");
        return target;
    }

    /// <summary>Creates the target of an equip quest. It needs a hero, to whom the client leads the player.</summary>
    static EquipQuest Equip(List<string> heroAndGear) =>
        new() { HeroTemplateId = heroAndGear.FirstOrDefault(), TemplateId = heroAndGear.ElementAtOrDefault(1) };

    /// <summary>
    /// Builds the battles first, then links them, and finally derives the loot from them. The kind
    /// "daily" makes a chain across the places of the map, other kinds a quest with one battle.
    /// </summary>
    static ErrandTemplate Errand(Row row, TableFolder tables, GameTables game)
    {
        bool isChain = row.Text("kind") == "daily";
        var places = tables["errand-places"];
        // The battles of an errand are the rows whose group is its id. Their order decides which
        // battle follows which, and at which place each one stands.
        var rows = tables.ById("errand-battles").Values.Where(battle => battle.Group == row.Id).ToList();
        // The list matches the rows one to one, which the lookup of "boss" by index depends on.
        var battles = rows.ConvertAll(battle =>
            Missions.Mission(battle.Id, battle, battle, AroundTheTown, battle.Number("food"), game)
        );
        // An errand without battles skips the loop, so taking the last battle inside it cannot
        // fail. The wrong count is reported afterwards.
        foreach (var (index, battle) in battles.Index())
        {
            battle.Type = "PVE";
            battle.MissionType = MissionTypes.SMALL_QUEST_MISSION;
            battle.ReplayIsNotAllowed = true;
            if (isChain)
            {
                // Overrides the type for small quests set above. The flag is read from the source
                // row, since it is not taken from the battle.
                battle.MissionType = rows[index].Yes("boss")
                    ? MissionTypes.DAILY_MISSION_BOSS
                    : MissionTypes.DAILY_MISSION;
                // A battle without a place gets any position, because the error is reported below.
                battle.Position = MapPlan.Marker(places.ElementAtOrDefault(index) ?? places[^1]);
            }
            // Each battle but the last points to the next one. The flag for the last mission is
            // reserved for chains.
            if (battle == battles[^1])
                battle.IsLastMission = isChain;
            else
                battle.NextMissions.Add(battles[index + 1].Id);
        }
        // With 5 places, a chain of 4 or 6 battles is reported. A small quest needs exactly 1,
        // however many places there are.
        if (battles.Count != (isChain ? places.Count : 1))
            row.Complain("A chain has a battle for each place, a small quest has one.");
        // Groups the entries of all battles by item, which gives Possible the complete range for
        // each. Items that it cannot describe come back as null and are left out of the joined
        // text.
        var loot = battles
            .SelectMany(battle => battle.PossibleItems)
            .GroupBy(loot => loot.Item.Id)
            .Select(same => Possible([.. same], game));
        return new()
        {
            Id = row.Id,
            Name = row.NameKey,
            Description = row.TextKey,
            Citizen = row.Reference("citizen", "citizens"),
            From = Victory("from"),
            Until = Victory("until"),
            Battles = battles,
            Campaign = places[0].Group,
            PossibleItems = string.Join(';', loot.Where(x => x != null)),
        };

        // Turns the id of a mission into a list with one requirement, or an empty list if the
        // column names none.
        List<ShortItemDto> Victory(string column) =>
            row.Reference(column, "missions") is { } mission ? [ItemType.MISSION.Of(mission)] : [];
    }

    /// <summary>
    /// Describes possible loot in the format that the client reads. Null for types that it does not know, which are
    /// only shown in the battles.
    /// </summary>
    static string Possible(List<ChanceShortItemDto> same, GameTables game)
    {
        var item = same[0].Item;
        // Gear takes another form than stackable items: the type, then the rarity and the level,
        // each repeated, without any count. An item of this type that the configuration lacks
        // falls through to the switch, which has no word for it.
        if (item.Type == ItemType.ITEM && game.Config.ItemArtifacts.Find(x => x.ID == item.Id) is { } gear)
            return $"item:{gear.Type}:{(int)gear.Rarity}:{(int)gear.Rarity}:{gear.Level}:{gear.Level}";
        // The case for "soft" and "hard" must stay first, or a currency of type COIN with one of
        // these ids would be called "coin".
        string keyword = item switch
        {
            { Id: "soft" or "hard" } => "gold",
            { Type: ItemType.COIN or ItemType.PLAYER } => "coin",
            { Type: ItemType.CATALYST } => "catalyst",
            { Type: ItemType.CRAFT_BOOSTER } => "stone",
            _ => null,
        };
        // The range runs from the smallest amount in one battle to the total of all battles.
        // Entries of 1 to 3 and 2 to 6 give ":1:9".
        return keyword == null
            ? null
            : $"{keyword}:{item.Id}:{same.Min(loot => loot.MinCount)}:{same.Sum(loot => loot.MaxCount)}";
    }
}
