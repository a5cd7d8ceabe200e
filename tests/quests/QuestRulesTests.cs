/*
 * Tests the server's rules for story quests, daily quests, daily missions and citizens' quests,
 * from their start to their reward. RunTurn reads or changes Ada's account directly, Publish feeds
 * a domain event into such a turn, and SendRequest goes the way of a client and returns "ok" or an
 * error code. A typical test prepares the account, lets events or time pass, and compares codes
 * and account. Progress has two sources: GetProgressFromEvent tells what one event adds, and
 * FindProgress reads from the account what was done before. StoryProgress imitates a player to
 * check that the story's demands can be met.
 */
namespace Korvo.Tests.Quests;

using DailyMissions;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Game.DTO;
using Korvo.Game.DTO.Quests;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.Game.SmallQuests;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Tests.Server;
using static Korvo.Game.DTO.QuestTargetType;
using static Korvo.Remote.RemoteEventName;

/// <summary>Which quests the server gives, how it counts progress, and what it pays.</summary>
public sealed class QuestRulesTests() : ServerFixture(CreateGameWithLesson())
{
    /// <summary>
    /// Adds "quest_look", which only the client can complete, because future lessons will have such quests, and
    /// "quest_report", a story quest whose end the client reports. "quest_dress" accepts any gear of one hero.
    /// </summary>
    static GameContent CreateGameWithLesson() =>
        BuiltContent.CreateVariant(changeRules: tables =>
            tables.Quests.Story.AddRange([
                new()
                {
                    // None of the three quests names needs or predecessors, so the tests find
                    // "quest_look" and "quest_report" in the account without doing anything first.
                    Id = "quest_look",
                    Target = new() { Type = player_event, RequiredCount = 1 },
                },
                new()
                {
                    Id = "quest_report",
                    Target = new() { Type = Battle_count, RequiredCount = 1 },
                    Gives = [ItemType.COIN.Of("soft", 1)],
                    IsDoneByClient = true,
                },
                new()
                {
                    Id = "quest_dress",
                    Target = new EquipQuest
                    {
                        Type = Item_equip,
                        HeroTemplateId = "hero_5",
                        RequiredCount = 1,
                    },
                },
            ])
        );

    /// <summary>
    /// The event is published inside a turn, without a request from the client. Tests that need the
    /// saved game untouched by a sign-in call LoadSavedGame alone.
    /// </summary>
    void LoadAndSignIn(string game)
    {
        LoadSavedGame(game);
        Publish(new PlayerSignedIn());
    }

    /// <summary>
    /// Finds the quest by the id of its template, while requests about story quests need the Id of
    /// the returned record. The result is a copy taken within the turn, or null if the account does
    /// not have the quest.
    /// </summary>
    PlayerQuest GetQuest(string id) =>
        RunTurn(Ada, turn => Json.Copy(turn.Account.StoryQuests.Find(quest => quest.QuestId == id)));

    /// <summary>
    /// Grants the victory directly, without entering or fighting the mission, so none of the checks
    /// made by EnterMission apply.
    /// </summary>
    void WinMission(string mission) =>
        RunTurn(Ada, turn => turn.GrantMissionVictory(turn.Content.FindMission(mission), []));

    void Publish(DomainEvent domainEvent) => RunTurn(Ada, turn => turn.Publish(domainEvent));

    /// <summary>
    /// The mission may be null or empty for battles that have none, such as those in the arena or
    /// against the clan boss. The single blank reward gives targets of type Battle_reward something
    /// to count.
    /// </summary>
    static BattleEnded CreateBattleEnded(BattleType type, string mission, bool isWon = true) =>
        new(
            new()
            {
                BattleType = type,
                MissionId = mission,
                Reward = [new()],
            },
            isWon,
            []
        );

    /// <summary>
    /// One sale has two measures: a target for gold counts the 90, and a target for sold items
    /// counts the 2 planks. The price status tells whether the player raised the price.
    /// </summary>
    static CitizenServed CreateCitizenServed(CityRequestStatusType price) =>
        new(ItemRequestType.buy, "citizen_bard", ItemType.COIN.Of("plank", 2), 90, price);

