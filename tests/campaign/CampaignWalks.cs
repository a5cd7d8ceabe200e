/*
 * Walks a running client through the campaign as a player would, by taps, keys and waits, and
 * checks what is on the screen. Each test takes a starting account from Walk (New, Middle or Late)
 * and gets a Driver, whose chained calls run in order, every step starting from the screen the
 * last one left. Sight answers which node is open and where things are, while game.Get reaches the
 * client's own storages and controllers when the screen alone can't prove the point. Start, Pick
 * and AwaitTalk hold the steps that several walks share. The tests stand in one xUnit collection,
 * so they don't run in parallel with each other.
 */
namespace Korvo.Tests.Campaigns;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.GrindBattles;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.UI;

/// <summary>The map, its expeditions and its dialogues, as a player meets them.</summary>
[Collection(nameof(OneClient))]
public sealed class CampaignWalks
{
    /// <summary>
    /// The unit of waiting, scaled where a screen needs longer (Moment * 3) or a measurement less
    /// (Moment / 10, which is 100 ms).
    /// </summary>
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(1);

    /// <summary>
    /// The pattern "is var _" matches whatever Tap returns, so it only puts the tap before the
    /// search. The list pattern then asks for at least one "Fight anyway". When the game doesn't
    /// ask, the driver comes back without a second tap.
    /// </summary>
    static Driver Start(Driver game, string button) =>
        game.Tap(button) is var _ && Sight.Find("Fight anyway") is [_, ..] ? game.Tap("Fight anyway") : game;

    /// <summary>
    /// Recipes are tapped by the name of their icon, so the id has to be looked up in CraftStorage
    /// first. The tab must be opened before the recipe.
    /// </summary>
    static Driver Pick(Driver game, string building, string recipe) =>
        game.Tap($"tabs/{building}").Tap($"recipes/{game.Get<CraftStorage>().GetRecipeData(recipe).ItemIcon}");

    /// <summary>
    /// Polls once per Moment, at most 120 times, until the dialogue is open, then waits one Moment
    /// more. It also returns when the time runs out, so callers follow it with an Expect, which
    /// then fails on the missing text.
    /// </summary>
    static Driver AwaitTalk(Driver game)
    {
        for (int seconds = 0; seconds < 120 && Sight.Node != "DialogNode"; seconds++)
            game.Wait(Moment);
        return game.Wait(Moment);
    }

    [Fact]
    public void The_first_mission_is_told_fought_and_opens_the_next() =>
        Walk.New.Through(game =>
        {
            game.Tap("Battle")
                .See("Campaign activities")
                .Tap("Campaign")
                .Wait(Moment)
                .Expect("Two toadstools are sitting on the road, eating the miller's lunch.");
            // A mission that is still closed can be chosen, but only tells what to win first. The
            // walk then goes back to the open one, because Fight below acts on the chosen mission.
            game.Tap("Sheep in Trouble").Expect("Win this first").Tap("An Odd Picnic").See("Campaign map");
            AwaitTalk(Start(game, "Fight"))
                .Expect("Mayor Adelbert")
                .See("Campaign dialogue")
                .Back()
                .Press(Key.Space)
                .Wait(Moment)
                .Expect("Hloin");
            // Skip asks for confirmation. "Listen on" must return to the same speaker, and the
            // second time the box for 24 hours is ticked before confirming, which the next
            // dialogue relies on.
            game.Tap("Skip")
                .Press(Key.Space)
                .Tap("Listen on")
                .Expect("Hloin")
                .Tap("Skip")
                .Tap("Do not ask again for 24 hours")
                .See("Campaign skipping")
                .Tap("confirm");

            // The dialogue after the battle is skipped within those 24 hours, so a single tap must
            // do and the question must not appear again.
            AwaitTalk(game.AwaitPlacing().PlaceHeroes().Fight()).Expect("Conrad").Tap("Skip");
            Assert.NotEqual("DialogSkipPopupNode", Sight.Node);
            game.AwaitResult().Tap("Leave").Wait(Moment * 2);
            // This text belongs to the next mission, which shows that the victory has opened it
            // and the map has moved on to it.
            game.Expect("Something round and dusty has joined the flock. The sheepdog has given notice.")
                .Expect("Fight");
            game.See("Campaign map after a victory")
                .Tap("CloseButtonObject")
                .Await(() => Sight.Node == Driver.Town, "the town");
        });

