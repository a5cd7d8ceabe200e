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
using Korvo.Remote.RemoteData;
using Korvo.Tests.Server;
using static Korvo.Game.DTO.QuestTargetType;
using static Korvo.Remote.RemoteEventName;

/// <summary>What the server gives players to do, how it counts that, and what it pays.</summary>
public sealed class QuestRulesTests() : ServerTest(GameWithALesson())
{
    /// <summary>Lessons will have quests of which only the client knows when they are done.</summary>
    static GameContent GameWithALesson()
    {
        var content = BuiltContent.GameWith(_ => { });
        content.Rules.Quests.Story.Add(new() { Id = "quest_look", Target = new() { Type = player_event, RequiredCount = 1 } });
        return content;
    }

    void Load(string game)
    {
        SavedGame.Named(game).Load(Server.Game, Ada.Player.ID);
        Happen(new Arrived());
    }

    long Count(string id) => As(Ada, turn => turn.Account.Count(id));
    GivenQuest Quest(string id) => As(Ada, turn => Json.Copy(turn.Account.StoryQuests.Find(quest => quest.QuestId == id)));
    void Win(string mission) => As(Ada, turn => turn.WinMission(turn.Content.FindMission(mission), []));
    void Happen(Happening happening) => As(Ada, turn => turn.Announce(happening));

    static BattleEnded Battle(BattleType type, string mission, bool isWon = true) =>
        new(new() { BattleType = type, MissionId = mission, Reward = [new()] }, isWon, []);

    static CitizenServed Sale(CityRequestStatusType price) => new(ItemRequestType.buy, "citizen_bard", ItemType.COIN.Of("plank", 2), 90, price);

    [Fact]
    public void Every_kind_of_target_counts_what_it_asks_for_and_nothing_else() => As(Ada, turn =>
    {
        CraftRecipeDto sword = turn.Config.CraftRecipesMap["make_sword_1"], plank = turn.Config.CraftRecipesMap["make_plank"];
        InventoryItemDto Item(string id, ItemType type, long count) => new() { TemplateId = id, Types = type, Count = count };
        string blade = turn.Config.ItemArtifacts.Find(gear => gear.BID == "wpn_sword_warrior_01").ID;
        var made = new Crafted(sword, [Item(blade, ItemType.ITEM, 1)]);
        (BaseQuestTarget Target, Happening Happening, long Adds)[] cases =
        [
            (new CraftQuest { RecipeTemplateId = "make_sword_1" }, made, 1),
            (new CraftQuest { RecipeTemplateId = "make_plank" }, made, 0),
            (new CraftQuest { RarityType = Rarity.Common }, made, 1),
            (new CraftQuest { RarityType = Rarity.Common }, new Crafted(plank, [Item("plank", ItemType.COIN, 1)]), 0),
            (new CraftQuest(), new Crafted(plank, []), 1),
            (new SellItemQuest(), new Sold([Item(blade, ItemType.ITEM, -2), Item("wood", ItemType.COIN, -1)], 9), 3),
            (new SellItemQuest { TemplateId = "wood" }, new Sold([Item(blade, ItemType.ITEM, -2)], 9), 0),
            (new EquipQuest { HeroTemplateId = "hero_5" }, new Equipped("hero_5", blade), 1),
            (new EquipQuest { HeroTemplateId = "hero_1" }, new Equipped("hero_5", blade), 0),
            (new EquipQuest { TemplateId = "wpn_axe_warrior_01" }, new Equipped("hero_5", blade), 0),
            (new BattleQuest { Type = Battle_win }, Battle(BattleType.GRIND, "grind_wood_1"), 1),
            (new BattleQuest { Type = Battle_win }, Battle(BattleType.PVE, "camp_1_1", isWon: false), 0),
            (new BattleQuest { Type = Battle_lose }, Battle(BattleType.PVE, "camp_1_1", isWon: false), 1),
            (new BattleQuest { Type = Battle_win, BattleType = BattleType.DAILY }, Battle(BattleType.PVE, "camp_1_1"), 0),
            (new BattleQuest { Type = Battle_win, BattleType = BattleType.DAILY }, Battle(BattleType.DAILY, "dm_lunch_1"), 1),
            (new GrindBattleQuest { TemplateId = "grind_wood_1" }, new MissionWon("grind_wood_2", MissionTypes.GRIND), 1),
            (new GrindBattleQuest { TemplateId = "grind_wood_1" }, new MissionWon("grind_hide_1", MissionTypes.GRIND), 0),
            (new GrindBattleQuest(), new MissionWon("camp_1_1", MissionTypes.PVE), 0),
            (new BuildQuest(), new HouseRaised("house_forge", 2), 1),
            (new UpgradeUnitQuest { HeroTemplateId = "hero_1" }, new HeroRaised("hero_5", 2, 1, Rarity.Common), 0),
            (new TowerQuest(), new FloorWon(2), 1),
            (new ShopItemQuest(), new ShopPurchase("gift_daily"), 1),
            (new CitizenGoldQuest(), Sale(CityRequestStatusType.Normal), 90),
            (new SellItemQuest { SellType = SellType.PRICE_INCREASE }, Sale(CityRequestStatusType.PriceHigh), 2),
            (new SellItemQuest { SellType = SellType.PRICE_INCREASE }, Sale(CityRequestStatusType.PriceLow), 0),
            (new TechnologyQuest { TemplateId = "tech_merge" }, new TechnologyLearned("tech_bomb", 1), 0),
            (new ClanBossQuest(), Battle(BattleType.CLAN_BOSS, ""), 1),
            (new() { Type = Login }, new Arrived(), 1),
            (new() { Type = Level_up }, new LevelReached(4), 1),
            (new() { Type = Battle_start }, new BattleBegun(BattleType.PVE, "camp_1_1"), 1),
            (new() { Type = Battle_count }, Battle(BattleType.PVE, "camp_1_1", isWon: false), 1),
            (new() { Type = Battle_reward }, Battle(BattleType.PVE, "camp_1_1"), 1),
            (new() { Type = Quest_daily }, new DailyQuestCollected("x"), 1),
            (new CompletedQuest { Type = Quest_complete, TemplateId = "y" }, new StoryQuestCollected("x"), 0),
        ];
        Assert.All(cases, test => Assert.Equal(test.Adds, turn.Progress(test.Target, test.Happening)));
    });