    /// <summary>
    /// Each case pairs a target with one event and the amount that the event must add. Many targets
    /// appear twice, once with a matching event and once with one that differs in a single respect,
    /// so that a filter which is ignored shows up.
    /// </summary>
    [Fact]
    public void Every_quest_target_counts_only_matching_events() =>
        RunTurn(
            Ada,
            turn =>
            {
                // The sword is gear and the plank is a stackable resource. Both are needed because
                // a filter by rarity accepts the sword and must ignore the plank.
                CraftRecipeDto sword = turn.Config.CraftRecipesMap["make_sword_1"];
                CraftRecipeDto plank = turn.Config.CraftRecipesMap["make_plank"];
                // The sign of the count matters: crafted items are passed with positive counts,
                // and sold ones with negative counts, as they leave the inventory.
                InventoryItemDto Item(string id, ItemType type, long count) =>
                    new()
                    {
                        TemplateId = id,
                        Types = type,
                        Count = count,
                    };
                // The base id "wpn_sword_warrior_01" is looked up to get the template id of a
                // piece of this gear. The cases rely on the piece found being of common rarity.
                string blade = turn.Config.ItemArtifacts.Find(gear => gear.BID == "wpn_sword_warrior_01").ID;
                // The same sword, one rarity higher. Crafted together with the common one, it
                // makes an open crafting target count 2.
                string rarer = turn.Config.FindNextRarity(blade).ID;
                // The recipe should produce the rarer sword. Paired with the common one as its
                // result, it describes a merge that went wrong, which must add 0 even for a target
                // that asks for common items.
                var merge = turn.Config.CraftRecipesMap["merge_" + rarer];
                var made = new ItemCrafted(sword, [Item(blade, ItemType.ITEM, 1)]);
                (BaseQuestTarget Target, DomainEvent Happening, long Adds)[] cases =
                [
                    (new CraftQuest { RecipeTemplateId = "make_sword_1" }, made, 1),
                    (new CraftQuest { RecipeTemplateId = "make_plank" }, made, 0),
                    (
                        new CraftQuest { RecipeTemplateId = "make_plank" },
                        new ItemCrafted(plank, [Item("plank", ItemType.COIN, 6)]),
                        6
                    ),
                    (new CraftQuest { RarityType = Rarity.Common }, made, 1),
                    (
                        new CraftQuest { RarityType = Rarity.Common },
                        new ItemCrafted(plank, [Item("plank", ItemType.COIN, 1)]),
                        0
                    ),
                    (new CraftQuest(), new ItemCrafted(plank, [Item("plank", ItemType.COIN, 6)]), 6),
                    (new CraftQuest(), new ItemCrafted(sword, [made.Items[0], Item(rarer, ItemType.ITEM, 1)]), 2),
                    (new CraftQuest { RarityType = Rarity.Common }, new ItemCrafted(merge, made.Items), 0), // a failure
                    (
                        new SellItemQuest(),
                        new ItemsSold([Item(blade, ItemType.ITEM, -2), Item("wood", ItemType.COIN, -1)], 9),
                        3
                    ),
                    (new SellItemQuest { TemplateId = "wood" }, new ItemsSold([Item(blade, ItemType.ITEM, -2)], 9), 0),
                    (new EquipQuest { HeroTemplateId = "hero_5" }, new ItemEquipped("hero_5", blade), 1),
                    (new EquipQuest { HeroTemplateId = "hero_1" }, new ItemEquipped("hero_5", blade), 0),
                    (new EquipQuest { TemplateId = "wpn_axe_warrior_01" }, new ItemEquipped("hero_5", blade), 0),
                    (new BattleQuest { Type = Battle_win }, CreateBattleEnded(BattleType.GRIND, "grind_wood_1"), 1),
                    (
                        new BattleQuest { Type = Battle_win },
                        CreateBattleEnded(BattleType.PVE, "camp_1_1", isWon: false),
                        0
                    ),
                    (
                        new BattleQuest { Type = Battle_lose },
                        CreateBattleEnded(BattleType.PVE, "camp_1_1", isWon: false),
                        1
                    ),
                    (
                        new BattleQuest { Type = Battle_win, BattleType = BattleType.DAILY },
                        CreateBattleEnded(BattleType.PVE, "camp_1_1"),
                        0
                    ),
                    (
                        new BattleQuest { Type = Battle_win, BattleType = BattleType.DAILY },
                        CreateBattleEnded(BattleType.DAILY, "dm_lunch_1"),
                        1
                    ),
                    (
                        new GrindBattleQuest { TemplateId = "grind_wood_1" },
                        new MissionWon("grind_wood_2", MissionTypes.GRIND),
                        1
                    ),
                    (
                        new GrindBattleQuest { TemplateId = "grind_wood_1" },
                        new MissionWon("grind_hide_1", MissionTypes.GRIND),
                        0
                    ),
                    (new GrindBattleQuest(), new MissionWon("camp_1_1", MissionTypes.PVE), 0),
                    (new BuildQuest(), new HouseUpgraded("house_forge", 2), 1),
                    (
                        new UpgradeUnitQuest { Type = Unit_level, HeroTemplateId = "hero_1" },
                        new HeroUpgraded("hero_5", Unit_level, 2, 1, Rarity.Common),
                        0
                    ),
                    (
                        new UpgradeUnitQuest { Type = Unit_level },
                        new HeroUpgraded("hero_5", Unit_level, 2, 1, Rarity.Common),
                        1
                    ),
                    (
                        new UpgradeUnitQuest { Type = Unit_level },
                        new HeroUpgraded("hero_5", Unit_rarity, 2, 1, Rarity.Common),
                        0
                    ),
                    (new TowerQuest(), new TowerFloorWon(2), 1),
                    (new ShopItemQuest(), new ShopPurchase("gift_daily"), 1),
                    (new CitizenGoldQuest(), CreateCitizenServed(CityRequestStatusType.Normal), 90),
                    (
                        new SellItemQuest { SellType = SellType.PRICE_INCREASE },
                        CreateCitizenServed(CityRequestStatusType.PriceHigh),
                        2
                    ),
                    (
                        new SellItemQuest { SellType = SellType.PRICE_INCREASE },
                        CreateCitizenServed(CityRequestStatusType.PriceLow),
                        0
                    ),
                    (new TechnologyQuest { TemplateId = "tech_merge" }, new TechnologyLearned("tech_bomb", 1), 0),
                    (new ClanBossQuest(), CreateBattleEnded(BattleType.CLAN_BOSS, ""), 1),
                    (new() { Type = Login }, new PlayerSignedIn(), 1),
                    (new() { Type = Level_up }, new LevelReached(4), 1),
                    (new() { Type = Battle_start }, new BattleStarted(BattleType.PVE, "camp_1_1"), 1),
                    (new() { Type = Battle_count }, CreateBattleEnded(BattleType.PVE, "camp_1_1", isWon: false), 1),
                    (new() { Type = Battle_reward }, CreateBattleEnded(BattleType.PVE, "camp_1_1"), 1),
                    (new() { Type = Quest_daily }, new DailyQuestCollected("x"), 1),
                    (new CompletedQuest { Type = Quest_complete, TemplateId = "y" }, new StoryQuestCollected("x"), 0),
                ];
                // Progress is measured in items and not in events: six planks from one craft add
                // 6, and selling 2 swords and 1 wood, passed as -2 and -1, adds 3, whatever the
                // price of 9. A target for "grind_wood_1" also accepts "grind_wood_2" but not
                // "grind_hide_1". Assert.All runs through all cases and reports each that fails,
                // not just the first.
                Assert.All(
                    cases,
                    test => Assert.Equal(test.Adds, turn.GetProgressFromEvent(test.Target, test.Happening))
                );
            }
        );

    [Fact]
    public void A_completed_quest_pays_once_and_unlocks_the_next()
    {
        // Requests name the quest in the account, so its Id is read before anything is sent.
        string id = GetQuest("quest_planks").Id;
        // Collecting too early is refused, and the quest must stay open for the steps below.
        Assert.Equal("error_quest_not_done", SendRequest(Ada, quest_complete, id));

        // The event only makes the quest look at the number of crafts.
        var recipe = RunTurn(Ada, turn => turn.Config.CraftRecipesMap["make_plank"]);
        RunTurn(Ada, turn => turn.IncreaseCraftCount("make_plank", 2));
        Publish(new ItemCrafted(recipe, []));
        Assert.Equal(QuestStatus.Completed, GetQuest("quest_planks").Status);
        // The event carried no items, so the 2 can only come from the counter of the recipe, which
        // was raised directly.
        Assert.Equal(2, GetQuest("quest_planks").Count);
        // Completing the quest is not enough to start its successor. That happens when the reward
        // is collected.
        Assert.Null(GetQuest("quest_helmet"));

        // The second time, there is no reward.
        long coins = GetAmount("soft");
        var reward = Collect();
        Assert.Equal(["soft", "wood"], reward.Select(item => item.TemplateId));
        // Collecting again is not an error but yields an empty reward, which allows a client to
        // repeat the request.
        Assert.Empty(Collect());
        // The first item of the reward is "soft", as the order checked above guarantees. The
        // balance must have grown by exactly this amount.
        Assert.Equal(reward[0].Count, GetAmount("soft") - coins);

        Assert.Equal(QuestStatus.Started, GetQuest("quest_helmet").Status);
        // An unknown id gets a different code than an unfinished quest, so the client can tell the
        // two apart.
        Assert.Equal("error_quest_gone", SendRequest(Ada, quest_complete, "no such quest"));

        List<InventoryItemDto> Collect() =>
            Ada.SendRequest<QuestCollectModel>(quest_complete, new SimpleStringDto { Data = id }).Reward;
    }

