/*
 * Plays the campaign through its user interface, from the first battle to the map, expeditions,
 * crafting and dialogues. Each test picks a saved state (New, Middle or Late) and passes
 * PlaySession a lambda. The lambda's Driver taps controls by name or visible text and lets time
 * pass, then the test reads Screen, a storage or a counted signal. Screen is static, so the
 * current screen is shared state: each step starts from the screen the step before it left open.
 * The collection is the one CampaignModelTests uses, so xUnit does not run the two classes in
 * parallel.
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

/// <summary>Sessions with the map, its expeditions and its dialogues.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class CampaignSessionTests
{
    /// <summary>
    /// The unit of all waits: Moment * 3 is three seconds, and Moment / 10 is a tenth of a second.
    /// </summary>
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(1);

    /// <summary>Starts a battle with this button, and confirms the warning about unready heroes, if any.</summary>
    static Driver StartBattle(Driver game, string button)
    {
        game.Tap(button);
        // The warning depends on the state of the heroes, so both outcomes are normal, and callers
        // get the same driver to continue with either way.
        return Driver.IsVisible("Fight anyway") ? game.Tap("Fight anyway") : game;
    }

    /// <summary>
    /// Recipe buttons are addressed by the icon of the item, not by the recipe's ID, so the ID is
    /// first looked up in CraftStorage. The craft screen must already be open, and the building's
    /// tab is tapped first so that its recipes are listed.
    /// </summary>
    static Driver SelectRecipe(Driver game, string building, string recipe) =>
        game.Tap($"tabs/{building}").Tap($"recipes/{game.GetService<CraftStorage>().GetRecipeData(recipe).ItemIcon}");

    static Driver WaitForDialog(Driver game)
    {
        // Polls once per second for at most 120 seconds. Running out of time raises no error here,
        // so the caller's next expectation is what fails. Only the full-screen "DialogNode" ends
        // the wait, not "DialogPopupNode" or "DialogHintPopupNode".
        for (int seconds = 0; seconds < 120 && Screen.CurrentNode != "DialogNode"; seconds++)
            game.Wait(Moment);
        // One more second after the node has become current, before the caller looks for its text.
        // If the dialogue was already open, this is the only wait.
        return game.Wait(Moment);
    }

    [Fact]
    public void The_first_mission_plays_its_story_and_unlocks_the_next() =>
        PlaySession.New.Run(game =>
        {
            game.Tap("Battle")
                .CheckScreen("Campaign activities")
                .Tap("Campaign")
                .Wait(Moment)
                .ExpectVisible("Two toadstools are sitting on the road, eating the miller's lunch.");
            // The second mission is still locked and only shows its condition. Tapping the first
            // one again makes it the selected mission, so that "Fight" starts that one.
            game.Tap("Sheep in Trouble")
                .ExpectVisible("Win this first")
                .Tap("An Odd Picnic")
                .CheckScreen("Campaign map");
            WaitForDialog(StartBattle(game, "Fight"))
                .ExpectVisible("Mayor Adelbert")
                .CheckScreen("Campaign dialogue")
                .GoBack()
                .PressKey(Key.Space)
                .Wait(Moment)
                .ExpectVisible("Hloin");
            // "Skip" opens a question. The space key is pressed while it is open, and "Listen"
            // must then return to the same speaker, so the key must not have moved the dialogue on
            // behind the question. The second "Skip" sets the 24-hour option and confirms.
            game.Tap("Skip")
                .PressKey(Key.Space)
                .Tap("Listen")
                .ExpectVisible("Hloin")
                .Tap("Skip")
                .Tap("Don't ask again for 24 hours")
                .CheckScreen("Campaign skipping")
                .Tap("confirm");

            // The next dialogue is skipped without a question.
            WaitForDialog(game.WaitForPlacement().PlaceHeroes().StartRound()).ExpectVisible("Conrad").Tap("Skip");
            // This is the node of the question, which would be open now if the option chosen
            // before the battle had not been kept.
            Assert.NotEqual("DialogSkipPopupNode", Screen.CurrentNode);
            game.WaitForResult().Tap("Leave").Wait(Moment * 2);
            game.ExpectVisible("Something round and dusty has joined the flock. The sheepdog has given notice.")
                .ExpectVisible("Fight");
            game.CheckScreen("Campaign map after a victory")
                .Tap("CloseButtonObject")
                .WaitUntil(() => Screen.CurrentNode == Driver.TownNode, "the town");
        });

    [Fact]
    public void Mission_dialogues_are_played_every_time() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            int phrases = 0;
            // The subscription starts before the battle, so that phrases at its beginning count
            // too, and it is disposed when the lambda ends. Unbeatable heroes make the victory
            // expected below certain.
            using var listening = game.MakeHeroesUnbeatable()
                .GetService<GameMessenger>()
                .Subscribe<PlayDialogPhraseSignal>(_ => phrases++);
            game.StartBattle("camp_1_1").FightUntilResult().Wait(Moment * 3).ExpectVisible("Victory!").ReturnToTown();
            Assert.NotEqual(0, phrases);
        });

    [Fact]
    public void The_battle_button_opens_the_mode_of_the_last_battle() =>
        PlaySession.Late.Run(game =>
        {
            (string LastBattle, string Screen)[] cases =
            [
                ("PVE", "MapScreenNode"),
                ("EVENT", "MapScreenNode"),
                ("TOWER", "TowerScreenNode"),
                ("GRIND", "ActivitiesScreenNode"),
                ("", "ActivitiesScreenNode"),
            ];
            foreach (var expected in cases)
            {
                // The preference must be set before "Battle" is tapped, because that tap chooses
                // the screen. An empty value stands for no known mode and leads to the list of
                // activities, as "GRIND" does.
                Prefs.Set(PlayerPrefsConst.LAST_ACTIVITY, expected.LastBattle);
                game.ReturnToTown().Tap("Battle");
                // Comparing pairs rather than only the screens makes a failure name the case that
                // caused it. The last case leaves the activities screen open, which the steps
                // after the loop rely on.
                Assert.Equal(expected, (expected.LastBattle, Screen.CurrentNode));
            }

            // This screen is left by its button, not by going back.
            game.GoBack();
            Assert.Equal("ActivitiesScreenNode", Screen.CurrentNode);
            game.Tap("CloseButtonObject");
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);

            // A region that is only announced does not become the current one.
            var card = game.GetService<ActivityStorage>().Activities.OfType<CampaignActivity>().Single();
            // The name is copied before the grant because the same card is read again afterwards.
            // Comparing the card with itself later would prove nothing.
            string region = card.ChapterName;
            game.RunTurn(turn => turn.Grant(ItemType.MISSION.Of("camp_3_8"))); // The last mission before it.
            Assert.Equal(region, card.ChapterName);
        });

    [Fact]
    public void The_map_can_browse_campaigns_and_return_to_the_selected_mission() =>
        PlaySession.Middle.Run(game =>
        {
            game.OpenMap()
                .Tap("next")
                .Wait(Moment)
                .ExpectVisible("Mistfen Marsh")
                .Tap("Mind the Step")
                .Wait(Moment)
                .ExpectVisible("Finish the previous campaign first.");
            game.CheckScreen("Campaign marsh")
                .Tap("next")
                .Tap("next")
                .ExpectVisible("Coming soon")
                .CheckScreen("Campaign coming soon");
            // The third "next" has reached the last campaign, where the button must disappear
            // instead of leading to an empty page.
            Assert.Empty(Screen.FindObjects("next"));

            // This button returns to the selected mission.
            game.Tap("Mission")
                .Wait(Moment)
                .ExpectVisible("The third plank is loose. The fourth is a bogling.")
                .GoBack();
            Assert.Equal("ActivitiesScreenNode", Screen.CurrentNode);
        });

    /// <summary>Bosses have the most rewards. Each line of rewards must be centred in the panel.</summary>
    [Theory]
    [InlineData("camp_1_11"), InlineData("camp_2_6"), InlineData("camp_2_8")]
    public void All_possible_rewards_of_a_mission_are_visible(string mission) =>
        PlaySession.Middle.Run(game =>
        {
            game.OpenMap(mission).CheckScreen("Campaign richest " + mission);

            // The heading is as wide as the panel.
            var column = Screen.GetVisibleRect(Screen.FindObjects("Possible rewards")[0]).Grow(1);
            // One rectangle per child of the first "loot" object. The count is compared with the
            // mission's reward list, so a reward without an icon fails the test even if the layout
            // looks right.
            var rewards = Screen
                .FindObjects("loot")[0]
                .Rect.Children.Select(reward => Screen.GetVisibleRect(reward.Object))
                .ToArray();
            Assert.Equal(game.GetService<CampaignStorage>().FindMissionByName(mission).Reward.Count, rewards.Length);
            // Rewards with the same Y form one line, and the union of their rectangles is the
            // extent of that line. A panel with two lines is thus checked line by line, as a
            // shorter second line must be centred on its own.
            foreach (var line in rewards.GroupBy(reward => reward.Y, (_, line) => line.Aggregate((a, b) => a.Union(b))))
            {
                Assert.Equal(column.Center.X, line.Center.X, 2f);
                // Holds exactly when the line is no wider than the column. With a column of 300, a
                // line of 280 gives 300 and passes, while a line of 310 gives 310 and fails with
                // both numbers in the message.
                Assert.Equal(column.Width, Math.Max(column.Width, line.Width));
            }
        });

    [Fact]
    public void A_mission_that_cannot_start_shows_the_reason() =>
        PlaySession.Middle.Run(game =>
        {
            // Pays all food but one: with 40 in the account, 39 are paid. One is too little for
            // this mission, but shows below whether the refused start has taken anything.
            game.Pair.RunTurn(turn => turn.Pay(ItemType.COIN.Of("food", turn.Account.CountItems("food") - 1)));
            game.OpenMap("side_1_1").Tap("Fight").ExpectVisible("Not enough bread. The farm in town bakes more.");
            Assert.Equal("ShopScreenNode", Screen.CurrentNode);
            // The refusal must lead to the shop without charging the player, so the single food is
            // still there.
            Assert.Equal(1, game.GetCurrencyAmount("food"));
            game.ExpectVisible("Basket of bread").ReturnToTown();

            // After a victory, the side mission opens again in eight hours.
            game.Pair.RunTurn(turn => turn.Grant(ItemType.MISSION.Of("side_1_1")));
            // The client first has to settle after the turn on the server. The map then stays open
            // for the eight hours, so "Fight" must return without the mission being selected
            // again.
            game.WaitForIdle()
                .OpenMap("side_1_1")
                .ExpectVisible("Opens in")
                .CheckScreen("Campaign side mission")
                .Wait(TimeSpan.FromHours(8))
                .WaitForIdle()
                .ExpectVisible("Fight");
        });

    [Fact]
    public void An_auto_battle_advances_the_progress_of_its_expedition() =>
        PlaySession.Middle.Run(game =>
        {
            // "harder" selects the next level, and the first one after the last.
            game.OpenMap("grind_wood_1")
                .ExpectVisible("Medium")
                .Tap("harder")
                .ExpectVisible("Win more battles here to unlock this difficulty.")
                .Tap("harder")
                .Tap("harder");
            // Three taps lead from Medium over the third and fourth levels and wrap round to Easy.
            // One more returns to Medium, the level that the automatic battle below is fought on.
            game.ExpectVisible("Easy")
                .Tap("harder")
                .CheckScreen("Campaign expedition")
                .Tap("steps")
                .ExpectVisible("Victories: 6")
                .CheckScreen("Campaign strip")
                .GoBack();

            // The seventh victory reaches the next step.
            long wood = game.GetCurrencyAmount("wood");
            // The amount of wood is read before this battle, since the gain is measured against
            // it. The popup appears only because the count goes from six to seven, which is a step
            // of the reward track.
            StartBattle(game, "auto")
                .WaitUntil(() => Screen.CurrentNode == "RewardPopupNode", "the step's reward")
                .Wait(Moment * 2);
            game.ExpectVisible("Medium: more material from every victory")
                .CheckScreen("Campaign step")
                .ExpectVisible("Clover Vale")
                .Tap("RewardButton");
            Assert.True(game.GetCurrencyAmount("wood") > wood);
            // The seventh victory replaces "grind_wood_2" by this version, and the selection must
            // follow to the new ID once the reward is closed.
            Assert.Equal("grind_wood_2_v2", game.GetService<GrindBattlesStorage>().CurrentMission.ID);
        });

    [Fact]
    public void Missing_recipe_materials_can_be_fetched_by_one_or_several_expeditions() =>
        PlaySession.Late.Run(game =>
        {
            // The sword needs materials of two expeditions.
            game.PlanMissingMaterials("make_sword_1");
            SelectRecipe(game.Tap("Craft"), "Forge", "make_sword_1")
                .Tap("by hand")
                .Tap("StartButton")
                .CheckScreen("Campaign several expeditions")
                .Tap("auto")
                .Wait(Moment * 2);
            // Several expeditions at once end in the reward popup. The single expedition further
            // down ends in "AutoBattlePopupNode" instead, from which it can be repeated.
            Assert.Equal("RewardPopupNode", Screen.CurrentNode);
            Assert.True(game.GetCurrencyAmount("wood") > 0, "There is no wood.");
            Assert.True(game.GetCurrencyAmount("ore") > 0, "There is no ore.");

            // A plank only needs wood.
            game.ReturnToTown().Wait(Moment * 3).ReturnToTown().PlanMissingMaterials("make_plank");
            SelectRecipe(game.Tap("Craft"), "Sawmill", "make_plank")
                .Tap("StartButton")
                .ExpectVisible("Windfall Wood")
                .CheckScreen("Campaign one expedition")
                .Tap("auto")
                .Wait(Moment * 3);
            Assert.Equal("AutoBattlePopupNode", Screen.CurrentNode);
            Assert.True(game.GetCurrencyAmount("wood") > 0);

            // Other screens can still choose the mission at which the map opens.
            game.Tap("Fight again").Wait(Moment * 3).ReturnToTown();
            var map = game.GetService<CampaignStorage>();
            // An automatic battle freezes the selection of the map, and a frozen selection ignores
            // this call. The mission is therefore only taken over if returning to the town has
            // ended the freeze.
            map.SetMissionToSelect("camp_1_2");
            Assert.Equal("camp_1_2", map.MissionToSelect.ID);
        });

    /// <summary>
    /// The map is opened before the measurement starts, so the memory needed for loading it does
    /// not count, only that of the frames drawn afterwards.
    /// </summary>
    [Fact]
    public void The_animated_map_allocates_almost_no_memory() =>
        PlaySession.New.Run(game =>
            game.OpenMap().RunWithDrawing(() => AllocationAssert.AssertFewAllocations(game.Pair, Moment / 10))
        );

    [Fact]
    public void Building_widgets_are_hidden_while_the_camera_is_away() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            // The same component is kept for the whole test. The widget stays in the scene, and
            // its visibility is read from the alpha of its group.
            var widget = SceneObject
                .FindActiveComponents<HouseWidgetVisibilityDataView>()[0]
                .GetComponent<CanvasGroup>();
            Assert.Equal(1, widget.Alpha);
            game.Tap("Forge").Wait(Moment);
            game.ReturnToTown().Wait(Moment);
            Assert.Equal(1, widget.Alpha);

            // The signal moves the camera without opening a screen. This shows that the widget
            // reacts to the camera itself, whereas the visit to the forge above only showed that
            // it comes back.
            game.GetService<GameMessenger>()
                .RaiseEvent(
                    new ChangeCameraPositionSignal(CameraPointType.CityCenter, CameraPointType.HouseForge, 1, false)
                );
            game.Wait(Moment);
            Assert.Equal(0, widget.Alpha);
        });

    [Fact]
    public void Leaving_a_fading_dialogue_goes_back_only_once() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            // A new dialogue with borrowed phrases, so that the fades can be switched on without
            // changing the entry in the shared configuration.
            var dialog = new DialogDTO
            {
                Phrases = game.GetService<DynamicConfig>().DialogsMap["side_1_1.start"].Phrases,
                IsNeedFadeIn = true,
                IsNeedFadeOut = true,
            };
            var dialogs = game.OpenMap().GetService<DialogController>();
            // Registers the dialogue for this mission. PlayDialogIfHas below finds it by the same
            // mission and the dialogue's own trigger, and returns true only if there is one to
            // play.
            dialogs.AddTutorialDialog("grind_wood_1", dialog);
            // At its end, the dialogue sends a message that opens nothing, so its window stays.
            game.OpenDialog(_ =>
                Assert.True(
                    dialogs.PlayDialogIfHas(
                        game.GetService<CampaignStorage>().FindMissionByName("grind_wood_1"),
                        dialog.Trigger,
                        "DialogEnded"
                    )
                )
            );

            // A tap in the middle of the window must not end the dialogue, which is still playing
            // two seconds later.
            game.TapWithoutWaiting(Screen.Window.Center).Wait(Moment * 2);
            Assert.True(dialogs.IsDialogPlaying());

            game.Tap("onward").GoBack();
            Assert.Equal("DialogNode", Screen.CurrentNode);
            // Going back a second time during the fade must not add another step. The three
            // seconds let the fade finish, and the map must then be open: a second step back would
            // have left it too.
            game.GoBack().Wait(Moment * 3);
            Assert.Equal("MapScreenNode", Screen.CurrentNode);
        });

    [Fact]
    public void A_dialogue_can_fade_out_after_its_last_line() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            var dialog = new DialogDTO
            {
                Phrases = game.GetService<DynamicConfig>().DialogsMap["side_1_1.start"].Phrases,
                IsNeedFadeOut = true,
            };
            // The tap does not wait, because the test has to look at the screen while the fade is
            // still running.
            game.OpenDialog(dialogs => dialogs.PlayDialog(dialog, isPopup: true, null))
                .TapWithoutWaiting("onward")
                .Wait(Moment);
            // After one second the popup is still open, so it fades rather than closes at once.
            // Two seconds later it must be gone.
            Assert.Equal("DialogPopupNode", Screen.CurrentNode);
            game.Wait(Moment * 2);
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
        });

    [Fact]
    public void The_last_line_of_a_dialogue_has_no_skip_button() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            var talk = game.GetService<DynamicConfig>().DialogsMap["camp_1_5.finish"];
            game.OpenDialog(dialogs => dialogs.PlayDialog(talk, isPopup: true, null)).ExpectVisible("Skip");
            // Two taps lead to the last line of this dialogue, and the third closes it. The number
            // of taps depends on the phrases in the configuration, so it has to change with them.
            game.Tap("onward").Wait(Moment).Tap("onward").Wait(Moment);
            Assert.Empty(Screen.FindObjects("Skip"));
            game.Tap("onward").WaitForIdle();
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
        });

    [Fact]
    public void A_dialogue_that_replaces_an_open_one_starts_with_its_first_line() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            // Holds the phrase of the latest signal, whichever dialogue sent it. After the
            // replacement it must be the first phrase of the second dialogue, not one at a
            // position left over from the first.
            string line = null;
            using var listening = game.GetService<GameMessenger>()
                .Subscribe<PlayDialogPhraseSignal>(signal => line = signal.PhraseId);
            var talks = game.GetService<DynamicConfig>().DialogsMap;
            game.OpenDialog(dialogs => dialogs.PlayDialog(talks["side_1_1.start"], isPopup: true, null))
                .OpenDialog(dialogs => dialogs.PlayDialog(talks["camp_1_5.finish"], isPopup: true, null))
                .Tap("onward");
            Assert.Equal(talks["camp_1_5.finish"].Phrases[0].Content, line);
        });

    [Fact]
    public void Skipping_a_dialogue_does_not_skip_the_next_hint() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            var talk = game.GetService<DynamicConfig>().DialogsMap["camp_1_5.finish"];
            // The first of two skips, here of a hint; the next one is of a popup. Each is followed
            // by a wait until the client is idle, so that the dialogue has really ended before
            // another starts.
            game.OpenDialog(dialogs => dialogs.PlayDialogHint(talk)).Tap("Skip").Tap("confirm").WaitForIdle();
            game.OpenDialog(dialogs =>
                {
                    Assert.False(dialogs.IsDialogPlaying());
                    dialogs.PlayDialog(talk, isPopup: true, null);
                    Assert.True(dialogs.IsDialogPlaying()); // Its popup is not open yet.
                })
                .Tap("Skip")
                .Tap("confirm")
                .WaitForIdle();
            // Neither skip may carry over: this hint has to open and stay open, although nobody
            // has tapped anything.
            game.OpenDialog(dialogs => dialogs.PlayDialogHint(talk)).WaitForIdle();
            Assert.Equal("DialogHintPopupNode", Screen.CurrentNode);
        });

    /// <summary>
    /// At its end, the dialogue goes back to the last screen. This would leave the arena if it had opened meanwhile.
    /// </summary>
    [Fact]
    public void A_dialogue_does_not_open_while_a_battle_loads() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            var ends = 0;
            using var listening = game.GetService<GameMessenger>().Subscribe<DialogEndSignal>(_ => ends++);
            // There is no wait between this call and the message below, so the battle starts
            // loading before the dialogue's popup has opened.
            game.GetService<DialogController>()
                .PlayDialog(game.GetService<DynamicConfig>().DialogsMap["side_1_1.start"], isPopup: true, null);
            game.SendUiMessage("BattleLoadStart").Wait(Moment * 2);
            Assert.Equal("BattleLoadingNode", Screen.CurrentNode);
            // The dialogue is dropped but still reports its end, exactly once, so that listeners
            // to this signal are told even though it was never shown.
            Assert.Equal(1, ends);
        });

    [Fact]
    public void A_hint_that_comes_too_late_does_not_cancel_the_dialogue_of_the_battle() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            var dialogs = game.GetService<DialogController>();
            var dialog = game.GetService<DynamicConfig>().DialogsMap["side_1_1.start"];
            dialogs.AddTutorialDialog("grind_wood_1", dialog);
            var mission = game.GetService<CampaignStorage>().FindMissionByName("grind_wood_1");

            // The order matters: loading begins, the hint arrives too late, and only then does the
            // battle ask for its own dialogue.
            game.SendUiMessage("BattleLoadStart");
            dialogs.PlayDialogHint(game.GetService<DynamicConfig>().DialogsMap["camp_1_5.finish"]);
            // True means that the mission's dialogue was accepted despite the hint requested just
            // before. The checks below confirm that it is the one on the screen, as a hint would
            // show "DialogHintPopupNode".
            Assert.True(dialogs.PlayDialogIfHas(mission, dialog.Trigger, "DialogEnded"));
            game.Wait(Moment * 2);
            Assert.Equal("DialogNode", Screen.CurrentNode);
            Assert.True(dialogs.IsDialogPlaying());
        });
}