    [Fact]
    public void A_quest_pays_once_when_it_is_done_and_opens_the_next()
    {
        string id = Quest("quest_planks").Id;
        Assert.Equal("error_quest_not_done", Ask(Ada, quest_complete, id));
        var plank = As(Ada, turn => turn.Config.CraftRecipesMap["make_plank"]);
        As(Ada, turn => turn.Practise("make_plank", 2));
        Happen(new Crafted(plank, []));
        Assert.Equal((QuestStatus.Completed, 2, null), (Quest("quest_planks").Status, Quest("quest_planks").Count, Quest("quest_sword")));

        long coins = Count("soft");
        var reply = (QuestCollectModel)Ada.Ask(quest_complete, new SimpleStringDto { Data = id });
        Assert.Equal(["soft", "wood"], reply.Reward.Select(item => item.TemplateId));
        Assert.Empty(((QuestCollectModel)Ada.Ask(quest_complete, new SimpleStringDto { Data = id })).Reward);
        Assert.Equal((40, QuestStatus.Started), (Count("soft") - coins, Quest("quest_sword").Status));
        Assert.Equal("error_quest_gone", Ask(Ada, quest_complete, "nobody"));
    }

    [Fact]
    public void What_a_quest_wants_made_can_be_made_by_then() => As(Ada, turn =>
    {
        var story = turn.Content.Rules.Quests.Story;
        IEnumerable<StoryQuestTemplate> Before(StoryQuestTemplate quest) =>
            quest.After.Select(id => story.Find(other => other.Id == id)).SelectMany(other => Before(other).Append(other)).Distinct();
        var lacking =
            from quest in story
            where quest.Target is CraftQuest
            from need in turn.Config.CraftRecipesMap[((CraftQuest)quest.Target).RecipeTemplateId].UsageRequirements ?? []
            where !turn.Account.Meets(need) && !quest.Needs.Exists(own => own.Id == need.Id && own.Value >= need.Value)
                && !Before(quest).Any(done => done.Target.RequiredCount >= need.Value
                    && (done.Target as BuildQuest)?.TemplateId == need.Id | (done.Target as TechnologyQuest)?.TemplateId == need.Id)
            select $"{quest.Id}: {need.Id} {need.Value}";
        Assert.Empty(lacking);
    });

    [Fact]
    public void Whoever_does_all_that_a_day_asks_opens_its_last_chest()
    {
        var tables = As(Ada, turn => turn.Content.Rules.Quests);
        var least = tables.Daily.GroupBy(quest => quest.Target.Type).Select(kind => kind.Min(quest => quest.Points)).Order().Take(tables.DailyCount);
        Assert.True(least.Sum() >= tables.Chests[^1].Points);
    }

    [Fact]
    public void What_only_the_client_can_see_is_done_when_it_says_so()
    {
        Assert.Equal("error_bad_request", Ask(Ada, quest_player_event, Quest("quest_planks").Id));
        Assert.Equal("ok", Ask(Ada, quest_player_event, Quest("quest_look").Id));
        Assert.Equal(QuestStatus.Completed, Quest("quest_look").Status);
    }