    [Fact]
    public void A_quest_that_the_client_completes_can_only_be_collected_when_its_target_is_reached()
    {
        // The quest has IsDoneByClient set. It therefore passes through a state that other quests
        // lack: its target is reached while its status is still Started.
        string id = GetQuest("quest_report").Id;
        Assert.Equal("error_quest_not_done", SendRequest(Ada, quest_complete, id));

        // The target is reached, but the quest is not completed before the client says so by collecting it.
        Publish(CreateBattleEnded(BattleType.PVE, "camp_1_1"));
        Assert.Equal(QuestStatus.Started, GetQuest("quest_report").Status);
        // One battle meets the required count of 1, so the same request that failed before now
        // completes the quest and pays its single coin reward.
        Assert.Single(Ada.SendRequest<QuestCollectModel>(quest_complete, new SimpleStringDto { Data = id }).Reward);
    }

    /// <summary>
    /// A recipe among the needs of a quest stands for a number of crafts. If it were the recipe
    /// that the quest asks for, the player would have to make the item before being told to make
    /// it. The test reads the built game, without the quests added for this class.
    /// </summary>
    [Fact]
    public void No_crafting_quest_requires_its_own_item_to_start() =>
        Assert.DoesNotContain(
            BuiltContent.Game.Tables.Quests.Story,
            quest => quest.Target is CraftQuest craft && quest.Needs.Exists(need => need.Id == craft.RecipeTemplateId)
        );

    /// <summary>
    /// Guards the content against dead ends. If a quest asked for something whose own requirements
    /// the story had not led to, the player would be stuck without a hint.
    /// </summary>
    [Fact]
    public void Every_story_quest_can_be_done_by_a_player_who_followed_the_story() =>
        RunTurn(
            Ada,
            turn =>
            {
                // For each quest, a player is built who has just reached it, and every requirement
                // of its target that this player does not meet is listed. Collecting them first
                // lets one failed run name all the gaps.
                var lacking =
                    from quest in turn.Content.Tables.Quests.Story
                    let player = new StoryProgress(quest, turn)
                    from need in Needs(quest.Target)
                    where !player.Meets(need)
                    select $"{quest.Id}: {need.Id} {need.Value}";
                Assert.Empty(lacking);

                // A craft needs what its recipe demands and the player level that unlocks it. A
                // house is checked for each level below the wanted one, because a level's entry
                // holds the requirements for leaving it: for level 3, the entries of levels 1 and
                // 2 count, but not that of 3. A technology is checked for its first level only,
                // and other targets demand nothing here.
                IEnumerable<ShortItemDto> Needs(BaseQuestTarget target) =>
                    target switch
                    {
                        CraftQuest { RecipeTemplateId: var recipe } =>
                        [
                            .. turn.Config.CraftRecipesMap[recipe].UsageRequirements ?? [],
                            .. from level in turn.Config.UnlockOnLevel
                            where level.Value.Exists(gift => gift.Id == recipe)
                            select ItemType.PLAYER.Of("level", level.Key),
                        ],
                        BuildQuest house => turn
                            .Config.HouseUpgrades.Where(level =>
                                level.Type == house.TemplateId && level.Level < house.RequiredCount
                            )
                            .SelectMany(level => level.Requirements),
                        TechnologyQuest lesson => turn
                            .Config.TechnologyTemplate.Find(level => level.Id == lesson.TemplateId && level.Level == 1)
                            .Requirements,
                        _ => [],
                    };
            }
        );

    /// <summary>A player who has done only what the story required up to this quest.</summary>
    sealed class StoryProgress : IPlayerProgress
    {
        readonly Turn _turn;
        /// <summary>
        /// The quests finished before the one under test. Their targets count as achieved.
        /// </summary>
        readonly List<StoryQuestTemplate> _done = [];
        /// <summary>
        /// The needs of the finished quests and of the one under test. They count as met, since the
        /// quest could not have started otherwise.
        /// </summary>
        readonly List<ShortItemDto> _has = [];

        public StoryProgress(StoryQuestTemplate quest, Turn turn)
        {
            _turn = turn;
            AddWithPredecessors(quest);
            // The quest was added with its predecessors and is taken out again: its needs must be
            // met already, but its own target is still to be done. Without this step, each quest
            // would help to fulfil itself.
            _done.Remove(quest);
        }

        void AddWithPredecessors(StoryQuestTemplate quest)
        {
            // Two quests may share a predecessor, which is then reached twice. Stopping here keeps
            // it from being added again and also ends the recursion if quests refer to each other
            // in a circle.
            if (_done.Contains(quest))
                return;
            _done.Add(quest);
            _has.AddRange(quest.Needs);
            // Each id must belong to a story quest. Find returns null for any other, and the
            // recursive call would fail on it.
            foreach (string id in quest.After)
                AddWithPredecessors(_turn.Content.Tables.Quests.Story.Find(other => other.Id == id));
        }

        /// <summary>
        /// Takes the highest value and not the sum, because needs state a level or total to reach:
        /// 2 and later 5 mean 5, not 7. Without a matching need the result is 0, as Max would throw
        /// on an empty sequence.
        /// </summary>
        int GetRequired(ItemType type, string id) =>
            _has.Where(need => need.Type == type && need.Id == id)
                .Select(need => (int)need.Value)
                .DefaultIfEmpty(0)
                .Max();

        /// <summary>
        /// Looks only at targets of the type T that pass the filter, and returns the largest count
        /// any of them asked for, or 0 if there is none. Two quests for 2 and 4 crafts of an item
        /// give 4, the least that the player must have made.
        /// </summary>
        int GetMaxDone<T>(Func<T, bool> isWanted)
            where T : BaseQuestTarget =>
            _done
                .Select(quest => quest.Target)
                .OfType<T>()
                .Where(isWanted)
                .Select(target => (int)target.RequiredCount)
                .DefaultIfEmpty(0)
                .Max();

        /// <summary>
        /// Needs of type PLAYER hold the player level. A player starts at level 1, so this is the
        /// result when the story has not asked for a level yet.
        /// </summary>
        public int Level =>
            Math.Max(
                1,
                _has.Where(need => need.Type == ItemType.PLAYER).Select(need => (int)need.Value).DefaultIfEmpty(0).Max()
            );