    [Fact]
    public void The_story_of_a_mission_is_told_each_time() =>
        Walk.Middle.Undrawn.Through(game =>
        {
            // Counts the phrases from the subscription until the town is reached again. The
            // subscription has to exist before the battle starts, or the opening lines would be
            // missed.
            int phrases = 0;
            using var listening = game.MakeHeroesMighty()
                .Get<GameMessenger>()
                .Subscribe<PlayDialogPhraseSignal>(_ => phrases++);
            game.StartBattle("camp_1_1").FightToTheEnd().Wait(Moment * 3).Expect("Victory!").GoHome();
            Assert.NotEqual(0, phrases);
        });

    [Fact]
    public void Battle_leads_to_where_the_last_one_was_and_only_the_cross_leaves_the_choice() =>
        Walk.Late.Through(game =>
        {
            (string Last, string Opens)[] ways =
            [
                ("PVE", "MapScreenNode"),
                ("EVENT", "MapScreenNode"),
                ("TOWER", "TowerScreenNode"),
                ("GRIND", "ActivitiesScreenNode"),
                ("", "ActivitiesScreenNode"),
            ];
            // The order of the rows matters at the end: the last one must leave the choice of
            // activities open, because the Back after the loop is tried there.
            foreach (var way in ways)
            {
                Prefs.Set(PlayerPrefsConst.LAST_ACTIVITY, way.Last);
                game.GoHome().Tap("Battle");
                // Comparing pairs makes a failure name its row. For "TOWER" the pair must be
                // ("TOWER", "TowerScreenNode"), and a wrong screen shows up next to the preference
                // that led to it.
                Assert.Equal(way, (way.Last, Sight.Node));
            }
            // Back has no effect on the choice of activities. Only its cross leads to the town.
            game.Back();
            Assert.Equal("ActivitiesScreenNode", Sight.Node);
            game.Tap("CloseButtonObject");
            Assert.Equal(Driver.Town, Sight.Node);

            // What is only announced is no land to go to.
            var card = game.Get<ActivityStorage>().Activities.OfType<CampaignActivity>().Single();
            // The name is kept before the grant, since the same card is read again afterwards.
            string named = card.ChapterName;
            game.Act(turn => turn.Grant(ItemType.MISSION.Of("camp_3_8")));
            Assert.Equal(named, card.ChapterName);
        });

    [Fact]
    public void The_map_steps_through_the_campaigns_and_back_to_the_chosen_mission() =>
        Walk.Middle.Through(game =>
        {
            game.OpenMap()
                .Tap("next")
                .Wait(Moment)
                .Expect("Mistfen Marsh")
                .Tap("Mind the Step")
                .Wait(Moment)
                .Expect("Finish the campaign before this one first.");
            // From the marsh, two more steps reach the end of the row, where the button for the
            // next campaign is gone.
            game.See("Campaign marsh").Tap("next").Tap("next").Expect("Coming soon").See("Campaign coming soon");
            Assert.Empty(Sight.Find("next"));
            // "Mission" jumps from the far end back to the mission that was chosen when the map
            // opened, recognised by its text.
            game.Tap("Mission").Wait(Moment).Expect("The third plank is loose. The fourth is a bogling.").Back();
            Assert.Equal("ActivitiesScreenNode", Sight.Node);
        });

    /// <summary>The bosses bring the most. Each line of it stands in the middle of the panel.</summary>
    [Theory]
    [InlineData("camp_1_11"), InlineData("camp_2_6"), InlineData("camp_2_8")]
    public void All_that_a_mission_may_bring_is_seen(string mission) =>
        Walk.Middle.Through(game =>
        {
            game.OpenMap(mission).See("Campaign richest " + mission);
            // The heading gives the width and the centre that the rewards are measured against,
            // widened by 1 to allow for rounding.
            var column = Sight.Seen(Sight.Find("Possible rewards")[0]).Grow(1);
            var rewards = Sight.Find("loot")[0].Rect.Children.Select(reward => Sight.Seen(reward.Object)).ToArray();
            // Compares with the mission's own reward list, so a reward that is not shown fails
            // here before any positions are checked.
            Assert.Equal(game.Get<CampaignStorage>().FindMissionByName(mission).Reward.Count, rewards.Length);
            // Rewards with the same Y form one line, and the union of their rectangles is the
            // extent of that line.
            foreach (var line in rewards.GroupBy(reward => reward.Y, (_, line) => line.Aggregate((a, b) => a.Union(b))))
            {
                Assert.Equal(column.Center.X, line.Center.X, 2f);
                // Holds only if the line is no wider than the column, and a failure prints both
                // widths. With a column of 300, a line of 280 gives 300 and passes, while one of
                // 320 gives 320 and fails.
                Assert.Equal(column.Width, Math.Max(column.Width, line.Width));
            }
        });

