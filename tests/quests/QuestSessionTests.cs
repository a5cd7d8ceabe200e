/*
 * Drives the quest book, the daily missions and the small quests through a client session and
 * checks where each tap leads. Most tests take one path: a PlaySession preset runs a lambda, a
 * server turn rewrites the account's quests and refreshes the matching remote events, taps walk
 * through the book, and then the current screen or a client service is inspected. The turn comes
 * before the taps, and its Refresh has to name the events for the data it changed, because the
 * later steps rely on the client showing that data. Screen and PlayerInput are static and thus
 * shared, and the tests belong to one xUnit collection, which keeps them from running in parallel
 * with each other.
 */
namespace Korvo.Tests.Quests;

using System.Numerics;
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
using Korvo.Tests.Engine;
using Korvo.Tests.Tutorial;
using Korvo.Tutorial;
using Korvo.UI;

/// <summary>Sessions with the quest book and the citizens' battles.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class QuestSessionTests
{
    /// <summary>
    /// Size of the batches in which the story quests are put into the book to be read. Each name in
    /// a batch is looked up with ExpectVisible and nothing scrolls the list, so a batch must not
    /// exceed the lines visible at once.
    /// </summary>
    const int LinesInSight = 7;
    /// <summary>
    /// Pause that gives the client time to react to a reply or an animation; longer pauses are
    /// multiples of it.
    /// </summary>
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(1);

    /// <summary>The time from noon, when each session starts, until after midnight.</summary>
    static readonly TimeSpan UntilTomorrow = TimeSpan.FromHours(13);

    [Fact]
    public void A_new_player_can_find_and_collect_the_first_quest() =>
        PlaySession.New.Run(game =>
        {
            game.ExpectVisible("Something to Build With")
                .Tap("quests")
                .CheckScreen("Quests first")
                .Tap("Show me")
                .ExpectVisible("face_citizen_carpenter");
            // The two GoBack calls close the screens opened on the way. The town has to be current
            // before the two minutes pass, because the finished planks are then picked up from the
            // benches there.
            game.Tap("Craft")
                .WaitForIdle()
                .Tap("Craft")
                .GoBack()
                .GoBack()
                .WaitUntil(() => Screen.CurrentNode == Driver.TownNode, "the town")
                .Wait(TimeSpan.FromMinutes(2));
            // The list pattern matches any non-empty result, so the search is repeated after each
            // tap and the loop ends once no plank is left on a bench.
            while (Screen.FindObjects("benches/plank") is [_, ..])
                game.Tap("benches/plank").Wait(Moment);
            game.ExpectVisible("2/2").CheckScreen("Quests town").Tap("quests").WaitForIdle();
            // Read before collecting, so that the check below measures the gain of 10 and does not
            // depend on how much wood the session has gathered so far.
            long wood = game.GetCurrencyAmount("wood");
            game.Tap("Collect").Wait(Moment * 3).ExpectVisible("Heads First");
            Assert.Equal(wood + 10, game.GetCurrencyAmount("wood"));
        });

    /// <summary>
    /// Each case pairs a quest with the node that must become current after its button is tapped.
    /// </summary>
    [Theory]
    [InlineData("quest_oaks", "MapScreenNode")]
    [InlineData("quest_forge", "BaseBuildingScreenNode")]
    [InlineData("quest_arm", "ProfileScreenView")]
    [InlineData("quest_woodcutters", "MapScreenNode")]
    [InlineData("quest_training", Driver.TownNode)]
    [InlineData("quest_small", Driver.TownNode)]
    [InlineData("quest_gift", "ShopScreenNode")]
    [InlineData("quest_arena", "CalibrationWelcomePopupNode")]
    [InlineData("quest_first_daily", "QuestScreenNode")]
    public void Each_quest_opens_the_screen_where_it_can_be_done(string quest, string node) =>
        PlaySession.Middle.Run(game =>
        {
            game.Pair.RunTurn(turn =>
            {
                // The tested quest becomes the only one in the list, which leaves a single button
                // for the tap to hit. The Id "x" merely identifies this entry, while QuestId
                // selects the quest's content.
                turn.Account.StoryQuests.Clear();
                turn.Account.StoryQuests.Add(new() { Id = "x", QuestId = quest });
                if (quest == "quest_gift")
                    turn.Grant(ItemType.PREMIUM.Of("premium", 60));
                // Both events are refreshed in each case, although the premium status changes only
                // for quest_gift.
                turn.Refresh(Korvo.Remote.RemoteEventName.quest_list, Korvo.Remote.RemoteEventName.premium_store);
            });

            game.Tap("quests")
                .Tap("Story")
                .Tap(quest == "quest_first_daily" ? "Show me" : "go")
                .WaitUntil(() => Screen.CurrentNode == node, node)
                .WaitForIdle();
            // The node name does not say which building is open, so the text has to confirm that
            // it is the forge.
            if (quest == "quest_forge")
                game.ExpectVisible("Forge");
            // QuestScreenNode is already current when this button is tapped, so the wait above
            // proves nothing here. The replace button belongs to the page of daily quests and
            // shows that the book has switched to it.
            if (quest == "quest_first_daily")
                game.ExpectVisible("Replace unfinished");
            if (quest == "quest_gift")
                game.CheckScreen("Quests gift").ExpectVisible("The crown's regards").Tap("Free");
        });

    [Fact]
    public void A_quest_to_craft_gear_leads_to_a_gear_recipe() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.Pair.RunTurn(turn =>
            {
                turn.Account.QuestDay.Quests = [new() { Id = "x", QuestId = "daily_gear" }];
                turn.Refresh(Korvo.Remote.RemoteEventName.daily_quests);
            });

            // Another recipe is selected first, so the check cannot pass on a selection that
            // happened to be gear already.
            game.GetService<CraftStorage>().SelectTargetRecipe("make_plank");
            game.Tap("quests").Tap("Today").Tap("Show me").WaitForIdle();
            // The craft screen's selection is read from the client cache, which tells which recipe
            // the quest led to without relying on visible text.
            var chosen = game.GetService<CacheDataController>()
                .GetData<CraftItem>(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME);
            // Comparing a tuple makes a failure report both the node and the kind of result.
            Assert.Equal(("CraftScreenNode", true), (Screen.CurrentNode, chosen.MainItemResult is ItemArtifact));
        });

    [Fact]
    public void A_quest_for_an_unknown_recipe_leads_to_the_one_that_unlocks_it() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            game.RunTurn(turn =>
            {
                // Precondition of the test: if the account knew this recipe, the quest could lead
                // straight to it and the detour would go untested.
                Assert.False(turn.Account.KnowsRecipe("make_sword_3"));
                turn.Account.StoryQuests.Clear();
                turn.Account.StoryQuests.Add(new() { Id = "x", QuestId = "quest_masterpiece" });
                turn.Refresh(Korvo.Remote.RemoteEventName.quest_list);
            });

            game.Tap("quests").Tap("Story").Tap("Show me").WaitForIdle();
            var chosen = game.GetService<CacheDataController>()
                .GetData<CraftItem>(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME);
            // The quest is about make_sword_3, which is unknown, so the selection must fall on
            // make_sword_2, the recipe that unlocks it.
            Assert.Equal(("CraftScreenNode", "make_sword_2"), (Screen.CurrentNode, chosen.ItemId));
        });

    /// <summary>
    /// The flag tells whether any citizen who wants to buy is left in the town; without one, the
    /// quest must end in the plain town view.
    /// </summary>
    [Theory]
    [InlineData("quest_sell", true), InlineData("quest_haggle", true), InlineData("quest_trade", true)]
    [InlineData("quest_sell", false), InlineData("quest_trade", false)]
    public void A_selling_quest_leads_to_a_citizen_who_buys(string quest, bool isAnybodyThere) =>
        PlaySession.Middle.Run(game =>
        {
            game.Pair.RunTurn(turn =>
            {
                var open = turn.Account.Trades.Open;
                var buyers = open.FindAll(trade => trade.RequestType == ItemRequestType.buy);
                // The buyers are taken out and, if wanted, appended again, which puts them behind
                // all other trades: buy, sell, buy becomes sell, buy, buy. The first open trade is
                // then never a buyer, so a quest that simply led to the first citizen would fail.
                open.RemoveAll(buyers.Contains);
                // Without other trades the buyers would be first again and the reordering would
                // test nothing.
                Assert.NotEmpty(open);
                if (isAnybodyThere)
                    open.AddRange(buyers);
                else
                    open.Clear();
                turn.Account.StoryQuests.Clear();
                turn.Account.StoryQuests.Add(new() { Id = "x", QuestId = quest });
                // The trades changed along with the quests, so the requests and the citizens are
                // refreshed too.
                turn.Refresh(
                    Korvo.Remote.RemoteEventName.quest_list,
                    Korvo.Remote.RemoteEventName.city_requests,
                    Korvo.Remote.RemoteEventName.citizens
                );
            });

            game.WaitForIdle().Tap("quests").Tap("Story").Tap("go").WaitForIdle();
            if (isAnybodyThere)
                game.ExpectVisible("Wants to buy");
            else
                Assert.Equal(Driver.TownNode, Screen.CurrentNode);
        });

    [Fact]
    public void All_rewards_of_a_quest_fit_into_its_line() =>
        PlaySession.Middle.Run(game =>
        {
            // The quest with the most rewards is looked up in the content, so the test keeps
            // covering the worst case when quests are added or changed.
            string most = BuiltContent.Game.Tables.Quests.Story.MaxBy(quest => quest.Gives.Count).Id;
            game.Pair.RunTurn(turn =>
            {
                turn.Account.StoryQuests.Clear();
                turn.Account.StoryQuests.Add(new() { Id = "x", QuestId = most });
                turn.Refresh(Korvo.Remote.RemoteEventName.quest_list);
            });

            game.Tap("quests").Tap("Story").CheckScreen("Quests richest");
            var line = Screen.FindObjects("QuestLine")[0];
            // The line's area is enlarged by one unit to tolerate rounding at its edges.
            var place = Screen.GetVisibleRect(line).Grow(1);
            var rewards = line.GetComponentsInChildren<RectTransform>()
                .Where(part => part.Name == "QuestReward")
                .ToArray();
            // Assert.All passes on an empty array, so a renamed reward object would otherwise go
            // unnoticed.
            Assert.NotEmpty(rewards);
            // A reward lies inside the line exactly when joining both areas leaves the line's area
            // unchanged. With a line from 0 to 100, a reward from 90 to 105 would stretch the
            // union to 105 and fail.
            Assert.All(rewards, reward => Assert.Equal(place, place.Union(Screen.GetVisibleRect(reward.Object))));
        });

    [Theory]
    [InlineData("quest_honours"), InlineData("quest_letter"), InlineData("quest_workers"), InlineData("quest_stores")]
    [InlineData("quest_training"), InlineData("daily_battles")]
    public void Quests_without_their_own_screen_are_pointed_out_in_the_town(string quest) =>
        PlaySession.Middle.Run(game =>
        {
            // The prefix of the quest's id decides both which list of the account receives it and
            // which tab is opened to find it.
            bool isOfToday = quest.StartsWith("daily", StringComparison.Ordinal);
            game.Pair.RunTurn(turn =>
            {
                var given = isOfToday ? turn.Account.QuestDay.Quests : turn.Account.StoryQuests;
                given.Clear();
                given.Add(new() { Id = "x", QuestId = quest });
                turn.Refresh(Korvo.Remote.RemoteEventName.quest_list, Korvo.Remote.RemoteEventName.daily_quests);
            });

            game.Tap("quests").Tap(isOfToday ? "Today" : "Story");
            game.Tap("go").WaitUntil(() => Screen.CurrentNode == Driver.TownNode, "the town").Wait(Moment);
            // The hint has to be active before the tap below; otherwise finding it inactive
            // afterwards would say nothing about the tap.
            Assert.True(game.GetService<SpecialReactiveProperty<TutorialObject>>().Value.IsPointing);
            // The letter is answered through the mail menu and the other cases through Craft.
            // Following either way must end the pointing.
            game.CheckScreen($"Quests way {quest}").Tap(quest == "quest_letter" ? "menu-mail" : "Craft").WaitForIdle();
            Assert.False(game.GetService<SpecialReactiveProperty<TutorialObject>>().Value.IsPointing);
        });

    [Fact]
    public void A_lesson_does_not_replace_the_hint_of_the_quest_book() =>
        PlaySession.Middle.Run(game =>
        {
            game.Pair.RunTurn(turn =>
            {
                turn.Account.QuestDay.Quests = [new() { Id = "x", QuestId = "daily_battles" }];
                turn.Refresh(Korvo.Remote.RemoteEventName.daily_quests);
            });

            // The script frames the school in the town and then jumps back to its label, so the
            // lesson selects the same object again whenever the town is shown anew. It therefore
            // competes with the quest book for the frame.
            TutorialScript.Run(
                "lesson",
                """
                ScreenOpenTrigger TownScreenView yes
                town: ActivateTutorialObject no
                SetSelectionObject Squad TownScreenView/house_school
                ScreenOpenTrigger TownScreenView
                go town
                """,
                "uid",
                "quest"
            );
            game.Wait(Moment);
            Assert.True(IsFramed("TownScreenView house_school"));
            game.Tap("quests").Tap("Today").Tap("Show me").Wait(Moment);
            // The quest's hint now has the frame although the lesson is still running.
            Assert.True(IsFramed("CityScreenView map_button"));
            game.CheckScreen("Quests way beside a lesson").Tap("Craft").GoBack().Wait(Moment);
            // Leaving the town for the craft screen ends the hint, so after the return the
            // lesson's own frame must be back.
            Assert.True(IsFramed("TownScreenView house_school"));

            // Takes a screen and an object name separated by a space, and resolves them with the
            // same script function that lessons can use. A visible frame counts if its centre is
            // less than 2 units from the target's: offsets of (1, 1) give about 1.4 and match,
            // while (2, 0) does not.
            static bool IsFramed(string place)
            {
                var target = (Component)TutorialScripts.Evaluate($"GetStaticObjectFromScreen({place})");
                return SceneObject
                    .FindActiveComponents<TutorialSelector>()
                    .Any(frame =>
                        frame.IsSeen
                        && Vector2.Distance(GameFixture.GetCenter(frame.Object), GameFixture.GetCenter(target.Object))
                            < 2
                    );
            }
        });

    [Fact]
    public void Every_quest_type_has_an_icon_and_a_destination() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // Goes through the enum and not the content, so a type that no quest uses yet needs an
            // icon as well.
            Assert.All(
                Enum.GetValues<QuestTargetType>(),
                kind => Assert.NotNull(QuestDestinations.GetIcon(new() { Type = kind }))
            );
            var tables = BuiltContent.Game.Tables.Quests;
            // Story quests that belong to a lesson are left out here; the daily quests are all
            // included.
            var story = tables.Story.Where(quest => quest.Lesson == null).Select(quest => quest.Target);
            var targets = story.Concat(tables.Daily.Select(quest => quest.Target));
            // One target for each type is enough, as the first quest of a type stands for the
            // rest.
            foreach (var target in targets.DistinctBy(target => target.Type))
            {
                game.Tap("quests").Tap("Story").WaitForIdle();
                var quest = game.GetService<QuestData>().AllQuests.First();
                // Only the client's copy of the quest is changed, which spares a server turn for
                // each type. Any listed quest will do as the carrier.
                quest.QuestDto.Target = target;
                // The message carries no quest, so the selected one has to be in the cache before
                // it is sent.
                game.GetService<CacheDataController>().AddCacheData("cache_SelectedQuest", quest);
                game.SendUiMessage("ShowQuestExecution").WaitForIdle();
                // Remaining on the quest screen means that the type has no destination; the
                // message names the type, since one loop checks them all.
                Assert.True(Screen.CurrentNode != "QuestScreenNode", $"{target.Type} opens no screen");
                // The next round opens the book from the town, so each round has to end there.
                game.ReturnToTown();
            }
        });

    [Fact]
    public void A_quest_for_a_missing_building_leads_nowhere() =>
        PlaySession.Middle.Run(game =>
        {
            game.Tap("quests").Tap("Story").WaitForIdle();
            var quest = game.GetService<QuestData>().NextQuest;
            // No building has this template, so the search for a destination must come up empty
            // and leave the book open.
            quest.QuestDto.Target = new BuildQuest { TemplateId = "house_of_cards" };
            game.GetService<CacheDataController>().AddCacheData("cache_SelectedQuest", quest);
            game.SendUiMessage("ShowQuestExecution").WaitForIdle();
            Assert.Equal("QuestScreenNode", Screen.CurrentNode);
        });

    [Fact]
    public void Every_story_quest_can_be_read_with_all_its_rewards() =>
        PlaySession.Late.Run(game =>
        {
            game.Tap("quests").Tap("Story").WaitForIdle();
            int count = 0;
            // The templates come from the turn's content, so the number is carried out of the
            // lambda through a captured variable.
            game.Pair.RunTurn(turn => count = GetReadableQuests(turn).Count);
            // Advances batch by batch; with 16 quests the starts are 0, 7 and 14, and the last
            // batch holds the remaining 2.
            for (int from = 0; from < count; from += LinesInSight)
            {
                game.Pair.RunTurn(turn =>
                {
                    // This query is evaluated only in AddRange, after the Clear. That does not
                    // empty it, because it reads the content tables and not the account's list.
                    var shown = GetReadableQuests(turn).Skip(from).Take(LinesInSight);
                    turn.Account.StoryQuests.Clear();
                    turn.Account.StoryQuests.AddRange(
                        shown.Select(quest => new PlayerQuest { Id = quest.Id, QuestId = quest.Id })
                    );
                    turn.Refresh(Korvo.Remote.RemoteEventName.quest_list);
                });
                game.WaitForIdle();
                // Iterates over a copy, because the client keeps running inside the loop and may
                // rebuild its list.
                foreach (var quest in game.GetService<QuestData>().AllQuests.ToList())
                {
                    game.GetService<CacheDataController>().AddCacheData("cache_SelectedQuest", quest);
                    game.Wait(0.1).ExpectVisible(quest.QuestName);
                    Assert.Empty(Screen.FindFlaws());
                }
                // One screenshot for every fourth batch, at 0, 28, 56 and so on, limits the number
                // of images while each quest is still checked for flaws.
                if (from % (LinesInSight * 4) == 0)
                    game.SaveScreenshot($"Quests story {from}");
            }

            static List<StoryQuestTemplate> GetReadableQuests(Turn turn) =>
                turn.Content.Tables.Quests.Story.FindAll(quest => quest.Lesson == null);
        });

    [Fact]
    public void Daily_quest_points_open_the_daily_chests() =>
        PlaySession.Middle.Run(game =>
        {
            // Opens the book from the town and returns the category it starts with, so each call
            // needs a preceding return to the town.
            string OpenBook() => game.Tap("quests").WaitForIdle().GetService<QuestData>().SelectedCategory.Id;

            Assert.Equal("DailyQuests", OpenBook());
            game.Tap("Story").ReturnToTown();
            // The book reopens with the tab that was used last.
            Assert.Equal("StoryQuests", OpenBook());
            // Leaves the daily tab as the last one used, so that opening on the story below can
            // only come from the completed story quests.
            game.Tap("Today").ReturnToTown();
            game.RunTurn(turn =>
            {
                turn.Account.StoryQuests.ForEach(quest => quest.Status = QuestStatus.Completed);
                turn.Refresh(Korvo.Remote.RemoteEventName.quest_list);
            });
            game.WaitForIdle().ExpectVisible("Collect");
            Assert.Equal("StoryQuests", OpenBook());
            // Everything is pressed twice, but collected only once.
            game.Tap("Today")
                .CheckScreen("Quests today")
                .TapWithoutWaiting("chest1")
                .Tap(PlayerInput.Pointer)
                .Wait(Moment * 2);
            Assert.Equal("ChestScreenNode", Screen.CurrentNode);
            // The number of taps that the chest needs is left open, but it is capped at 8 so that
            // a stuck screen leads to a failure and not to an endless loop.
            for (int taps = 0; taps < 8 && Screen.CurrentNode != "QuestScreenNode"; taps++)
                game.Tap("640,650").Wait(Moment);
            game.TapWithoutWaiting("Collect")
                .Tap(PlayerInput.Pointer)
                .WaitForIdle()
                .Tap("Replace unfinished")
                .WaitForIdle()
                .CheckScreen("Quests renewed");
            game.RunTurn(turn =>
            {
                // With each daily quest completed there is nothing left to replace, so the button
                // must disappear.
                foreach (var quest in turn.Account.QuestDay.Quests)
                    quest.Status = QuestStatus.Completed;
                turn.Refresh(Korvo.Remote.RemoteEventName.daily_quests);
            });

            Assert.Empty(Screen.FindObjects("Replace unfinished"));
        });

    [Fact]
    public void Quests_keep_their_places_until_the_quest_book_is_reopened() =>
        PlaySession.Middle.Run(game =>
        {
            game.RunTurn(turn =>
            {
                // Only the first quest can be collected. The others are merely started, so their
                // buttons lead away from the book.
                foreach (var (index, quest) in turn.Account.QuestDay.Quests.Index())
                    quest.Status = index == 0 ? QuestStatus.Completed : QuestStatus.Started;
                turn.Refresh(Korvo.Remote.RemoteEventName.daily_quests);
            });

            // The second tap hits the same spot after the reward is collected. If the list were
            // sorted again at once, another quest would have moved there and the tap would leave
            // the book.
            game.Tap("quests")
                .Tap("Today")
                .WaitForIdle()
                .TapWithoutWaiting("Collect")
                .WaitForIdle()
                .Tap(PlayerInput.Pointer)
                .WaitForIdle();
            Assert.Equal("QuestScreenNode", Screen.CurrentNode);
            // Remembered before the next taps move the pointer. After reopening, the collected
            // quest has given up its place, so the same spot now belongs to a quest that leads
            // elsewhere.
            var place = PlayerInput.Pointer;
            game.ReturnToTown().Tap("quests").WaitForIdle().Tap(place).WaitForIdle();
            Assert.NotEqual("QuestScreenNode", Screen.CurrentNode);
        });

    [Fact]
    public void A_daily_mission_can_be_fought_on_the_common() =>
        PlaySession.Middle.Run(game =>
        {
            game.MakeHeroesUnbeatable()
                .SendUiMessage("show_daily_missions_info_node")
                .WaitForIdle()
                .CheckScreen("Quests daily mission")
                .Tap("All rewards")
                .CheckScreen("Quests rewards")
                .Tap("OK");
            game.Tap("To the map")
                .CheckScreen("Quests common")
                .Tap("Fight")
                .EnterArena()
                .FightUntilResult()
                .WaitForResult()
                .CheckScreen("Quests daily result")
                .Tap("Leave");
            game.Wait(Moment * 2).CheckScreen("Quests town green after a victory");
            // The daily missions are found in the first campaign of the last region, and exactly
            // one of them may be complete after a single victory.
            Assert.Equal(
                1,
                game.GetService<CampaignStorage>()
                    .MapRegions[^1]
                    .Campaigns[0]
                    .Missions.Count(mission => mission.State == MissionState.Complete)
            );
        });

    [Fact]
    public void Replacing_a_daily_mission_after_midnight_keeps_the_one_of_the_new_day() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // The confirmation stays open while 13 hours pass, from noon to 1:00 of the next day,
            // so the swap is confirmed for a mission that is no longer current.
            game.SendUiMessage("show_daily_missions_info_node").Tap("Another request").Wait(UntilTomorrow);
            // Read after the wait, so this is already the mission of the new day, which the late
            // swap must leave untouched.
            string request = game.GetService<DailyMissions.DailyMissionsController>().CurrentDaily.Id;
            game.Tap("Swap").Wait(Moment).ExpectVisible("Another request");
            Assert.Equal(request, game.GetService<DailyMissions.DailyMissionsController>().CurrentDaily.Id);
        });

    [Fact]
    public void After_midnight_the_open_town_green_shows_the_battles_of_the_new_day() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // Looks up the current daily mission on each call and returns the name of its first
            // battle, so the result changes with the day.
            string Battle() =>
                game.GetService<CampaignStorage>()
                    .FindMissionByName(
                        game.GetService<DailyMissions.DailyMissionsController>().CurrentDaily.MissionConfig[0].Id
                    )
                    .Name;
            game.SendUiMessage("show_daily_missions_info_node").Tap("To the map").Wait(Moment);
            // News about an event or an offer must not close the screen.
            game.Pair.RunTurn(turn => turn.Refresh(Korvo.Remote.RemoteEventName.premium_store));
            game.Wait(Moment);
            string yesterday = Battle();
            // C# evaluates the wait before the argument of ExpectVisible, so Battle() is asked
            // after midnight and yields the new day's name. Entering the arena shows that the
            // battle on the refreshed screen can really be started.
            game.Wait(UntilTomorrow).ExpectVisible(Battle()).Tap("Mission").Tap("Fight").EnterArena();
            // If both days had the same battle, finding its name on the screen would not prove
            // that the screen was updated.
            Assert.NotEqual(yesterday, Battle());
        });

    [Fact]
    public void A_daily_battle_that_ends_after_midnight_offers_no_next_battle() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.MakeHeroesUnbeatable().SendUiMessage("show_daily_missions_info_node").Tap("To the map").Wait(Moment);
            // Only the server's clock is moved, and only once the arena is entered, so midnight
            // passes in the middle of the battle.
            game.Tap("Fight").EnterArena().Pair.Server.Time.Advance(UntilTomorrow);
            game.FightUntilResult().Wait(3).ExpectVisible("Leave");
            // Checked after Leave is visible, since a missing button means something only once the
            // result is shown. The key is translated to search for the label as the player would
            // see it.
            Assert.Empty(Screen.FindObjects("battle_result.next".Translate()));
        });

    [Fact]
    public void A_small_quest_costs_its_price_and_ends_before_its_result_is_shown() =>
        PlaySession.Middle.Run(game =>
        {
            // After this call, an analytics event without one of its values is an error.
            game.GetService<Dev2DevController>().Init("", "", "", 1, "", isTester: true);
            game.MakeHeroesUnbeatable();
            long food = game.GetCurrencyAmount("food");
            game.WaitForIdle()
                .SendUiMessage("show_small_quest_info_node")
                .WaitForIdle()
                .CheckScreen("Quests small quest")
                .Tap("Fight")
                .EnterArena();
            // The price of 2 food is paid on entering, before the outcome is known.
            Assert.Equal(food - 2, game.GetCurrencyAmount("food"));
            // The server's random source is replaced before the battle ends, so that the result
            // drawn from it is predictable and the text expected below can be relied on.
            game.Pair.Server.Game.Random = new ScriptedRandom();
            game.FightUntilResult().WaitForResult();
            // The quest must already be gone from the client while the result is still open, not
            // only after leaving it.
            Assert.Null(game.GetService<Korvo.Game.SmallQuests.SmallQuestsController>().CurrentSmallQuest);
            game.ExpectVisible("Not this time:")
                .CheckScreen("Quests small result")
                .Tap("Leave")
                .WaitUntil(() => Screen.CurrentNode == Driver.TownNode, "the town");
        });

    [Fact]
    public void A_small_quest_can_be_refused() =>
        PlaySession.Late.Run(game =>
        {
            game.SendUiMessage("show_small_quest_info_node")
                .WaitForIdle()
                .Tap("Decline")
                .WaitUntil(() => Screen.CurrentNode == Driver.TownNode, "the town")
                .WaitForIdle();
            Assert.Null(game.GetService<Korvo.Game.SmallQuests.SmallQuestsController>().CurrentSmallQuest);
        });

    [Fact]
    public void Refusing_a_small_quest_and_opening_the_shop_still_returns_to_the_town() =>
        PlaySession.Late.Run(game =>
        {
            game.SendUiMessage("show_small_quest_info_node")
                .TapWithoutWaiting("Decline")
                .Tap("coin")
                .ExpectVisible("ShopScreenView")
                .GoBack()
                .WaitForIdle();
            // Going back from the shop must not bring up the refused citizen, although his screen
            // was open when the shop was called.
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
        });

    /// <summary>
    /// The reply must not close the rewards that the player now sees, and return him to a citizen who has left.
    /// </summary>
    [Fact]
    public void Refusing_a_small_quest_while_viewing_its_rewards_returns_to_the_town() =>
        PlaySession.Late.Run(game =>
        {
            const string rewards = "SmallQuestRewardDescriptionPopupNode";
            game.SendUiMessage("show_small_quest_info_node")
                .TapWithoutWaiting("Decline")
                .SendUiMessage("Show" + rewards);
            // The popup must have survived the reply, and closing it must then skip the citizen's
            // screen and end in the town.
            Assert.Equal(rewards, Screen.CurrentNode);
            game.GoBack();
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
        });
}