        /// <summary>
        /// The story says nothing about what is left in the inventory, so this answer comes from
        /// Ada's real account.
        /// </summary>
        public bool HasItem(string id, long count) => _turn.Account.CountItems(id) >= count;

        /// <summary>
        /// A recipe may have been demanded as a need or crafted for an earlier quest. The higher
        /// number holds, since both count the same crafts.
        /// </summary>
        public int GetCraftCount(string recipe) =>
            Math.Max(
                GetRequired(ItemType.RECIPE, recipe),
                GetMaxDone<CraftQuest>(craft => craft.RecipeTemplateId == recipe)
            );

        /// <summary>
        /// Combines the level in Ada's account, the level needed by the story and the level built
        /// for a finished quest. A house missing from the account counts as 0, so the result is
        /// never null.
        /// </summary>
        public int? GetHouseLevel(string house) =>
            new[]
            {
                _turn.Account.GetHouseLevel(house) ?? 0,
                GetRequired(ItemType.BUILD, house),
                GetMaxDone<BuildQuest>(build => build.TemplateId == house),
            }.Max();

        /// <summary>
        /// No quest target is consulted for masters, so only needs can raise this above 0.
        /// </summary>
        public int? GetMasterLevel(string house) => GetRequired(ItemType.BUILD_MASTER, house);

        /// <summary>
        /// The required count of a finished technology quest is taken as the level learned. Without
        /// such a quest the level is 0.
        /// </summary>
        public int? GetTechnologyLevel(string id) => GetMaxDone<TechnologyQuest>(lesson => lesson.TemplateId == id);

        /// <summary>
        /// The story gives no victories in expeditions to derive, so a requirement for them cannot
        /// be covered by it.
        /// </summary>
        public int? GetVictoryCount(string expedition) => 0;

        /// <summary>A mission counts as won if it comes before another one that was won.</summary>
        public MissionState? GetMissionState(string mission)
        {
            // The order of the keys in this table serves as the order in which missions are
            // played, and the comparison below depends on it.
            var missions = _turn.Content.Tables.Battle.Expectations.Keys.ToList();
            // Finds the furthest mission that the story required or a finished battle quest asked
            // for. Ids of other things and quests without a mission have the index -1 and cannot
            // win over a real mission.
            int last = _has.Select(need => need.Id)
                .Concat(_done.Select(quest => (quest.Target as BattleQuest)?.MissionTemplateId))
                .Max(missions.IndexOf);
            // If the furthest mission has index 4, those with the indices 0 to 4 are complete and
            // the one with index 5 is closed.
            return missions.IndexOf(mission) <= last ? MissionState.Complete : MissionState.Close;
        }
    }

    [Fact]
    public void Completing_all_daily_quests_opens_the_last_chest()
    {
        var tables = RunTurn(Ada, turn => turn.Content.Tables.Quests);
        // The quests of a day all have different types of targets. On the worst day, they bring the fewest points.
        var worstDay = tables
            .Daily.GroupBy(quest => quest.Target.Type)
            .Select(kind => kind.MinBy(quest => quest.Points))
            .OrderBy(quest => quest.Points)
            .Take(tables.DailyCount)
            .ToList();

        // Each kind of target is represented by its cheapest quest, and the cheapest kinds fill
        // the day. With kinds worth 5, 10 and 20 points and two quests a day, this would give 15.
        // If even this day suffices, so does any other.
        int points = worstDay.Sum(quest => quest.Points);
        // The chests are expected in ascending order of points, so the last one is the hardest to
        // reach.
        int needed = tables.Chests[^1].Points;
        Assert.True(
            points >= needed,
            $"{string.Join(", ", worstDay.Select(quest => quest.Id))} bring {points} points, and the last chest needs {needed}."
        );
    }

    [Fact]
    public void Chests_earned_by_daily_quests_but_not_opened_arrive_by_letter()
    {
        LoadAndSignIn("late");
        var tables = RunTurn(Ada, turn => turn.Content.Tables.Quests);
        // The first chest counts as opened, and the second will be earned without being opened.
        // Only the second may come by letter.
        var openedChest = tables.Chests[0];
        var earnedChest = tables.Chests[1];

        // To complete this quest, the player collects three others. He only lacks its points for the second chest.
        const string collectThree = "daily_diligent";
        const string uncompleted = "daily_train"; // The points of this one must not count.
        // Read from the table and not written down here, so the test still fits when the points in
        // the content change.
        int pointsOfQuest = tables.Daily.Find(quest => quest.Id == collectThree).Points;
        RunTurn(
            Ada,
            turn =>
            {
                var day = turn.Account.QuestDay;
                day.Quests = [new() { QuestId = collectThree }, new() { QuestId = uncompleted }];
                // If the chest needed 40 points and the quest gave 15, the day would stand at 25.
                // The chest is then reached only if the quest's points are added, and a missing
                // addition cannot go unnoticed.
                day.Points = earnedChest.Points - pointsOfQuest;
                // Marking the first chest as opened keeps it out of the letter, which the check
                // for a single reward relies on.
                day.OpenedChests = [openedChest.Id];
            }
        );

        Publish(new DailyQuestCollected("daily_visit"));
        Publish(new DailyQuestCollected("daily_visit"));
        // Two of the three collected quests are not enough. The refused request also shows that
        // the third event below is what completes the quest.
        Assert.Equal("error_quest_not_done", SendRequest(Ada, daily_quest_collect, collectThree));
        Publish(new DailyQuestCollected("daily_visit"));

        // The quest is completed now. He does not collect it before the day ends, but its points count.
        Server.Step(TimeSpan.FromDays(1));
        // The request comes after the day has ended, and by the time it is answered the unopened
        // chest must have been sent.
        Assert.Equal("ok", SendRequest(Ada, quests_get));
        var letter = RunTurn(Ada, turn => Json.Copy(turn.Account.Letters[^1]));
        // A chest holds different contents depending on the player's level. The last entry is for
        // the highest levels, which the player of the "late" game has reached.
        string typeForHighestLevels = earnedChest.Chests.Values.Last();
        // Single fails if the letter also brings the opened chest or one that the player has not
        // earned.
        Assert.Equal(typeForHighestLevels, letter.Reward.Rewards.Single().Id);
    }

