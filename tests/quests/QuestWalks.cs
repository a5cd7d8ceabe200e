/*
 * Drives the game through its quest book, the requests of citizens and their battles, and checks
 * which screen, text or stored value comes of it. Each test takes a prepared state from Walk, such
 * as New, Middle or Late, and hands Through a script of chained taps, waits and checks. Many
 * scripts first change the account on the server in Act and name in Refresh what has changed, and
 * only then touch the screen, because the client must have the new data before it is tapped. Sight
 * and Device are static, so the tests share them, and the common collection keeps xUnit from
 * running these tests in parallel within one process.
 */
namespace Korvo.Tests.Quests;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.DTO.Quests;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.Game.Quests;
using Korvo.LocalServer;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Tutorial;
using Korvo.UI;

/// <summary>The quest book and the citizens' battles, as a player meets them.</summary>
[Collection(nameof(OneClient))]
public sealed class QuestWalks
{
    /// <summary>
    /// How many quests are put into the book at once when the whole story is read. More lines than
    /// fit on the screen would make the check for a quest's name depend on scrolling.
    /// </summary>
    const int LinesInSight = 7;
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(1);

    [Fact]
    public void A_new_player_is_led_to_his_first_quest_and_collects_it() =>
        Walk.New.Through(game =>
        {
            game.Expect("Something to Build With")
                .Tap("quests")
                .See("Quests first")
                .Tap("Show me")
                .Expect("face_citizen_carpenter");
            game.Tap("Craft")
                .Rest()
                .Tap("Craft")
                .Back()
                .Back()
                .Await(() => Sight.Node == Driver.Town, "the town")
                .Wait(TimeSpan.FromMinutes(2));
            // The list pattern matches any result with at least one element, so the bench is
            // tapped again and again until no plank bench is found. The loop has no other end: a
            // tap must in time make the bench disappear.
            while (Sight.Find("benches/plank") is [_, ..])
                game.Tap("benches/plank").Wait(Moment);
            game.Expect("2/2").See("Quests town").Tap("quests").Rest();
            // Counted just before the reward is collected, so that the difference is the reward
            // alone: with 40 wood before, 50 are expected after it.
            long wood = game.Has("wood");
            game.Tap("Collect").Wait(Moment * 3).Expect("Heads First");
            Assert.Equal(wood + 10, game.Has("wood"));
        });

    /// <summary>
    /// Each row pairs a quest with the node that must be on top once its button was tapped. A quest
    /// that is done elsewhere from now on needs only its row changed, unless it also has a check of
    /// its own at the end.
    /// </summary>
    [Theory]
    [InlineData("quest_oaks", "MapScreenNode")]
    [InlineData("quest_forge", "BaseBuildingScreenNode")]
    [InlineData("quest_arm", "ProfileScreenView")]
    [InlineData("quest_woodcutters", "MapScreenNode")]
    [InlineData("quest_training", Driver.Town)]
    [InlineData("quest_small", Driver.Town)]
    [InlineData("quest_gift", "ShopScreenNode")]
    [InlineData("quest_arena", "CalibrationWelcomePopupNode")]
    [InlineData("quest_first_daily", "QuestScreenNode")]
    public void Each_quest_leads_to_where_it_is_done(string quest, string node) =>
        Walk.Middle.Through(game =>
        {
            game.Pair.Act(turn =>
            {
                // The list is emptied first so that the quest under test is the only one of the
                // story, and its button is the only one that the tap can mean.
                turn.Account.StoryQuests.Clear();
                turn.Account.StoryQuests.Add(new() { Id = "x", QuestId = quest });
                if (quest == "quest_gift")
                    turn.Grant(ItemType.PREMIUM.Of("premium", 60));
                turn.Refresh(Korvo.Remote.RemoteEventName.quest_list, Korvo.Remote.RemoteEventName.premium_store);
            });
            game.Tap("quests")
                .Tap("Story")
                .Tap(quest == "quest_first_daily" ? "Show me" : "go")
                .Await(() => Sight.Node == node, node)
                .Rest();
            // The node's name says only that some building is open. The text proves that it is the
            // right one.
            if (quest == "quest_forge")
                game.Expect("Forge");
            // The book itself is QuestScreenNode, so waiting for that node succeeds even if the
            // tap did nothing. Only this button, which belongs to the quests of the day, shows
            // that the book has changed its page.
            if (quest == "quest_first_daily")
                game.Expect("Replace unfinished");
            if (quest == "quest_gift")
                game.See("Quests gift").Expect("The crown's regards").Tap("Free");
        });