    [Fact]
    public void Without_food_or_before_its_time_a_mission_says_why_not() =>
        Walk.Middle.Through(game =>
        {
            // Pays all but one piece of bread: of 20 it takes 19. One is too little for this
            // mission, yet enough to show below that the refused attempt did not use it up.
            game.Pair.Act(turn => turn.Pay(ItemType.COIN.Of("food", turn.Account.Count("food") - 1)));
            game.OpenMap("side_1_1").Tap("Fight").Expect("Not enough bread. The farm in town bakes more.");
            Assert.Equal("ShopScreenNode", Sight.Node);
            Assert.Equal(1, game.Has("food"));
            game.Expect("Basket of bread").GoHome();
            // Granting the mission counts as winning it, which starts the wait for the next time.
            // Eight hours later it must offer the fight again.
            game.Pair.Act(turn => turn.Grant(ItemType.MISSION.Of("side_1_1")));
            game.Rest()
                .OpenMap("side_1_1")
                .Expect("Opens in")
                .See("Campaign side mission")
                .Wait(TimeSpan.FromHours(8))
                .Rest()
                .Expect("Fight");
        });

    [Fact]
    public void An_expedition_is_fought_automatically_and_climbs_its_strip() =>
        Walk.Middle.Through(game =>
        {
            // The choice of difficulty runs in a circle. From Medium the first tap meets a closed
            // one, two more arrive at Easy, and the tap after that moves on from Easy.
            game.OpenMap("grind_wood_1")
                .Expect("Medium")
                .Tap("harder")
                .Expect("More victories here open this difficulty.")
                .Tap("harder")
                .Tap("harder");
            game.Expect("Easy")
                .Tap("harder")
                .See("Campaign expedition")
                .Tap("steps")
                .Expect("Victories: 6")
                .See("Campaign strip")
                .Back();
            // Read before the fight, because the account already holds some wood and only the gain
            // counts.
            long wood = game.Has("wood");
            Start(game, "auto").Await(() => Sight.Node == "RewardPopupNode", "the step's reward").Wait(Moment * 2);
            game.Expect("Medium: more material from every victory")
                .See("Campaign step")
                .Expect("Clover Vale")
                .Tap("RewardButton");
            Assert.True(game.Has("wood") > wood);
            // The victory has finished a step of the strip, so the current mission is no longer
            // the grind_wood_1 that was opened.
            Assert.Equal("grind_wood_2_v2", game.Get<GrindBattlesStorage>().CurrentMission.ID);
        });

    [Fact]
    public void What_a_recipe_lacks_is_fetched_by_one_expedition_or_by_several() =>
        Walk.Late.Through(game =>
        {
            game.PlanExpeditionsFor("make_sword_1");
            // The sword lacks both wood and ore, so one tap on "auto" has to fight for both and
            // end in a single reward window.
            Pick(game.Tap("Craft"), "Forge", "make_sword_1")
                .Tap("by hand")
                .Tap("StartButton")
                .See("Campaign several expeditions")
                .Tap("auto")
                .Wait(Moment * 2);
            Assert.Equal("RewardPopupNode", Sight.Node);
            Assert.True(game.Has("wood") > 0, "There is no wood.");
            Assert.True(game.Has("ore") > 0, "There is no ore.");

            game.GoHome().Wait(Moment * 3).GoHome().PlanExpeditionsFor("make_plank");
            Pick(game.Tap("Craft"), "Sawmill", "make_plank")
                .Tap("StartButton")
                .Expect("Windfall Wood")
                .See("Campaign one expedition")
                .Tap("auto")
                .Wait(Moment * 3);
            // With only one expedition to fight, the automatic battle's own window opens instead
            // of the common reward window above.
            Assert.Equal("AutoBattlePopupNode", Sight.Node);
            Assert.True(game.Has("wood") > 0);
        });