    [Fact]
    public void Quests_with_special_counters_also_make_progress()
    {
        // These four counters are not tied to an ordinary target, so each needs an action of its
        // own further down.
        var story = RunTurn(
            Ada,
            turn =>
                turn.Content.Tables.Quests.Story.FindAll(quest =>
                    quest.Counts is "letters" or "honours" or "working" or "collected"
                )
        );
        // The quests are put straight into the account, whatever their needs are. Id and QuestId
        // are equal here, so the template's id can be used in requests too.
        RunTurn(
            Ada,
            turn =>
                turn.Account.StoryQuests.AddRange(
                    story.Select(quest => new PlayerQuest { Id = quest.Id, QuestId = quest.Id })
                )
        );
        // Signing in makes the server look at the new quests. None may be completed by that, or
        // the actions below would prove nothing.
        Publish(new PlayerSignedIn());
        Assert.All(
            story,
            quest =>
            {
                Assert.Equal(QuestStatus.Started, GetQuest(quest.Id).Status);
                // The server counts these things itself, so the client must not be able to report
                // them as done.
                Assert.Equal("error_bad_request", SendRequest(Ada, quest_player_event, quest.Id));
            }
        );

        // Ada's account must hold at least one letter with a reward and one worker from the start.
        string letter = RunTurn(Ada, turn => turn.Account.Letters[0].Metadata.Id);
        string worker = RunTurn(Ada, turn => turn.Account.Workers[0].Id);
        Assert.Equal(
            "ok",
            Ada.SendRequest(mail_reward_take, new MailRewardTakeRequestDto { MailIds = [letter] }).Error
        );
        // This victory earns the achievement "win_1", which could not be taken in the next step
        // without it.
        Publish(CreateBattleEnded(BattleType.PVE, "camp_1_1"));
        Assert.Equal("ok", SendRequest(Ada, take_achievement, "win_1"));
        Assert.Equal(
            "ok",
            Ada.SendRequest(worket_set, new WorkerSlotModel { WorkerId = worker, HouseType = "house_forge" }).Error
        );
        Assert.Equal(
            "ok",
            Ada.SendRequest(
                house_collect_res,
                new ExtractedResourcesCollectRequestModel { HouseType = "house_sawmill", ResourceId = "wood" }
            ).Error
        );
        // Each action served one of the four quests: taking a reward from a letter, taking an
        // achievement, giving a worker a place and collecting resources. One that has no effect
        // leaves its quest open.
        Assert.All(story, quest => Assert.Equal(QuestStatus.Completed, GetQuest(quest.Id).Status));
        // Assert.All also passes for an empty list, so the number makes sure that all four
        // counters were found in the content.
        Assert.Equal(4, story.Count);
    }

    [Fact]
    public void An_equip_quest_counts_dyes_and_runes_on_any_item() =>
        RunTurn(
            Ada,
            turn =>
            {
                // Asks what the account shows at this moment, without any event. This is the value
                // with which such a quest would start.
                long? GetEquipProgress(string thing) =>
                    turn.Account.FindProgress(
                        new EquipQuest
                        {
                            Type = Item_equip,
                            HeroTemplateId = "hero_1",
                            TemplateId = thing,
                        },
                        turn.Config
                    );
                // Ada's account already has this dye on an item and the bow on "hero_1", but
                // neither the crimson dye nor the rune nor the shield.
                Assert.Equal(1, GetEquipProgress("dye_azure"));
                Assert.Equal(0, GetEquipProgress("dye_crimson"));
                Assert.Equal(0, GetEquipProgress("rune_ember_1"));
                Assert.Equal(1, GetEquipProgress("wpn_bow_archer_01"));
                Assert.Equal(0, GetEquipProgress("arm_shield_01"));
                // Takes the main weapon of "hero_5", although the target names "hero_1", to show
                // that the hero does not matter for a rune.
                var sword = turn
                    .Account.Heroes.Find(hero => hero.TemplateId == "hero_5")
                    .EquippedArtifacts.ConvertAll(turn.Account.GetItem)
                    .Find(item => turn.GetGearTemplate(item).Slot == ArtifactSlot.MAIN_HAND);
                sword.Customization.Rune = ItemType.RUNE.Of("rune_ember_1");
                Assert.Equal(1, GetEquipProgress("rune_ember_1"));
                // Without any equipped gear, the rune still counts because it stays on its item,
                // but the bow falls back to 0 because gear counts only while it is worn.
                turn.Account.Heroes.ForEach(hero => hero.EquippedArtifacts.Clear());
                Assert.Equal(1, GetEquipProgress("rune_ember_1"));
                Assert.Equal(0, GetEquipProgress("wpn_bow_archer_01"));
            }
        );

    [Fact]
    public void Equip_quests_accept_better_gear_and_any_rune_or_enchantment() =>
        RunTurn(
            Ada,
            turn =>
            {
                // Looks the quest up in the real content, so the results depend on what the story
                // quests ask for there.
                long? GetMaxDone(string quest) =>
                    turn.Account.FindProgress(turn.Content.Tables.Quests.Story.Find(x => x.Id == quest), turn.Config);
                // Grants a new piece and makes it the only thing the hero wears. What was equipped
                // before is gone from the hero, so each check sees just this piece.
                string Equip(string hero, string gear)
                {
                    string piece = turn.Grant(ItemType.BASE_ITEM.Of(gear))[0].Id;
                    turn.Account.Heroes.Find(one => one.TemplateId == hero).EquippedArtifacts = [piece];
                    return piece;
                }
                // A high number alone is not enough. This staff is of another line than the one
                // the quest wants, while the healer's staff below is accepted.
                Equip("hero_6", "wpn_staff_mage_03");
                Assert.Equal(0, GetMaxDone("quest_staff"));
                Equip("hero_6", "wpn_staff_healer_02");
                Assert.Equal(1, GetMaxDone("quest_staff"));
                // Armour without an enchantment gives 0, so it must be the enchantment added next
                // that counts, and not the armour.
                string body = Equip("hero_5", "chr_body_medium_01");
                Assert.Equal(0, GetMaxDone("quest_charm"));
                // Another test fulfils the same quest with "ench_oak_1", so the quest is not bound
                // to one enchantment.
                turn.Account.GetItem(body).Customization.Enchantment = new() { Id = "ench_ward_1" };
                Assert.Equal(1, GetMaxDone("quest_charm"));
                // A frost rune fulfils "quest_ember", which another test fulfils with an ember
                // rune. The kind of rune is therefore not compared.
                turn.Account.GetItem(Equip("hero_1", "wpn_bow_archer_01")).Customization.Rune = new()
                {
                    Id = "rune_frost_1",
                };
                Assert.Equal(1, GetMaxDone("quest_ember"));
            }
        );