    [Fact]
    public void Who_has_to_make_gear_is_led_to_a_recipe_for_it() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.Pair.Act(turn =>
            {
                turn.Account.QuestDay.Quests = [new() { Id = "x", QuestId = "daily_gear" }];
                turn.Refresh(Korvo.Remote.RemoteEventName.daily_quests);
            });
            // A recipe that makes no gear is selected beforehand. Otherwise the check at the end
            // could pass because of an earlier selection, without the quest having chosen
            // anything.
            game.Get<CraftStorage>().SelectTargetRecipe("make_plank");
            game.Tap("quests").Tap("Today").Tap("Show me").Rest();
            var chosen = game.Get<CacheDataController>().GetData<CraftItem>(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME);
            // Screen and recipe are compared as one tuple, so that a failure shows both at once.
            Assert.Equal(("CraftScreenNode", true), (Sight.Node, chosen.MainItemResult is ItemArtifact));
        });

    [Fact]
    public void Who_has_to_make_what_he_does_not_know_yet_is_led_to_the_recipe_that_leads_there() =>
        Walk.Middle.Undrawn.Through(game =>
        {
            game.Act(turn =>
            {
                // The test means something only while the player lacks this recipe. If the
                // prepared state ever teaches it, this fails here with a clear reason instead of
                // at the recipe chosen below.
                Assert.False(turn.Account.Knows("make_sword_3"));
                turn.Account.StoryQuests.Clear();
                turn.Account.StoryQuests.Add(new() { Id = "x", QuestId = "quest_masterpiece" });
                turn.Refresh(Korvo.Remote.RemoteEventName.quest_list);
            });
            game.Tap("quests").Tap("Story").Tap("Show me").Rest();
            var chosen = game.Get<CacheDataController>().GetData<CraftItem>(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME);
            // The quest needs make_sword_3, which is unknown, so the recipe on the way to it must
            // be selected instead.
            Assert.Equal(("CraftScreenNode", "make_sword_2"), (Sight.Node, chosen.ItemId));
        });

    /// <summary>
    /// With a buyer the quest must lead to his request, and without one it must leave the player in
    /// the town.
    /// </summary>
    [Theory]
    [InlineData("quest_sell", true), InlineData("quest_haggle", true), InlineData("quest_trade", true)]
    [InlineData("quest_sell", false), InlineData("quest_trade", false)]
    public void Who_has_to_sell_is_led_to_somebody_who_buys(string quest, bool isAnybodyThere) =>
        Walk.Middle.Through(game =>
        {
            game.Pair.Act(turn =>
            {
                var open = turn.Account.Trades.Open;
                // FindAll makes a new list, so the buyers are still at hand after they have been
                // removed from the open trades.
                var buyers = open.FindAll(trade => trade.RequestType == ItemRequestType.buy);
                open.RemoveAll(buyers.Contains);
                // Somebody who does not buy must remain, or the quest would have nobody wrong to
                // choose.
                Assert.NotEmpty(open);
                // The buyers are put back behind all others: sell, buy, sell becomes sell, sell,
                // buy. Code that simply took the first open trade would therefore fail. In the
                // other case nobody is left at all, not even those who sell.
                if (isAnybodyThere)
                    open.AddRange(buyers);
                else
                    open.Clear();
                turn.Account.StoryQuests.Clear();
                turn.Account.StoryQuests.Add(new() { Id = "x", QuestId = quest });
                turn.Refresh(
                    Korvo.Remote.RemoteEventName.quest_list,
                    Korvo.Remote.RemoteEventName.city_requests,
                    Korvo.Remote.RemoteEventName.citizens
                );
            });
            game.Rest().Tap("quests").Tap("Story").Tap("go").Rest();
            if (isAnybodyThere)
                game.Expect("Wants to buy");
            else
                Assert.Equal(Driver.Town, Sight.Node);
        });

    [Fact]
    public void All_that_a_quest_brings_stands_in_its_line() =>
        Walk.Middle.Through(game =>
        {
            // The quest is looked up by its number of rewards, not by name, so the test keeps to
            // the fullest line when the content changes.
            string most = BuiltContent.Game.Rules.Quests.Story.MaxBy(quest => quest.Gives.Count).Id;
            game.Pair.Act(turn =>
            {
                turn.Account.StoryQuests.Clear();
                turn.Account.StoryQuests.Add(new() { Id = "x", QuestId = most });
                turn.Refresh(Korvo.Remote.RemoteEventName.quest_list);
            });
            game.Tap("quests").Tap("Story").See("Quests richest");
            var line = Sight.Find("QuestLine")[0];
            // Widened by 1 so that rounding at the edge does not count as sticking out.
            var place = Sight.Seen(line).Grow(1);
            var rewards = line.GetDown<RectTransform>().Where(part => part.Name == "QuestReward").ToArray();
            // Assert.All passes on an empty array, so without this the test would succeed if no
            // reward were drawn or the part were renamed.
            Assert.NotEmpty(rewards);
            // The union of two rectangles equals the first only if the second lies wholly within
            // it. A reward that sticks out on any side makes the union larger and fails.
            Assert.All(rewards, reward => Assert.Equal(place, place.Union(Sight.Seen(reward.Object))));
        });

    [Theory]
    [InlineData("quest_honours"), InlineData("quest_letter"), InlineData("quest_workers"), InlineData("quest_stores")]
    [InlineData("quest_training"), InlineData("daily_battles")]
    public void What_has_no_screen_of_its_own_is_shown_in_the_town(string quest) =>
        Walk.Middle.Through(game =>
        {
            // The prefix of the id decides both which list of the account gets the quest and which
            // tab of the book is opened. The two must agree, or the quest is not on the page where
            // it is tapped.
            bool isOfToday = quest.StartsWith("daily", StringComparison.Ordinal);
            game.Pair.Act(turn =>
            {
                var given = isOfToday ? turn.Account.QuestDay.Quests : turn.Account.StoryQuests;
                given.Clear();
                given.Add(new() { Id = "x", QuestId = quest });
                turn.Refresh(Korvo.Remote.RemoteEventName.quest_list, Korvo.Remote.RemoteEventName.daily_quests);
            });
            game.Tap("quests").Tap(isOfToday ? "Today" : "Story");
            game.Tap("go").Await(() => Sight.Node == Driver.Town, "the town").Wait(Moment);
            // The town alone would not tell the player what to do, so something there must be
            // pointed at. The pointing has to end as soon as he taps the mail or the craft button
            // below.
            Assert.True(game.Get<SpecialReactiveProperty<TutorialObject>>().Value.IsPointing);
            game.See($"Quests way {quest}").Tap(quest == "quest_letter" ? "menu-mail" : "Craft").Rest();
            Assert.False(game.Get<SpecialReactiveProperty<TutorialObject>>().Value.IsPointing);
        });

    [Fact]
    public void Every_kind_of_quest_has_a_picture_and_leads_on() =>
        Walk.Late.Undrawn.Through(game =>
        {
            // Goes through the enum itself, so a new kind of quest without a picture fails here
            // even before any content uses it.
            Assert.All(
                Enum.GetValues<QuestTargetType>(),
                kind => Assert.NotNull(QuestWays.PictureOf(new() { Type = kind }))
            );
            var tables = BuiltContent.Game.Rules.Quests;
            // Quests with a lesson are left out. DistinctBy keeps the first target of each type,
            // so targets of the types A, B, A cause two walks, not three.
            var story = tables.Story.Where(quest => quest.Lesson == null).Select(quest => quest.Target);
            var targets = story.Concat(tables.Daily.Select(quest => quest.Target));
            foreach (var target in targets.DistinctBy(target => target.Type))
            {
                game.Tap("quests").Tap("Story").Rest();
                var quest = game.Get<QuestData>().AllQuests.First();
                // Only the client's copy of a quest gets the new target, and the server is not
                // told. The quest must be in the cache before ShowQuestExecution is sent, because
                // the message itself carries no quest.
                quest.QuestDto.Target = target;
                game.Get<CacheDataController>().AddCacheData("cache_SelectedQuest", quest);
                game.Send("ShowQuestExecution").Rest();
                Assert.True(Sight.Node != "QuestScreenNode", $"{target.Type} leads nowhere");
                // The next round starts with a tap on the quest button, which needs the town.
                game.GoHome();
            }
        });

    [Fact]
    public void A_quest_about_a_building_that_the_player_does_not_have_leads_nowhere() =>
        Walk.Middle.Through(game =>
        {
            game.Tap("quests").Tap("Story").Rest();
            var quest = game.Get<QuestData>().NextQuest;
            quest.QuestDto.Target = new BuildQuest { TemplateId = "house_of_cards" };
            game.Get<CacheDataController>().AddCacheData("cache_SelectedQuest", quest);
            game.Send("ShowQuestExecution").Rest();
            Assert.Equal("QuestScreenNode", Sight.Node);
        });

    [Fact]
    public void Each_quest_of_the_story_can_be_read_with_all_that_it_brings() =>
        Walk.Late.Through(game =>
        {
            game.Tap("quests").Tap("Story").Rest();
            int count = 0;
            // A turn is needed to read the content, so the count leaves it through the captured
            // variable.
            game.Pair.Act(turn => count = Readable(turn).Count);
            // Fills the book page by page: 16 quests make pages that start at 0, 7 and 14, and the
            // last holds two.
            for (int from = 0; from < count; from += LinesInSight)
            {
                game.Pair.Act(turn =>
                {
                    // The query runs only when AddRange reads it, after the list was cleared. That
                    // does no harm, because it reads the content and not the account.
                    var shown = Readable(turn).Skip(from).Take(LinesInSight);
                    turn.Account.StoryQuests.Clear();
                    turn.Account.StoryQuests.AddRange(
                        shown.Select(quest => new GivenQuest { Id = quest.Id, QuestId = quest.Id })
                    );
                    turn.Refresh(Korvo.Remote.RemoteEventName.quest_list);
                });
                game.Rest();
                // Copied with ToList because the game runs on during the waits in the loop and may
                // change its own collection.
                foreach (var quest in game.Get<QuestData>().AllQuests.ToList())
                {
                    game.Get<CacheDataController>().AddCacheData("cache_SelectedQuest", quest);
                    game.Wait(0.1).Expect(quest.QuestName);
                    Assert.Empty(Sight.Flaws());
                }
                // True for every fourth page, from 0, 28, 56 and so on, which keeps the number of
                // pictures small.
                if (from % (LinesInSight * 4) == 0)
                    game.Picture($"Quests story {from}");
            }

            static List<StoryQuestTemplate> Readable(Turn turn) =>
                turn.Content.Rules.Quests.Story.FindAll(quest => quest.Lesson == null);
        });

    [Fact]
    public void The_points_of_a_day_open_its_chests() =>
        Walk.Middle.Through(game =>
        {
            string OpenBook() => game.Tap("quests").Rest().Get<QuestData>().SelectedCategory.Id;

            Assert.Equal("DailyQuests", OpenBook());
            // The book is left on the other tab, so that opening it again shows whether it
            // remembers the last one.
            game.Tap("Story").GoHome();
            Assert.Equal("StoryQuests", OpenBook());
            // All is pressed twice, and taken once.
            game.Tap("Today").See("Quests today").Touch("chest1").Tap(Device.Pointer).Wait(Moment * 2);
            Assert.Equal("ChestScreenNode", Sight.Node);
            // Taps through the chest until the book is back. The limit of eight keeps a chest that
            // never closes from hanging the test, and the next step then fails instead.
            for (int taps = 0; taps < 8 && Sight.Node != "QuestScreenNode"; taps++)
                game.Tap("640,650").Wait(Moment);
            game.Touch("Collect").Tap(Device.Pointer).Rest().Tap("Replace unfinished").Rest().See("Quests renewed");
            game.Act(turn =>
            {
                foreach (var quest in turn.Account.QuestDay.Quests)
                    quest.Status = QuestStatus.Completed;
                turn.Refresh(Korvo.Remote.RemoteEventName.daily_quests);
            });
            // Once all quests of the day are completed, none is unfinished, so there must be
            // nothing to replace.
            Assert.Empty(Sight.Find("Replace unfinished"));
        });

    [Fact]
    public void No_quest_moves_to_where_one_was_collected_until_the_book_is_opened_anew() =>
        Walk.Middle.Through(game =>
        {
            game.Act(turn =>
            {
                // Only the first quest can be collected. A second tap at the same place would hit
                // the button of a started quest, and so leave the book, if the lines moved up at
                // once.
                foreach (var (index, quest) in turn.Account.QuestDay.Quests.Index())
                    quest.Status = index == 0 ? QuestStatus.Completed : QuestStatus.Started;
                turn.Refresh(Korvo.Remote.RemoteEventName.daily_quests);
            });
            game.Tap("quests").Tap("Today").Rest().Touch("Collect").Rest().Tap(Device.Pointer).Rest();
            Assert.Equal("QuestScreenNode", Sight.Node);
            var place = Device.Pointer;
            // The same place is tapped after the book was opened anew. Now the lines have moved,
            // so the tap leads out of the book, which also proves that the earlier one could have
            // done so.
            game.GoHome().Tap("quests").Rest().Tap(place).Rest();
            Assert.NotEqual("QuestScreenNode", Sight.Node);
        });

    [Fact]
    public void A_citizen_sends_the_player_to_the_common_until_all_is_settled() =>
        Walk.Middle.Through(game =>
        {
            game.MakeHeroesMighty()
                .Send("show_daily_missions_info_node")
                .Rest()
                .See("Quests daily mission")
                .Tap("All rewards")
                .See("Quests rewards")
                .Tap("OK");
            game.Tap("To the map")
                .See("Quests common")
                .Tap("Fight")
                .EnterArena()
                .FightToTheEnd()
                .AwaitResult()
                .See("Quests daily result")
                .Tap("Leave");
            game.Wait(Moment * 2).See("Quests common after a victory");
            Assert.Equal(
                1,
                game.Get<CampaignStorage>()
                    .MapRegions[^1]
                    .Campaigns[0]
                    .Missions.Count(mission => mission.State == MissionState.Complete)
            );
        });

    [Fact]
    public void Who_asks_for_another_request_after_midnight_keeps_the_one_of_the_new_day() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.Send("show_daily_missions_info_node").Tap("Another request").Wait(TimeSpan.FromHours(13));
            // Read after the wait, when the new day has already brought its request. Trying again
            // must not exchange this one.
            string request = game.Get<DailyMissions.DailyMissionsController>().CurrentDaily.Id;
            game.Tap("Try again").Wait(Moment).Expect("Another request");
            Assert.Equal(request, game.Get<DailyMissions.DailyMissionsController>().CurrentDaily.Id);
        });

    [Fact]
    public void The_open_common_has_the_battles_of_the_new_day_after_midnight() =>
        Walk.Late.Undrawn.Through(game =>
        {
            // Looks up the current request at each call, so the same call names another battle
            // after midnight.
            string Battle() =>
                game.Get<CampaignStorage>()
                    .FindMissionByName(
                        game.Get<DailyMissions.DailyMissionsController>().CurrentDaily.MissionConfig[0].Id
                    )
                    .Name;
            game.Send("show_daily_missions_info_node").Tap("To the map").Wait(Moment);
            // News of an event or an offer is no reason to leave.
            game.Pair.Act(turn => turn.Refresh(Korvo.Remote.RemoteEventName.premium_store));
            game.Wait(Moment);
            string yesterday = Battle();
            // C# evaluates the wait before the argument of Expect, so Battle() already gives the
            // battle of the new day here. Split up or reordered, it could look for yesterday's.
            game.Wait(TimeSpan.FromHours(13)).Expect(Battle()).Tap("Mission").Tap("Fight").EnterArena();
            Assert.NotEqual(yesterday, Battle());
        });

    [Fact]
    public void After_a_battle_that_lasts_past_midnight_no_other_of_that_day_is_offered() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.MakeHeroesMighty().Send("show_daily_missions_info_node").Tap("To the map").Wait(Moment);
            // Advances the server's clock directly, in the middle of the battle, so that midnight
            // passes before the fight has ended.
            game.Tap("Fight").EnterArena().Pair.Server.Time.Advance(TimeSpan.FromHours(13));
            // Seeing the button to leave proves that the result is shown. Without it, the missing
            // button for the next battle could just mean that the screen is not there yet.
            game.FightToTheEnd().Wait(3).Expect("Leave");
            Assert.Empty(Sight.Find("battle_result.next".Translate()));
        });

    [Fact]
    public void A_small_quest_is_fought_for_its_price_and_the_citizen_leaves_before_its_result_is_shown() =>
        Walk.Middle.Through(game =>
        {
            // Once it has started, a statistics event that lacks a value is an error.
            game.Get<Dev2DevController>().Init("", "", "", 1, "", isTester: true);
            game.MakeHeroesMighty();
            long food = game.Has("food");
            game.Rest().Send("show_small_quest_info_node").Rest().See("Quests small quest").Tap("Fight").EnterArena();
            // The price of two food is taken on entering the arena, not at the end: 10 before the
            // tap are 8 here.
            Assert.Equal(food - 2, game.Has("food"));
            game.Pair.Server.Game.Random = new LoadedDice();
            game.FightToTheEnd().AwaitResult();
            // Checked while the result is still open: the quest must already be gone, although the
            // screen goes on showing what it brought.
            Assert.Null(game.Get<Korvo.Game.SmallQuests.SmallQuestsController>().CurrentSmallQuest);
            game.Expect("You could also have won:")
                .See("Quests small result")
                .Tap("Leave")
                .Await(() => Sight.Node == Driver.Town, "the town");
        });

    [Fact]
    public void A_small_quest_can_be_refused() =>
        Walk.Late.Through(game =>
        {
            game.Send("show_small_quest_info_node")
                .Rest()
                .Tap("Decline")
                .Await(() => Sight.Node == Driver.Town, "the town")
                .Rest();
            Assert.Null(game.Get<Korvo.Game.SmallQuests.SmallQuestsController>().CurrentSmallQuest);
        });

    [Fact]
    public void Who_refuses_it_and_is_in_the_shop_before_the_answer_comes_back_to_the_town() =>
        Walk.Late.Through(game =>
        {
            // No rest follows the touch, so the shop is opened while the answer to the refusal is
            // still on its way. Going back must then end in the town and not at the refused quest.
            game.Send("show_small_quest_info_node").Touch("Decline").Tap("coin").Expect("ShopScreenView").Back().Rest();
            Assert.Equal(Driver.Town, Sight.Node);
        });

    /// <summary>
    /// The answer must not close what he looks at instead, and leave him before a citizen who has gone.
    /// </summary>
    [Fact]
    public void Who_refuses_it_and_looks_at_its_rewards_before_the_answer_goes_home_from_there() =>
        Walk.Late.Through(game =>
        {
            const string rewards = "SmallQuestRewardDescriptionPopupNode";
            game.Send("show_small_quest_info_node").Touch("Decline").Send("Show" + rewards);
            Assert.Equal(rewards, Sight.Node);
            game.Back();
            Assert.Equal(Driver.Town, Sight.Node);
        });
}