    [Fact]
    public void A_new_day_has_new_quests_and_closed_chests_however_long_the_player_was_away()
    {
        Load("middle");
        var before = As(Ada, turn => Json.Copy(turn.Account.QuestDay));
        Assert.Equal("error_chest_locked", Open("daily_chest_2"));
        Assert.Equal(("ok", "error_chest_opened"), (Open("daily_chest_1"), Open("daily_chest_1")));
        As(Ada, turn => turn.Account.QuestDay.Points = 40);

        SwitchOff(TimeSpan.FromDays(9));
        using var ada = new Peer(Server, "ada");
        ada.SignIn();
        var day = As(Ada, turn => Json.Copy(turn.Account.QuestDay));
        Assert.Single(As(Ada, turn => turn.Account.Letters.FindAll(letter => letter.Reward.Rewards.Exists(reward => reward.Id == "chest_wood"))));
        Assert.Equal((0, 0, 6), (day.Points, day.OpenedChests.Count, day.Quests.Count));
        Assert.Empty(day.Quests.Select(quest => quest.QuestId).Intersect(before.Quests.Select(quest => quest.QuestId)));
        Assert.Equal(before.Ends + 9 * 24 * 60 * 60, day.Ends);

        // The client has not asked for the new day yet, and the player collects what he still sees.
        As(Ada, turn => turn.Account.QuestDay.Quests[0].Status = QuestStatus.Completed);
        Server.Time.Now += TimeSpan.FromDays(1);
        Assert.NotEqual("ok", ada.Ask(daily_quest_collect, new SimpleStringDto { Data = day.Quests[0].QuestId }).Error);
        Assert.Equal(0, As(Ada, turn => turn.Account.QuestDay.Points));

        string Open(string chest) => Ada.Ask(daily_quest_chest_collect, new TakeDailyChestDto { ChestUid = chest }).Error;
    }

    [Fact]
    public void Whoever_is_there_when_a_day_begins_need_not_come_again()
    {
        Load("middle");
        var visits = new List<GivenQuest>();
        for (int days = 0; days < 9; days++)
        {
            Server.Time.Now += TimeSpan.FromDays(1);
            Ask(Ada, quests_get);
            visits.AddRange(As(Ada, turn => Json.Copy(turn.Account.QuestDay.Quests.FindAll(quest => quest.QuestId == "daily_visit"))));
        }
        Assert.NotEmpty(visits);
        Assert.All(visits, visit => Assert.Equal(QuestStatus.Completed, visit.Status));
    }

    [Fact]
    public void Others_can_be_asked_for_in_place_of_what_is_not_done()
    {
        Load("middle");
        var before = As(Ada, turn => Json.Copy(turn.Account.QuestDay.Quests));
        Assert.Equal("ok", Ask(Ada, quest_daily_reset));
        var after = As(Ada, turn => Json.Copy(turn.Account.QuestDay.Quests));
        Assert.Equal(before.Count, after.DistinctBy(quest => quest.QuestId).Count());
        Assert.All(before.Zip(after), pair => Assert.Equal(pair.First.Status != QuestStatus.Started, pair.First.QuestId == pair.Second.QuestId));
    }

    [Fact]
    public void A_chain_of_battles_is_fought_in_order_and_changed_once_with_premium()
    {
        Load("middle");
        var daily = As(Ada, turn => Json.Copy(turn.Account.DailyMission));
        string first = daily.Battles[0].Tid, second = daily.Battles[1].Tid;
        Assert.Equal("error_errand_gone", Enter(first));
        Assert.Equal("ok", Ada.Ask(accept_daily_mission_quest, new AcceptDailyMissionsModel { DailyMissionQuestId = daily.Id }).Error);
        Assert.Equal(("error_errand_gone", "ok"), (Enter(second), Enter(first)));
        Win(first);
        Assert.Equal(("error_errand_gone", "ok"), (Enter(first), Enter(second)));

        Assert.Equal("error_needs_premium", Reroll());
        As(Ada, turn => turn.Grant(ItemType.PREMIUM.Of("premium", 60)));
        Assert.Equal(("ok", "error_errand_rerolled"), (Reroll(), Reroll()));
        Assert.NotEqual(daily.Errand, As(Ada, turn => turn.Account.DailyMission.Errand));

        string Enter(string mission) => Try(Ada, turn => turn.EnterMission(mission, isAutoBattle: false));
        string Reroll() => Ada.Ask(reroll_daily_mission_quest, new WorkerSlotModel()).Error;
    }

    [Fact]
    public void Whoever_was_refused_leaves_and_another_one_comes_later()
    {
        Load("middle");
        var quest = As(Ada, turn => Json.Copy(turn.Account.SmallQuest));
        Assert.Equal(("ok", "error_errand_gone"), (Reject(), Reject()));
        Assert.Null(As(Ada, turn => turn.Account.SmallQuest.Errand));
        Server.Step(TimeSpan.FromMinutes(45));
        string next = As(Ada, turn => turn.Account.SmallQuest.Errand);
        Assert.False(next == null || next == quest.Errand);

        Win(next);
        Assert.Null(As(Ada, turn => turn.Account.SmallQuest.Errand));

        string Reject() => Ada.Ask(small_quest_reject, new RejectSmallQuestModel { questId = quest.Id }).Error;
    }
}