    [Fact]
    public void Daily_quests_of_the_first_day_count_for_the_story()
    {
        // The third mission unlocks the daily quests.
        foreach (string mission in new[] { "camp_1_1", "camp_1_2", "camp_1_3" })
            WinMission(mission);

        // The status is set directly, because only collecting matters here and the quests of the
        // day differ.
        RunTurn(Ada, turn => turn.Account.QuestDay.Quests.ForEach(quest => quest.Status = QuestStatus.Completed));
        // Daily quests are collected by the id of their template, unlike story quests, which are
        // named by their own Id.
        var dailyQuests = RunTurn(Ada, turn => turn.Account.QuestDay.Quests.ConvertAll(quest => quest.QuestId));

        // The story quest asks for two daily quests.
        Assert.Equal("ok", SendRequest(Ada, daily_quest_collect, dailyQuests[0]));
        // One of two is collected. The other is completed as well, so the story quest evidently
        // counts collected quests and not completed ones.
        Assert.Equal(QuestStatus.Started, GetQuest("quest_first_daily").Status);
        Assert.Equal("ok", SendRequest(Ada, daily_quest_collect, dailyQuests[1]));
        Assert.Equal(QuestStatus.Completed, GetQuest("quest_first_daily").Status);
    }

    [Fact]
    public void A_gift_from_the_shop_counts_for_a_story_quest_that_starts_later()
    {
        // Null and not 0: before the first purchase the account has no record of it.
        Assert.Null(GetInitialProgress());
        Assert.Equal(
            "ok",
            Ada.SendRequest(buy_in_game_item, new InternalPurchaseRequestDto { Key_code = "gift_daily" }).Error
        );
        Assert.Equal(1, GetInitialProgress());

        // The progress with which the quest would start now.
        long? GetInitialProgress() =>
            RunTurn(
                Ada,
                turn =>
                {
                    // The quest itself is passed and not just its target, and it does not have to
                    // be in the account for this.
                    var quest = turn.Content.Tables.Quests.Story.Find(quest => quest.Id == "quest_gift");
                    return turn.Account.FindProgress(quest, turn.Config);
                }
            );
    }

    [Fact]
    public void Story_quests_count_what_was_done_before_they_started()
    {
        // No sign-in event is published here, so the game stays as it was saved until the account
        // is prepared below.
        LoadSavedGame("late");
        // The event for equipped gear names the template id, while the grant below takes the base
        // id, so the first must be looked up.
        string axe = RunTurn(Ada, turn => turn.Config.ItemArtifacts.Find(gear => gear.BID == "wpn_axe_warrior_01").ID);
        // All events count, but a quest never counts more than it asks for.
        (string Quest, DomainEvent Event, long Count)[] cases =
        [
            ("quest_arena", CreateBattleEnded(BattleType.RATING_PVP, null), 1),
            ("quest_small", CreateBattleEnded(BattleType.SMALL_QUEST, "errand"), 1),
            ("quest_chain", CreateBattleEnded(BattleType.DAILY, "errand"), 1),
            ("quest_dragon", CreateBattleEnded(BattleType.CLAN_BOSS, null), 1),
            ("quest_haggle", CreateCitizenServed(CityRequestStatusType.PriceHigh), 1),
            ("quest_trade", CreateCitizenServed(CityRequestStatusType.Normal), 2 * 90), // from both citizens
            ("quest_sell", new ItemsSold([new() { TemplateId = "plank", Count = -1 }], 1), 2),
            ("quest_first_daily", new DailyQuestCollected("daily_visit"), 1),
            ("quest_gift", new ShopPurchase("food_1"), 1),
            // Since then, the workers have become idle, the axe with all that was put on it has been lost, and the
            // technologies have been reset.
            ("quest_workers", new EfficiencyChanged("house_forge", 0), 1),
            ("quest_colours", new ItemCustomized("axe"), 1),
            ("quest_charm", new ItemsSpent([]), 1),
            ("quest_ember", new ItemsSpent([]), 1),
            ("quest_arm", new ItemEquipped("hero_5", axe), 1),
            ("quest_dress", new ItemEquipped("hero_5", axe), 1),
            ("quest_lesson", new ItemsSpent([]), 1),
        ];
        RunTurn(
            Ada,
            turn =>
            {
                // With no story quest in the account, the events cannot be counted by a running
                // quest. What the quests show later must come from records kept in the account.
                turn.Account.StoryQuests.Clear();
                // Dyes, runes and enchantments in the saved game could fulfil the quests by
                // themselves, so they are removed before one item gets all three.
                turn.Account.Inventory.ForEach(item => item.Customization = new());
                var item = turn.Account.GetItem(turn.Grant(ItemType.BASE_ITEM.Of("wpn_axe_warrior_01"))[0].Id);
                item.Customization.Dyes = [new() { DyeTemplate = "dye_crimson" }];
                item.Customization.Enchantment = new() { Id = "ench_oak_1" };
                item.Customization.Rune = new() { Id = "rune_ember_1" };
                // The axe is worn while the events are published, because the events themselves do
                // not tell what was put on it.
                turn.Account.Heroes.Find(hero => hero.TemplateId == "hero_5").EquippedArtifacts = [item.Id];
            }
        );
        // All events happen before the first quest is checked. An expected count can therefore
        // include those of other rows, such as the 180 gold from two sales of 90 each.
        foreach (var before in cases)
            Publish(before.Event);
        RunTurn(
            Ada,
            turn =>
            {
                // From here on, the present state fulfils none of these quests. A count taken from
                // it would be 0, so only what was remembered at the time of the events can pass.
                turn.Account.Workers.ForEach(worker => worker.WorkBuildId = "");
                turn.Account.Heroes.ForEach(hero => hero.EquippedArtifacts.Clear());
                turn.Account.Inventory.ForEach(item => item.Customization = new());
                turn.Account.Technologies.ForEach(technology => technology.Level = 0);
            }
        );

        foreach (var (quest, _, count) in cases)
        {
            RunTurn(
                Ada,
                turn =>
                {
                    // All other quests are marked as collected, so the predecessors of the one
                    // under test are done, whichever they are, and it is the only one left to
                    // start.
                    var others = turn.Content.Tables.Quests.Story.Where(other => other.Id != quest);
                    turn.Account.StoryQuests.AddRange(
                        others.Select(other => new PlayerQuest { QuestId = other.Id, Status = QuestStatus.Collected })
                    );
                }
            );
            // Collecting a story quest makes the server look for quests that can start now. The
            // one named here serves only as the trigger.
            Publish(new StoryQuestCollected("quest_oaks"));
            // The quest's name is part of both sides, so a failure shows which row it belongs to.
            Assert.Equal((quest, count), (quest, GetQuest(quest).Count));
            // The next round needs an empty list again. Otherwise its quest would already be there
            // as collected and would not start.
            RunTurn(Ada, turn => turn.Account.StoryQuests.Clear());
        }
    }