    /// <summary>
    /// Nothing is touched while the garbage is measured, so what is counted comes from the resting
    /// map and its animations.
    /// </summary>
    [Fact]
    public void The_map_rests_without_garbage_while_its_chimneys_smoke_and_its_marker_shakes() =>
        Walk.New.Through(game => game.OpenMap().Watch(() => Garbage.AssertRare(game.Pair, Moment / 10)));

    [Fact]
    public void The_widgets_of_the_buildings_fade_while_the_camera_is_away() =>
        Walk.Middle.Undrawn.Through(game =>
        {
            var widget = SceneObject.FindAll<HouseWidgetVisibilityDataView>()[0].Get<CanvasGroup>();
            Assert.Equal(1, widget.Alpha);
            // A visit to a building and back must leave the widget fully visible. The camera
            // signal below is raised without any way back, so there the widget stays hidden.
            game.Tap("Forge").Wait(Moment);
            game.GoHome().Wait(Moment);
            Assert.Equal(1, widget.Alpha);
            game.Get<GameMessenger>()
                .RaiseEvent(
                    new ChangeCameraPositionSignal(CameraPointType.CityCenter, CameraPointType.HouseForge, 1, false)
                );
            game.Wait(Moment);
            Assert.Equal(0, widget.Alpha);
        });

    [Fact]
    public void A_dialogue_that_is_left_while_it_fades_steps_back_only_once() =>
        Walk.Middle.Undrawn.Through(game =>
        {
            // A separate DTO borrows the configured phrases and turns on both fades, which leaves
            // the entry in DialogsMap as it is.
            var dialog = new DialogDTO
            {
                Phrases = game.Get<DynamicConfig>().DialogsMap["side_1_1.start"].Phrases,
                IsNeedFadeIn = true,
                IsNeedFadeOut = true,
            };
            var dialogs = game.OpenMap().Get<DialogController>();
            // Registered under the mission's name, so that PlayDialogIfHas finds it by that
            // mission and the same trigger.
            dialogs.AddTutorialDialog("grind_wood_1", dialog);
            // Its end sends a message that leads nowhere, so the window stays.
            game.Talk(_ =>
                Assert.True(
                    dialogs.PlayDialogIfHas(
                        game.Get<CampaignStorage>().FindMissionByName("grind_wood_1"),
                        dialog.Trigger,
                        "DialogEnded"
                    )
                )
            );
            game.Touch(Sight.Window.Center).Wait(Moment * 2);
            Assert.True(dialogs.IsDialogPlaying());
            // The first Back leaves the dialogue still on the screen, and the second comes before
            // it has gone. If both counted as steps, the map behind it would be closed as well.
            game.Tap("onward").Back();
            Assert.Equal("DialogNode", Sight.Node);
            game.Back().Wait(Moment * 3);
            Assert.Equal("MapScreenNode", Sight.Node);
        });

    [Fact]
    public void At_the_last_line_there_is_nothing_to_skip() =>
        Walk.Middle.Undrawn.Through(game =>
        {
            var talk = game.Get<DynamicConfig>().DialogsMap["camp_1_5.finish"];
            game.Talk(dialogs => dialogs.PlayDialog(talk, isPopup: true, null)).Expect("Skip");
            // Two taps lead to the last line, where Skip has to be gone. The third ends the
            // dialogue and returns to the town.
            game.Tap("onward").Wait(Moment).Tap("onward").Wait(Moment);
            Assert.Empty(Sight.Find("Skip"));
            game.Tap("onward").Rest();
            Assert.Equal(Driver.Town, Sight.Node);
        });

    /// <summary>Its end would be a step back, out of the arena if that has opened meanwhile.</summary>
    [Fact]
    public void A_dialogue_does_not_open_over_the_way_to_a_battle() =>
        Walk.Middle.Undrawn.Through(game =>
        {
            var ends = 0;
            using var listening = game.Get<GameMessenger>().Subscribe<DialogEndSignal>(_ => ends++);
            game.Get<DialogController>()
                .PlayDialog(game.Get<DynamicConfig>().DialogsMap["side_1_1.start"], isPopup: true, null);
            // Sent with no wait after PlayDialog, so the battle starts loading while the dialogue
            // is still on its way.
            game.Send("BattleLoadStart").Wait(Moment * 2);
            Assert.Equal("BattleLoadingNode", Sight.Node);
            // The dialogue that gives way must still report its end, and only once, for those who
            // wait for that signal.
            Assert.Equal(1, ends);
        });
}
