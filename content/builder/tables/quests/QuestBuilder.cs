/*
 * Reads the quest tables and adds story quests, daily quests, daily chests and errands to the
 * quest data of the server, together with the terms on which they open. Story and daily quests
 * share CreateTarget, which turns the columns "do", "what" and "times" into a typed target.
 * Errands consist of battles made by MissionBuilder, which CreateErrand then links, places on the
 * map and summarises as loot for the client. Mistakes in the tables are reported on their row, and
 * the code continues with a substitute value where it can. The item configuration must be loaded
 * first, because rewards and loot are looked up in it.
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
static class QuestBuilder
{
    /// <summary>The campaign whose arena looks like the surroundings of the town, where errands take place.</summary>
    const string TownCampaign = "campaign_1_1";

    /// <summary>
    /// Adds to the existing lists instead of replacing them, so a second call on the same game
    /// would duplicate the quests.
    /// </summary>
    public static void Build(SourceTables tables, GameTables game)
    {
        var quests = game.Server.Quests;
        foreach (var row in tables.GetRowsById("story-quests").Values)
            quests.Story.Add(CreateStoryQuest(row, tables, game));
        foreach (var row in tables.GetRowsById("daily-quests").Values)
            quests.Daily.Add(CreateDailyQuest(row));
        // The keys 1, 10 and 17 are the levels from which a chest applies. The chests are sorted
        // by points, whatever their order in the table.
        quests.Chests.AddRange(
            tables["daily-chests"]
                .Select(row => new DailyChestTemplate
                {
                    Id = row.Id,
                    Chests = new()
                    {
                        [1] = row.GetReference("holds", "chests"),
                        [10] = row.GetReference("from level 10", "chests"),
                        [17] = row.GetReference("from level 17", "chests"),
                    },
                    Points = row.GetInt("points"),
                })
                .OrderBy(chest => chest.Points)
        );
        foreach (var row in tables.GetRowsById("errands").Values)
        {
            // Any kind other than "daily" counts as a small quest. CreateErrand makes the same
            // distinction to choose the type and number of battles, so both tests must stay in
            // step.
            var errands = row.GetText("kind") == "daily" ? quests.DailyMissions : quests.SmallQuests;
            errands.Add(CreateErrand(row, tables, game));
        }

        var daily = GetTerms("daily quests");
        var missions = GetTerms("daily missions");
        var small = GetTerms("small quests");
        quests.DailyNeeds = daily.GetItems("opens with");
        quests.DailyMissionNeeds = missions.GetItems("opens with");
        quests.SmallQuestNeeds = small.GetItems("opens with");
        quests.DailyCount = daily.GetInt("count");
        quests.SmallQuestRest = small.GetSeconds("rest");
        quests.SmallQuestRestRefused = small.GetSeconds("refused");

        SourceRow GetTerms(string name) => tables.GetRow("quest-terms", name);
    }

    static StoryQuestTemplate CreateStoryQuest(SourceRow row, SourceTables tables, GameTables game)
    {
        RequireTexts(row);
        row.RequireText(row.Id + ".text");

        // The quests of a group follow each other in the order of the table.
        var previous = tables["story-quests"]
            .TakeWhile(other => other != row)
            .LastOrDefault(other => other.Group == row.Group);
        // For this type of task, "what" is the statistic that measures the progress.
        string statistic =
            row.GetEnum<QuestTargetType>("do") == player_event ? row.GetReference("what", "statistics") : null;
        // A quest waits for those named in "after" and for the nearest earlier one of its group.
        // With the rows a and b in one group, c in another and d in the first again, d follows b,
        // while c has no automatic predecessor.
        return new()
        {
            Id = row.Id,
            Target = CreateTarget(row),
            Counts = statistic,
            VisualScript = row.RequireContent(row.GetText("shown by"), "tutorials", ".script"),
            Needs = row.GetItems("needs"),
            Gives = row.GetItemsWithRarity("gives").ConvertAll(gift => CreateReward(gift, row, game)),
            After =
            [
                .. row.GetReferences("after", "story-quests", "tutorial-quests"),
                .. previous == null ? [] : new[] { previous.Id },
            ],
        };
    }

    /// <summary>Creates a reward. In this table, "sword+rare:1" is a rare sword, and never a better one.</summary>
    static ShortItemDto CreateReward(ShortItemDtoWithRarity gift, SourceRow row, GameTables game)
    {
        // Without a rarity, the gift keeps its own type and id, which also covers rewards that are
        // not gear.
        if (gift.MinimalRarity == Rarity.None)
            return gift.Type.Of(gift.Id, gift.Value);
        // The table names the base id, but a reward needs the id of one rarity. The comparison is
        // for equality, although the property is called minimal.
        var piece = game.Config.ItemArtifacts.Find(gear => gear.BID == gift.Id && gear.Rarity == gift.MinimalRarity);
        if (piece == null)
            row.ReportError($"There is no {gift.MinimalRarity} {gift.Id}.");
        // After a reported error the piece is null, and the reward gets a null id instead of
        // stopping here with an exception.
        return ItemType.ITEM.Of(piece?.ID, gift.Value);
    }

    /// <summary>
    /// Checks the name of the quest and the shared text for its type of task. Only the second key
    /// is lowered: Build_level needs "quest_target.build_level", while the id of the quest keeps
    /// its case.
    /// </summary>
    static void RequireTexts(SourceRow row)
    {
        row.RequireText(row.Id + ".name");
        row.RequireText($"quest_target.{row.GetEnum<QuestTargetType>("do")}".ToLowerInvariant());
    }

    static DailyQuestTemplate CreateDailyQuest(SourceRow row)
    {
        RequireTexts(row);
        var target = CreateTarget(row);
        if (target.Type == player_event)
            row.ReportError("A daily quest cannot use player_event, because the server does not receive it.");

        return new()
        {
            Id = row.Id,
            Needs = row.GetItems("needs"),
            Target = target,
            Points = row.GetInt("points"),
        };
    }

    /// <summary>
    /// Chooses the class of the target by the type of task, then fills in what all targets share.
    /// It does not return null: an unsupported type is reported and gets a plain target.
    /// </summary>
    public static BaseQuestTarget CreateTarget(SourceRow row)
    {
        var kind = row.GetEnum<QuestTargetType>("do");
        string what = row.GetText("what");
        // The order of the cases matters. The word "gear" is tested before "what" is read as a
        // recipe, and the name of a battle type before it is read as a mission. An empty "what" is
        // no battle type, so it reaches the mission case. Types that need no details create a
        // plain target, and only unsupported ones give null.
        BaseQuestTarget target = kind switch
        {
            Item_craft when what == "gear" => new CraftQuest { RarityType = Rarity.Common },
            Item_craft => new CraftQuest { RecipeTemplateId = row.GetReference("what", "recipes") },
            Item_equip => CreateEquipQuest(
                row.GetReferences(
                    "what",
                    ["heroes", "tutorial-heroes", .. ItemBuilder.Tables, "dyes", "runes", "enchantments"]
                )
            ),
            Item_sell => new SellItemQuest { SellType = row.GetEnum<SellType>("what") },
            Battle_win or Battle_lose when Enum.TryParse<BattleType>(what, ignoreCase: true, out var type) =>
                new BattleQuest { BattleType = type },
            Battle_win or Battle_lose => new BattleQuest
            {
                MissionTemplateId = row.GetReference("what", "missions", "tutorial-battles"),
            },
            Build_level => new BuildQuest { TemplateId = row.GetReference("what", "buildings") },
            Unit_level or Unit_star or Unit_rarity => new UpgradeUnitQuest
            {
                HeroTemplateId = row.GetReference("what", "heroes"),
            },
            Learn_tech => new TechnologyQuest { TemplateId = row.GetReference("what", "technologies") },
            Quest_complete => new CompletedQuest
            {
                TemplateId = row.GetReference("what", "story-quests"),
                Count = row.GetInt("times"),
            },
            Tower_level => new TowerQuest { RequiredLevel = row.GetInt("times") },
            Grind_battle_win => new GrindBattleQuest
            {
                TemplateId = row.GetReference("what", "grind-places") is { } place ? place + "_1" : null,
            },
            Get_citizen_gold => new CitizenGoldQuest(),
            Buy_shop_item => new ShopItemQuest(),
            Clan_boss => new ClanBossQuest(),
            Level_up or Item_equiped or Login or player_event or Quest_daily => new(),
            Battle_start or Battle_count or Battle_reward => new(),
            _ => null,
        };
        if (target == null)
            row.ReportError($"QuestBuilder.CreateTarget does not support {kind}.");
        target ??= new();
        // Set for all types of task, even where a class has its own field for the number. For
        // Tower_level with 5 in "times", both RequiredLevel and RequiredCount are 5.
        target.Type = kind;
        target.RequiredCount = row.GetInt("times");
        if (target.RequiredCount < 1)
            row.ReportError("The number in the column \"times\" should be at least 1.");
        return target;
    }

    /// <summary>Creates the target of an equip quest. It needs a hero, to whom the client leads the player.</summary>
    static EquipQuest CreateEquipQuest(List<string> heroAndGear) =>
        new() { HeroTemplateId = heroAndGear.FirstOrDefault(), TemplateId = heroAndGear.ElementAtOrDefault(1) };

    /// <summary>
    /// Creates either a chain of daily missions, with one battle for each place, or a small quest
    /// with a single battle.
    /// </summary>
    static ErrandTemplate CreateErrand(SourceRow row, SourceTables tables, GameTables game)
    {
        bool isChain = row.GetText("kind") == "daily";
        // The order of the places is the order of the battles in a chain. The table needs at least
        // one row, since the first gives the campaign and the last serves as a fallback.
        var places = tables["errand-places"];
        var rows = tables.GetRowsById("errand-battles").Values.Where(battle => battle.Group == row.Id).ToList();
        // Keeps the order and length of the rows, because the loop below uses one index for both
        // lists.
        var battles = rows.ConvertAll(battle =>
            MissionBuilder.CreateMission(battle.Id, battle, battle, TownCampaign, battle.GetInt("food"), game)
        );
        // Links the battles in table order: of a, b and c, a leads to b, b leads to c, and c has
        // no successor.
        foreach (var (index, battle) in battles.Index())
        {
            battle.Type = "PVE";
            battle.MissionType = MissionTypes.SMALL_QUEST_MISSION;
            battle.ReplayIsNotAllowed = true;
            // A small quest keeps the type set above. A chain replaces it and also needs positions
            // on the map.
            if (isChain)
            {
                battle.MissionType = rows[index].GetBool("boss")
                    ? MissionTypes.DAILY_MISSION_BOSS
                    : MissionTypes.DAILY_MISSION;
                // A battle without a place gets any position, because the error is reported below.
                battle.Position = CampaignMap.GetMarkerPosition(places.ElementAtOrDefault(index) ?? places[^1]);
            }
            // The only battle of a small quest is the end of the list too, but it is not marked as
            // the last mission.
            if (battle == battles[^1])
                battle.IsLastMission = isChain;
            else
                battle.NextMissions.Add(battles[index + 1].Id);
        }
        if (battles.Count != (isChain ? places.Count : 1))
            row.ReportError(
                $"It has {battles.Count} battles in errand-battles.txt, but needs {(isChain ? places.Count : 1)}."
            );
        // Merges the loot of all battles by item, so an item that two battles can give is listed
        // once. The query only runs when the result is joined below.
        var loot = battles
            .SelectMany(battle => battle.PossibleItems)
            .GroupBy(loot => loot.Item.Id)
            .Select(same => FormatLoot([.. same], game));
        return new()
        {
            Id = row.Id,
            Name = row.NameKey,
            Description = row.DescriptionKey,
            Citizen = row.GetReference("citizen", "citizens"),
            From = GetMission("from"),
            Until = GetMission("until"),
            Battles = battles,
            Campaign = places[0].Group,
            PossibleItems = string.Join(';', loot.Where(x => x != null)),
        };

        // An empty column gives an empty list, so the errand has no such condition.
        List<ShortItemDto> GetMission(string column) =>
            row.GetReference(column, "missions") is { } mission ? [ItemType.MISSION.Of(mission)] : [];
    }

    /// <summary>
    /// Describes the possible loot of one item in the format that the client reads. Null for types that it does not
    /// know, which are only shown in the battles.
    /// </summary>
    /// <param name="drops">The item's entry in each battle that can give it.</param>
    static string FormatLoot(List<ChanceShortItemDto> drops, GameTables game)
    {
        // The entries were grouped by id, so the first one can stand for all of them.
        var item = drops[0].Item;
        // Gear is described by its type, rarity and level instead of its id and count. Rarity and
        // level are each written twice: rarity 3 and level 5 end in ":3:3:5:5".
        if (item.Type == ItemType.ITEM && game.Config.ItemArtifacts.Find(x => x.ID == item.Id) is { } gear)
            return $"item:{gear.Type}:{(int)gear.Rarity}:{(int)gear.Rarity}:{gear.Level}:{gear.Level}";
        // The ids "soft" and "hard" come first, so that they become "gold" whatever their type.
        string keyword = item switch
        {
            { Id: "soft" or "hard" } => "gold",
            { Type: ItemType.COIN or ItemType.PLAYER } => "coin", // PLAYER is the player's experience
            { Type: ItemType.CATALYST } => "catalyst",
            { Type: ItemType.CRAFT_BOOSTER } => "stone",
            _ => null,
        };
        if (keyword == null)
            return null;

        // The lower bound is the smallest amount from a single battle, the upper bound the sum of
        // all. If one battle gives 2 to 5 and another 3 to 4, the text ends in ":2:9".
        int minFromOneBattle = drops.Min(loot => loot.MinCount);
        int maxFromAllBattles = drops.Sum(loot => loot.MaxCount);
        return $"{keyword}:{item.Id}:{minFromOneBattle}:{maxFromAllBattles}";
    }
}