    [Fact]
    public void The_client_can_complete_only_quests_that_the_server_cannot_observe()
    {
        // The server counts the planks, but cannot see where the player looks.
        Assert.Equal("error_bad_request", SendRequest(Ada, quest_player_event, GetQuest("quest_planks").Id));
        // No event has been published for this quest, so the request alone completes it.
        Assert.Equal("ok", SendRequest(Ada, quest_player_event, GetQuest("quest_look").Id));
        Assert.Equal(QuestStatus.Completed, GetQuest("quest_look").Status);
    }

    [Fact]
    public void Each_new_day_brings_new_quests_and_closed_chests()
    {
        LoadAndSignIn("middle");
        var before = RunTurn(Ada, turn => Json.Copy(turn.Account.QuestDay));
        // The saved game must contain a quest that is still running, or Find returns null and the
        // test fails here.
        string undone = before.Quests.Find(quest => quest.Status == QuestStatus.Started).QuestId;
        Assert.Equal("error_quest_not_done", SendRequest(Ada, daily_quest_collect, undone));
        // The three codes cover the states of a chest: too few points, ready to open and already
        // opened.
        Assert.Equal("error_chest_locked", Open("daily_chest_2"));
        Assert.Equal("ok", Open("daily_chest_1"));
        Assert.Equal("error_chest_opened", Open("daily_chest_1"));
        // Completed quests count too, even if the player has not collected them.
        RunTurn(Ada, turn => turn.Account.QuestDay.Points = 0);
        RunTurn(Ada, turn => turn.Account.QuestDay.Quests.ForEach(quest => quest.Status = QuestStatus.Completed));

        RestartServer(TimeSpan.FromDays(9));
        // Signing in with a new client after the restart is what brings Ada into the new day.
        using var ada = new TestClient(Server, "ada");
        ada.SignIn();
        var day = RunTurn(Ada, turn => Json.Copy(turn.Account.QuestDay));
        // One letter is expected although nine days have passed, since only the day before the
        // pause had completed quests.
        Assert.Single(
            RunTurn(
                Ada,
                turn =>
                    turn.Account.Letters.FindAll(letter =>
                        letter.Reward.Rewards.Exists(reward => reward.Id == "chest_wood")
                    )
            )
        );
        Assert.Equal(0, day.Points);
        Assert.Empty(day.OpenedChests);
        Assert.Equal(6, day.Quests.Count);
        // None of the new quests may have been there on the last day played, so a day does not
        // repeat its predecessor.
        Assert.Empty(day.Quests.Select(quest => quest.QuestId).Intersect(before.Quests.Select(quest => quest.QuestId)));
        // The end of a day is given in seconds. Nine days add 9 * 24 * 60 * 60 = 777600, which
        // also shows that the hour of the change does not drift.
        Assert.Equal(before.Ends + 9 * 24 * 60 * 60, day.Ends);

        // The client has not requested the new day yet, and the player collects a quest that he still sees.
        RunTurn(Ada, turn => turn.Account.QuestDay.Quests[0].Status = QuestStatus.Completed);
        Server.Time.Now += TimeSpan.FromDays(1);
        // Any code but "ok" will do here. What counts is that the quest of the past day is not
        // paid.
        Assert.NotEqual(
            "ok",
            ada.SendRequest(daily_quest_collect, new SimpleStringDto { Data = day.Quests[0].QuestId }).Error
        );
        // The completed quest must not bring points to the new day either.
        Assert.Equal(0, RunTurn(Ada, turn => turn.Account.QuestDay.Points));

        string Open(string chest) =>
            Ada.SendRequest(daily_quest_chest_collect, new TakeDailyChestDto { ChestUid = chest }).Error;
    }

    [Fact]
    public void A_player_online_at_midnight_completes_the_visit_quest()
    {
        LoadAndSignIn("middle");
        var visits = new List<PlayerQuest>();

        // The quest does not come every day. It is drawn at random, but with the same result in each run of the test.
        for (int days = 0; days < 9; days++)
        {
            // The player stays signed in while the clock passes midnight, so no new sign-in can
            // complete the quest.
            Server.Time.Now += TimeSpan.FromDays(1);
            SendRequest(Ada, quests_get);
            visits.AddRange(
                RunTurn(
                    Ada,
                    turn => Json.Copy(turn.Account.QuestDay.Quests.FindAll(quest => quest.QuestId == "daily_visit"))
                )
            );
        }
        // Without this check the test would pass if the quest were never drawn, because Assert.All
        // accepts an empty list.
        Assert.NotEmpty(visits);
        Assert.All(visits, visit => Assert.Equal(QuestStatus.Completed, visit.Status));
    }

    [Fact]
    public void Unfinished_daily_quests_can_be_replaced()
    {
        LoadAndSignIn("middle");
        var before = GetDailyQuests();
        // The saved game must hold both kinds. With only one of them, either the replacing or the
        // keeping would go untested.
        Assert.Contains(before, quest => quest.Status == QuestStatus.Started);
        Assert.Contains(before, quest => quest.Status != QuestStatus.Started);

        Assert.Equal("ok", SendRequest(Ada, quest_daily_reset));

        var after = GetDailyQuests();
        // The number stays the same and no quest appears twice, so a replacement may not equal one
        // that is kept.
        Assert.Equal(before.Count, after.DistinctBy(quest => quest.QuestId).Count());
        // Quests are compared by their position, so a replacement has to take the place of the old
        // quest, and finished ones must not move.
        foreach (var (oldQuest, newQuest) in before.Zip(after))
        {
            bool isReplaced = newQuest.QuestId != oldQuest.QuestId;
            Assert.Equal(oldQuest.Status == QuestStatus.Started, isReplaced);
        }

        List<PlayerQuest> GetDailyQuests() => RunTurn(Ada, turn => Json.Copy(turn.Account.QuestDay.Quests));
    }

    /// <summary>The player has won all floors, and his heroes have reached the highest level.</summary>
    [Fact]
    public void Daily_quests_never_ask_for_the_impossible()
    {
        LoadAndSignIn("late");
        RunTurn(
            Ada,
            turn =>
            {
                // One more than the number of floors means that no floor is left to win. Together
                // with the heroes' levels, this rules out the quests for the tower and for
                // training.
                turn.Account.Info.TowerLevel = turn.Config.TowerMissions.Count + 1;
                turn.Account.Heroes.ForEach(hero => hero.Level = turn.Account.Limits.HeroMaxLevelLimit);
            }
        );
        // Holds two kinds of entries: the plain id for quests given at the start of a day, and the
        // id followed by " late" for those offered as replacements after the day's battles.
        HashSet<string> asked = [];
        for (int days = 0; days < 20; days++)
        {
            Server.Time.Now += TimeSpan.FromDays(1);
            SendRequest(Ada, quests_get);
            RunTurn(
                Ada,
                turn =>
                {
                    // With the daily missions already won, a quest that asks for them could no
                    // longer be fulfilled today.
                    turn.Account.DailyMission.Battles.ForEach(battle => battle.Status = MissionState.Complete);
                    foreach (var (index, quest) in turn.Account.QuestDay.Quests.Index())
                    {
                        asked.Add(quest.QuestId);
                        // The first four are finished for good, and the rest stay open so that
                        // each reset below has something to replace.
                        quest.Status = index < 4 ? QuestStatus.Collected : QuestStatus.Started;
                    }
                }
            );
            // Quests are drawn at random. Several resets on each of 20 days make it likely that a
            // quest which should be excluded would turn up.
            for (int times = 0; times < 5; times++)
            {
                SendRequest(Ada, quest_daily_reset);
                asked.UnionWith(
                    RunTurn(
                        Ada,
                        turn =>
                            turn.Account.QuestDay.Quests.Where(quest => quest.Status == QuestStatus.Started)
                                .Select(quest => $"{quest.QuestId} late")
                                .ToList()
                    )
                );
            }
        }
        // Proves that resets did offer quests and that their entries are spelled as expected.
        // Otherwise the checks for absent entries would pass without meaning.
        Assert.Contains("daily_wins late", asked);
        string[] impossible = ["daily_tower", "daily_train", "daily_visit", "daily_errand", "daily_diligent"];
        // Late in the day the list of excluded quests is longer, as some can be fulfilled early in
        // the day but not once its chances are used up.
        Assert.DoesNotContain(asked, quest => impossible.Any(id => quest == $"{id} late"));
        // These two are impossible for this player at any hour, so they must not appear at the
        // start of a day either.
        Assert.DoesNotContain("daily_tower", asked);
        Assert.DoesNotContain("daily_train", asked);
    }

    [Fact]
    public void Daily_missions_are_fought_in_order_and_can_be_replaced_once_with_premium()
    {
        LoadAndSignIn("middle");
        // A copy is kept because the reroll below replaces the mission, and the old errand is
        // needed for the comparison.
        var daily = RunTurn(Ada, turn => Json.Copy(turn.Account.DailyMission));
        string first = daily.Battles[0].Tid;
        string second = daily.Battles[1].Tid;

        // A mission cannot be entered before the player has accepted them, and the second one not before the first.
        Assert.Equal("error_errand_gone", Enter(first));
        Assert.Equal(
            "ok",
            Ada.SendRequest(
                accept_daily_mission_quest,
                new AcceptDailyMissionsModel { DailyMissionQuestId = daily.Id }
            ).Error
        );
        // Accepting opens only the first battle. The second one waits for a victory in it.
        Assert.Equal("error_errand_gone", Enter(second));
        Assert.Equal("ok", Enter(first));
        WinMission(first);
        // A battle that has been won cannot be entered again, while the next one has opened.
        Assert.Equal("error_errand_gone", Enter(first));
        Assert.Equal("ok", Enter(second));

        // The right to premium is checked first: the same request succeeds below as soon as
        // premium has been granted.
        Assert.Equal("error_needs_premium", Reroll());
        const int minutes = 60;
        RunTurn(Ada, turn => turn.Grant(ItemType.PREMIUM.Of("premium", minutes)));
        Assert.Equal("ok", Reroll());
        // Premium is still active, so this refusal is due to the limit of one replacement and not
        // to a missing right.
        Assert.Equal("error_errand_rerolled", Reroll());
        Assert.NotEqual(daily.Errand, RunTurn(Ada, turn => turn.Account.DailyMission.Errand));

        // Tries to enter within a turn and returns its error code, or "ok". A successful attempt
        // does not win the mission, so WinMission has to follow.
        string Enter(string mission) => GetTurnError(Ada, turn => turn.EnterMission(mission, isAutoBattle: false));
        // The client sends this record without any contents.
        string Reroll() => Ada.SendRequest(reroll_daily_mission_quest, new WorkerSlotModel()).Error;
    }

    [Fact]
    public void After_rejecting_a_citizens_quest_another_one_comes_later()
    {
        LoadAndSignIn("middle");
        // The id is read once, and Reject uses it for both calls, so the second names a quest that
        // is already gone.
        string id = RunTurn(Ada, turn => turn.Account.SmallQuest.Id);
        string rejectedMission = GetMission();
        Assert.Equal("ok", Reject());
        Assert.Equal("error_errand_gone", Reject());
        // A rejected quest leaves a gap: the record stays in the account, but it has no errand
        // during the pause.
        Assert.Null(GetMission());

        // The pause is read from the content, so the test waits exactly as long as the rules
        // demand, even if they change.
        int pauseSeconds = RunTurn(Ada, turn => turn.Content.Tables.Quests.SmallQuestRestRefused);
        Server.Step(TimeSpan.FromSeconds(pauseSeconds));
        string nextMission = GetMission();
        Assert.NotNull(nextMission);
        // The rejected mission must not be offered again straight away, or rejecting would achieve
        // nothing.
        Assert.NotEqual(rejectedMission, nextMission);

        // Winning its only battle ends the quest.
        WinMission(nextMission);
        Assert.Null(GetMission());

        // The mission of the citizen's quest, or null if there is none at the moment.
        string GetMission() => RunTurn(Ada, turn => turn.Account.SmallQuest.Errand);
        string Reject() => Ada.SendRequest(small_quest_reject, new RejectSmallQuestModel { questId = id }).Error;
    }

    [Fact]
    public void If_no_citizens_quest_suits_the_player_one_is_offered_when_there_is_one_again()
    {
        LoadAndSignIn("middle");
        string id = RunTurn(Ada, turn => turn.Account.SmallQuest.Id);
        var errands = RunTurn(Ada, turn => turn.Content.Tables.Quests.SmallQuests);
        // Copies the templates before the list is cleared. The list itself belongs to the running
        // game's content, so changing it changes what the server can offer.
        ErrandTemplate[] allErrands = [.. errands];

        errands.Clear();
        Assert.Equal("ok", Ada.SendRequest(small_quest_reject, new RejectSmallQuestModel { questId = id }).Error);
        // A day gives the server time to look for a new quest. With no templates left it must find
        // none and carry on without failing.
        Server.Step(TimeSpan.FromDays(1));
        Assert.Null(RunTurn(Ada, turn => turn.Account.SmallQuest.Errand));

        errands.AddRange(allErrands);
        // Nothing is requested or rejected in between, so the server must keep looking by itself
        // after an unsuccessful search.
        Server.Step(TimeSpan.FromDays(1));
        Assert.NotNull(RunTurn(Ada, turn => turn.Account.SmallQuest.Errand));
    }
}
