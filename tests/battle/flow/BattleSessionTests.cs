/*
 * Plays battles through the real screens of the client while a local server, reached as game.Pair,
 * answers it. Each test picks a PlaySession (New, Middle or Late) and passes a callback to Run. In
 * it, the calls on Driver are chained in the order of the player's actions, so moving a link
 * changes the scenario. Results are read from the screen, from services and from static state such
 * as PlacementActions and BattleActions, which follows the current battle. Cheats and lost
 * connections go through game.Pair, which can change the account, cut sockets or restart the
 * client.
 */
namespace Korvo.Tests.Battle;

using Korvo.App;
using Korvo.Battle;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.Messenger;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core.Content;
using Korvo.DevTools;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.GrindBattles;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.SceneManagment;
using Korvo.Tasks;
using Korvo.Tests.Logging;
using Korvo.Tutorial;
using Korvo.UI;

/// <summary>Whole battles, from the town and back.</summary>
public sealed class BattleSessionTests
{
    /// <summary>A part of all messages about a lost connection.</summary>
    const string ConnectionErrors = "onnect";

    /// <summary>
    /// Asks the storage at each call instead of keeping a mission, so a State read after a battle
    /// is the one the storage holds then.
    /// </summary>
    static BaseMission GetMission(Driver game, string id) => game.GetService<CampaignStorage>().FindMissionByName(id);

    /// <summary>
    /// Tests read this flag after a start was refused, cut off or completed. If it stays true, the
    /// client still believes that a battle is about to start.
    /// </summary>
    static bool IsStarting(Driver game) => game.GetService<BattleStarterController>().BattleStartInProgress.Value;

    /// <summary>
    /// StartRound can return before the units fight, so tests that need a running fight wait for
    /// this status. The lambda reads PlacementActions.Battle again at each check, and the Driver is
    /// returned to continue the chain.
    /// </summary>
    static Driver WaitForFight(Driver game) =>
        game.WaitUntil(() => PlacementActions.Battle.Status.Value == BattleStatus.Update, "the fight");

    [Fact]
    public void A_new_player_wins_the_first_battle_and_continues_with_the_next() =>
        PlaySession.New.Run(game =>
        {
            game.StartBattle("camp_1_1").FightUntilResult().Wait(2).ExpectVisible("Victory!").CheckScreen("battle won");
            Assert.Equal(MissionState.Complete, GetMission(game, "camp_1_1").State);
            // The report lies over the result, so GoBack has to close it before "Next battle" can
            // be tapped.
            game.Tap("log").CheckScreen("battle report").GoBack().Tap("Next battle").EnterArena();
            // Proves that the button led to the following mission and did not repeat camp_1_1.
            Assert.Equal("camp_1_2", PlacementActions.GetService<BattleInviteCallbackModel>().MissionName);
            game.GiveUp().ExpectVisible("Train your heroes").Tap("Leave").ReturnToTown();
        });

    [Fact]
    public void At_the_hero_level_limit_a_defeat_suggests_upgrading_the_barracks() =>
        PlaySession.New.Run(game =>
            game.RunTurn(turn =>
                {
                    // With the limit and all heroes at level 1, no hero can gain a level. The
                    // defeat therefore has to name the barracks instead of "Train your heroes",
                    // the advice a new player gets.
                    turn.Account.Limits.HeroMaxLevelLimit = 1;
                    turn.Account.Heroes.ForEach(hero => hero.Level = 1);
                    // Both the heroes and their limit were changed on the server, so the client is
                    // told about both before the battle starts.
                    turn.Refresh(RemoteEventName.player, RemoteEventName.player_limit);
                })
                .StartBattle("camp_1_1")
                .GiveUp()
                .ExpectVisible("Upgrade the barracks")
                .CheckScreen("battle lost before the barracks")
        );

    [Fact]
    public void A_fallen_hero_is_fully_visible_among_the_cheering_winners() =>
        PlaySession.Late.Run(game =>
        {
            // The round is started by hand, without FightUntilResult, because the body has to be
            // hidden between the start and the result.
            game.StartBattle("camp_1_1").PlaceHeroes().StartRound();
            var body = PlacementActions
                .Battle.UnitsInBattle.Units.Values.First(unit => unit.Team == TeamAttitude.Friendly)
                .BodyNode;

            // Hides his whole body, as an animation can do.
            body.GetComponent<BattleUnitAnimator>().AnimationHideBoneSignal(BindPointNames.Root);
            game.WaitForResult().Wait(2).CheckScreen("fallen winner");
            // Nothing in this test shows the root again, so it can be active here only if the game
            // restored it by the end of the battle.
            Assert.True(
                body.GetComponent<BattleParentModelData>().GetPoint(BindPointNames.Root).Object.ActiveInHierarchy
            );
        });

    [Theory, InlineData("leave"), InlineData("back"), InlineData("map")]
    public void Leaving_right_after_starting_a_battle_still_opens_the_battle(string exit) =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // The lost battle gives all three cases the same result screen, from which a new start
            // of the same mission is then interrupted.
            game.StartBattle("camp_1_1").GiveUp().Wait(4);
            if (exit == "map")
            {
                // "Leave" opens the map here. The mission is then started by a direct call, so
                // that the map can be closed while the start is still under way.
                game.Tap("Leave")
                    .Wait(2)
                    .GetService<BattleStarterController>()
                    .TryStartMission(GetMission(game, "camp_1_1"), isAutoBattle: false, checkPlayerHeroes: false);
                game.Tap("CloseButtonObject");
            }
            else if (exit == "back")
                game.TapWithoutWaiting("Try again").GoBack();
            else
            {
                // The position is taken while the button is still on the screen. After "Try again"
                // the tap goes to this point, whether or not the button can still be found by its
                // name.
                var leave = Driver.GetScreenPoint("Leave");
                // Tapping without waiting leaves the new start unfinished, so the second tap falls
                // into the middle of it.
                game.TapWithoutWaiting("Try again").Tap(leave);
            }
            // Whichever exit was used, the arena must still open, and the way to the town must
            // still work from there.
            game.EnterArena().ReturnToTown();
        });

    [Fact]
    public void Retrying_a_lost_battle_costs_its_price_again() =>
        PlaySession.Late.Run(game =>
        {
            // Weak heroes lose for certain.
            game.UnequipHeroes()
                .RunTurn(turn =>
                {
                    // Zero stars with the highest level for that star count leaves no level to
                    // gain, so the defeat advises "Give them stars" and not more training.
                    foreach (var hero in turn.Account.Heroes)
                    {
                        (hero.Star, hero.Level) = (0, turn.Content.Tables.HeroStars[0].MaxLevel);
                        // Star and level were set directly, so the stats are updated from them
                        // before the heroes are sent to the client.
                        turn.UpdateHeroStats(hero);
                    }
                    turn.Refresh(RemoteEventName.player);
                })
                .StartBattle("camp_3_8")
                .PlaceHeroes(1)
                .StartRound()
                .WaitForResult()
                .ExpectVisible("Defeat")
                .ExpectVisible("Give them stars")
                .CheckScreen("battle lost");

            // Read after the first battle was paid, so the difference below contains the price of
            // the retry alone.
            long food = game.GetCurrencyAmount("food");
            game.Tap("Try again").EnterArena();
            // With 100 food left and a price of 6, for example, 94 must remain. Single also
            // demands that the price consists of exactly one item, and throws otherwise.
            Assert.Equal(food - GetMission(game, "camp_3_8").Price.Single().ItemCount, game.GetCurrencyAmount("food"));
            game.ReturnToTown();
        });

    [Fact]
    public void A_battle_that_ends_while_the_player_returns_to_it_shows_its_result() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            // The command of testers wins the battle as soon as the new client loads the arena.
            int player = game.StartBattle("camp_1_1").GetService<Player>().ID;
            game.Pair.RestartClient().Client.Start();
            // Windows of the starting client could block its way, so they are confirmed at each
            // check until the battle scene exists.
            game.Pair.WaitUntil(
                () =>
                {
                    NewGuestAutomation.ConfirmWindows();
                    return Scenes.Find("Scene_Battle") != null;
                },
                "the arena"
            );
            // Runs on the server at the first moment the scene is found, so the victory comes
            // while the client is still returning to the fight.
            game.Pair.Server.Game.RunTurn(player, turn => HandlerRegistry.Default.Commands["win"](turn, []));
            game.WaitUntil(() => Screen.CurrentNode == "BattleWinNode", "the result")
                .Wait(3)
                .Tap("Leave")
                .ReturnToTown();
        });

    /// <summary>The server continues the fight once the arena is open, but the units take seconds to load.</summary>
    [Fact]
    public void A_resumed_fight_continues_where_it_was_left() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // The two seconds give the battle some elapsed time, without which continuing could
            // not be told from starting again.
            WaitForFight(game.StartBattle("camp_3_8").PlaceHeroes().StartRound()).Wait(2);
            int player = game.GetService<Player>().ID;
            var pair = game.Pair;
            // Filled by the callback on the server and used as the lower bound of the final check.
            float secondsBefore = 0;
            // Takes the time from the server's battle just before the restart, since the client
            // and its own clock are about to be replaced.
            pair.Server.Game.RunTurn(
                player,
                turn =>
                    turn.Server.Battles.FindCurrentBattle(player)
                        .Execute(player, (battle, _) => secondsBefore = battle.ElapsedSeconds)
            );

            pair.RestartClient().Client.Start();
            pair.WaitUntil(
                () =>
                {
                    NewGuestAutomation.ConfirmWindows();
                    // A progress entry for the scene exists as long as it loads, so null means
                    // that loading has ended or has not begun. That is why the arena is checked
                    // separately.
                    bool isLoading =
                        game.GetService<ProgressProvider>().GetProgress(ProgressType.LoadingScene, "") != null;
                    bool isArenaOpen = PlacementActions.IsOpen && PlacementActions.Battle.IsSceneLoaded.Value;
                    // Each check in this phase gives the server 0.04 seconds more than the client.
                    // The fight would run ahead unseen if it did not wait for the units.
                    if (isLoading && isArenaOpen)
                        pair.StepServer(TimeSpan.FromSeconds(0.04)); // The server is faster than the loading client.
                    return isArenaOpen && !isLoading;
                },
                "the fight"
            );
            // If the fight was left at 2.0 seconds, values from 2.0 to 3.5 pass. A fight that
            // began again from zero falls below the range, and one that ran on during the loading
            // exceeds it.
            Assert.InRange(PlacementActions.Battle.BattleTime.Value, secondsBefore, secondsBefore + 1.5);
            // The right time alone is not enough: the resumed fight must also be able to end its
            // round.
            game.WaitForRoundEnd();
        });

    /// <summary>Otherwise, its dialogue would return the player to a finished round without a way out.</summary>
    [Fact]
    public void A_dialogue_does_not_hide_the_result_after_giving_up() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            var dialogs = game.StartBattle("camp_3_8").GetService<DialogController>();
            // The call returns whether a dialogue was started. Without this check, the test could
            // pass with no dialogue at all.
            Assert.True(
                dialogs.PlayDialogIfHas(
                    GetMission(game, "camp_3_8"),
                    DialogTrigger.on_location_enter,
                    UIEvents.UIEventsName.BATTLE_PREPARE
                )
            );
            // Raises the message for leaving directly, so the battle is given up while the
            // dialogue is still running.
            game.GetService<UIMessenger>().Raise(UIEvents.UIEventsName.BATTLE_LEAVE_OK);
            game.Pair.WaitUntil(() => BattleActions.IsResultShown, "the result");
            // Leaves the dialogue time to change the screen. Checked at once, the result could
            // still be visible and be replaced a moment later.
            game.Wait(3);
            Assert.Equal("BattleLoseNode", Screen.CurrentNode);
            game.ReturnToTown();
        });

    [Fact]
    public void A_second_request_to_go_home_has_no_effect() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            int loads = 0;
            // Listening begins after the battle was opened and given up, so loading the arena is
            // not counted. The subscription lasts until the end of the test.
            using var listening = game.StartBattle("camp_1_1")
                .GiveUp()
                .GetService<UIMessenger>()
                .Subscribe(GameEvents.SCENE_LOAD_START, _ => loads++);
            for (int i = 0; i < 2; i++)
            {
                // The second request follows after a single step, long before the town is open, so
                // it meets a transition that has already begun.
                game.GetService<SceneTransitorHelper>()
                    .TransitToCity(showFade: true, Driver.TownNode, onLoadingComplete: null);
                game.Pair.Step();
            }
            game.WaitUntil(() => Screen.CurrentNode == Driver.TownNode, "the town").WaitForIdle();
            // Two would mean that the second request loaded the town again. Waiting until the game
            // is idle gives such a late load the chance to be counted.
            Assert.Equal(1, loads);
        });

    [Fact]
    public void A_duel_that_starts_while_returning_to_the_town_can_be_entered() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // "Leave" is tapped without waiting, so the next duel arrives while the client is
            // still on its way to the town.
            game.ReceiveDuel().EnterArena().GiveUp().Wait(2).TapWithoutWaiting("Leave");
            game.ReceiveDuel().EnterArena().GiveUp().ReturnToTown();
        });

    /// <summary>
    /// The recipe is put into the cache before the message opens the popup, so it is there when the
    /// popup needs it. GoBack must then lead back to a battle that can still be left.
    /// </summary>
    [Fact]
    public void A_recipe_can_be_opened_during_a_battle() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
            game.StartBattle("camp_1_1")
                .SetUiCache(
                    UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME,
                    game.GetService<Korvo.Game.Craft.CraftStorage>().GetRecipeData("make_sword_1")
                )
                .SendUiMessage("ShowCraftItemPopupNode")
                .ExpectVisible("Forge")
                .GoBack()
                .ReturnToTown()
        );

    [Fact]
    public void The_last_boss_is_beaten_in_round_three_and_gives_a_chest() =>
        PlaySession.Late.Run(game =>
        {
            // The button is labelled with the current speed, so the second tap has to look for
            // "×2".
            game.MakeHeroesUnbeatable().StartBattle("camp_3_8").Tap("×1").Tap("×2"); // The speed is now ×3.
            // Gets one entry per round, so its count also numbers the rounds: with no entry the
            // screen must say "Round 1/3", and after the first one the screenshot is "battle round
            // 1".
            var cameraPositions = new List<float>();
            while (!BattleActions.IsResultShown)
            {
                game.PlaceHeroes().ExpectVisible($"Round {cameraPositions.Count + 1}/3");
                // Rounded to whole metres, so a small deviation of the camera does not break the
                // exact comparison after the loop.
                cameraPositions.Add(MathF.Round(Camera.Main.Transform.Position.X));
                WaitForFight(game.StartRound())
                    .Wait(1.5)
                    .ExpectVisible("×3")
                    .CheckScreen($"battle round {cameraPositions.Count}");
                // Checks the clock as well as the label, because the button could show ×3 while
                // the game runs at another speed.
                Assert.Equal(3, Clock.TimeScale);
                game.WaitForRoundEnd();
            }
            // The comparison also fixes the number of rounds: a battle that ended after two, or
            // went on to a fourth, would give a list of another length.
            Assert.Equal([0, -26, 2 * -26], cameraPositions); // Each round has its own field, 26 metres further.
            game.WaitForResult().CheckScreen("battle won with a chest");
            // The battle speed must not leak into the screens that follow the fight.
            Assert.Equal(1, Clock.TimeScale);

            game.Tap("Open the chest");
            Assert.Equal("ChestScreenNode", Screen.CurrentNode);
            // Exactly one reward must be the soft currency. Other items may be in the chest too,
            // as the predicate ignores them.
            Assert.Single(
                game.Wait(3).GetService<RewardModel>().CurrentReward.Rewards,
                item => item.ItemId == PlayerCurrencies.SOFT
            );
            // Going back from the chest must skip the finished battle and open the map.
            game.GoBack().WaitForIdle();
            Assert.Equal("MapScreenNode", Screen.CurrentNode);
            game.ReturnToTown();
        });

    [Fact]
    public void A_duel_does_not_reset_the_battle_speed_of_missions() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // Two taps raise the speed to ×3. The last battle expects that label without a tap, so
            // the value has to survive the duel in between.
            game.StartBattle("camp_1_1").Tap("×1").Tap("×2").GiveUp().ReturnToTown();
            game.ReceiveDuel().EnterArena().GiveUp().ReturnToTown();
            game.StartBattle("camp_1_1").ExpectVisible("×3").ReturnToTown();
        });

    /// <summary>
    /// Range(6, 5) yields the numbers 6 to 10, so camp_1_6 to camp_1_10 are granted. That makes
    /// camp_1_11 the next mission, and its victory opens the new stage.
    /// </summary>
    [Fact]
    public void Unlocking_a_new_stage_offers_its_download_and_restarts_the_game() =>
        PlaySession.Middle.Run(game =>
        {
            // Completes all missions before the last one of the region.
            game.Pair.RunTurn(turn =>
                turn.Grant(Enumerable.Range(6, 5).Select(number => ItemType.MISSION.Of($"camp_1_{number}")))
            );
            game.MakeHeroesUnbeatable().ReturnToTown().StartBattle("camp_1_11").FightUntilResult();

            // The download restarts the game, so the chest must be opened first.
            Assert.Empty(Screen.FindObjects("Leave"));
            // Neither way out may be offered yet, since either would let the player pass by the
            // chest.
            Assert.Empty(Screen.FindObjects("On to new lands"));
            game.Tap("Open the chest")
                .Wait(3)
                .Tap("Collect")
                .CheckScreen("battle won after its chest")
                .Tap("On to new lands")
                .CheckScreen("battle reaches a stage");
            // Stays null until the callback answers. The assertion below fails on null too, so a
            // missing answer is not taken for "no download needed".
            bool? isDownloadNeeded = null;
            var content = game.GetService<ContentUpdateHelper>();
            content.IsNeedToDownloadBundles(content.GetCurrentLabels(), isNeeded => isDownloadNeeded = isNeeded);
            // The second gives the callback time to answer before "Continue" restarts the game.
            // The tap does not wait, because the screen it belongs to goes away, and the town is
            // awaited through the pair.
            game.Wait(1).TapWithoutWaiting("Continue").Pair.WaitForTown();
            Assert.False(isDownloadNeeded);
            // The new stage must be stored in the preferences, where it outlasts a restart.
            Assert.Equal(1, Prefs.GetInt(PlayerPrefsConst.PLAYER_STAGE));
            Assert.Equal(MissionState.Active, GetMission(game, "camp_2_1").State);
            game.OpenMap().ExpectVisible("Mistfen Marsh").CheckScreen("map of the new land").ReturnToTown();
        });

    [Fact]
    public void Rewards_that_do_not_fit_into_the_storage_are_listed_after_a_battle() =>
        PlaySession.Middle.Run(game =>
        {
            // Fills the storage with one of the mission's materials.
            var goods = GetMission(game, "camp_1_1")
                .Reward.OfType<PlayerChanceCurrency>()
                .Last(item => item.ItemId != PlayerCurrencies.SOFT);
            // The same item that the mission can give is granted in such an amount that the reward
            // finds no room.
            game.Pair.RunTurn(turn => turn.Grant(goods.ItemType.Of(goods.ItemId, 1_000_000)));
            game.MakeHeroesUnbeatable()
                .StartBattle("camp_1_1")
                .FightUntilResult()
                .ExpectVisible("Your storage has no more room for:")
                .CheckScreen("battle won with missed rewards");
            // Checks the data behind the message as well, since the visible heading does not tell
            // which item was missed.
            Assert.Contains(BattleActions.BattleEnd.MissedRewards, item => item.ItemId == goods.ItemId);
            game.Tap("Leave");
            Assert.Equal("MapScreenNode", Screen.CurrentNode);
            game.CheckScreen("map after a battle").ReturnToTown();
        });

    [Fact]
    public void The_tutorials_frame_around_Leave_does_not_cover_the_missed_rewards() =>
        PlaySession.Middle.Run(game =>
        {
            // The script has to run before the battle, so that its frame is already waiting for
            // "Leave" when the result appears.
            TutorialScript.Run("lesson", "WayOnTutorial", "uid", "quest");
            game.MakeHeroesUnbeatable().StartBattle("grind_hide_1");
            // The server's random source is replaced after the start and before the fight is
            // played out. The result then has to list rewards that were not won.
            game.Pair.Server.Game.Random = new ScriptedRandom();
            game.FightUntilResult().ExpectVisible("Not this time:");

            // Measured once, before the loop, so the note is expected to stay in place while the
            // frame moves.
            var note = Screen.GetVisibleRect(Screen.FindObjects("Not this time:")[0]);
            // The frame expands and starts again every 1.6 seconds.
            for (int i = 0; i < 8; i++)
            {
                // Eight steps of 0.2 seconds make 1.6 seconds, one full cycle, so the frame is
                // compared with the note at small and large sizes.
                game.Wait(0.2);
                var waves = SceneObject
                    .FindActiveComponents<Ripple>()
                    .Select(wave => Screen.GetVisibleRect(wave.Object));
                // Without any ripple the next assertion would pass for nothing. The query is lazy
                // and runs again for each assertion, but the game does not advance between them.
                Assert.NotEmpty(waves);
                Assert.DoesNotContain(waves, wave => wave.Overlaps(note));
            }
        });

    [Theory, InlineData("Cancel", "Fight"), InlineData("To the shop", "Basket of bread")]
    public void Retrying_without_enough_food_shows_a_message_and_starts_nothing(string button, string then) =>
        PlaySession.Middle.Run(game =>
        {
            // The battle is started first, as it must be paid. Then the whole remaining food is
            // taken, so the retry meets an empty store.
            game.StartBattle("camp_1_3")
                .Pair.RunTurn(turn =>
                    turn.Pay([ItemType.COIN.Of(PlayerCurrencies.FOOD, game.GetCurrencyAmount("food"))])
                );
            game.GiveUp().Tap("Try again").CheckScreen("battle cannot be paid");
            Assert.True(DialogWindow.IsAnyShowed);
            // The refusal must come before a start is marked as pending, or later battles could be
            // blocked.
            Assert.False(IsStarting(game));
            // The second text shows where the button led: "Cancel" back to where the player can
            // fight, "To the shop" to the bread on sale.
            game.Tap(button).ExpectVisible(then).ReturnToTown();
        });

    [Fact]
    public void Battle_settings_are_saved_and_the_leave_confirmation_can_be_disabled() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            var settings = game.GetService<ClientSettingsController>();
            game.StartBattle("camp_1_3")
                .PlaceHeroes(1)
                .StartRound()
                .WaitUntil(() => Screen.CurrentNode == "BattleScreenNode", "the fight")
                .WaitForIdle();
            game.Tap("settings").Tap("hideDamage").Tap("musicVolume").CheckScreen("battle settings");
            Assert.True(settings.GetValueBool(ClientSettingType.HideDamage));
            // One tap on the slider must set about half the volume. The tolerance accepts 0.45 to
            // 0.55, as the tap need not hit the exact middle.
            Assert.Equal(0.5, settings.GetValueFloat(ClientSettingType.AudioMusic), 0.05);

            // The first question is answered with "Stay", and the second disables it. The third time, nothing is asked.
            game.Tap("Leave")
                .Tap("Stay")
                .Tap("Leave")
                .Tap("Don't ask again for 24 hours")
                .GiveUp()
                .ExpectVisible("Defeat");
            // A new battle must remember the choice: "Leave" now leads straight to the defeat,
            // without the question in between.
            game.Tap("Try again")
                .EnterArena()
                .Tap("settings")
                .Tap("Leave")
                .WaitForResult()
                .ExpectVisible("Defeat")
                .ReturnToTown();
        });

    [Theory]
    [InlineData(false, "PreBattleScreen")]
    [InlineData(true, "BattleScreenNode")]
    public void After_losing_the_battle_socket_the_player_returns_to_the_battle(bool isFighting, string screen) =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // The heroes must win the first round for certain, since reaching round two is the
            // proof that the battle went on.
            game.MakeHeroesUnbeatable().StartBattle("camp_3_8").PlaceHeroes();
            if (isFighting)
                WaitForFight(game.StartRound());

            // The battle is already paid at this point, so the amount must be the same after the
            // return.
            long food = game.GetCurrencyAmount("food");
            // The battle's socket was opened after the town's, so it is the last in the list.
            game.Pair.Server.Connections[^1].Close(); // the battle's socket
            game.WaitForIdle();
            Assert.True(DialogWindow.IsAnyShowed);
            PlayerInput.PressKey(Key.Escape); // Closes the message, which restarts the client.
            // The same screen is shown before and after the restart. Waiting for it to disappear
            // first keeps the second wait from succeeding at once on the old one.
            game.WaitUntil(() => Screen.CurrentNode != screen, "the restart")
                .WaitUntil(() => Screen.CurrentNode == screen, "the battle");
            // A running fight continues by itself, but a battle left during the placement still
            // needs its heroes and its start.
            if (!isFighting)
                game.PlaceHeroes().StartRound();
            game.WaitForRoundEnd().WaitForPlacement().ExpectVisible("Round 2/3");
            Assert.Equal(food, game.GetCurrencyAmount("food"));
            Assert.False(IsStarting(game));
            game.ReturnToTown();
        });

    [Theory]
    [InlineData("loading", true)]
    [InlineData("placing", false)]
    [InlineData("fighting", false)]
    [InlineData("fighting", true)]
    [InlineData("result", true)]
    public void A_mission_is_paid_and_won_once_despite_a_lost_connection_or_server(string phase, bool isWholeServer) =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            game.AllowErrors(ConnectionErrors);
            var mission = GetMission(game.MakeHeroesUnbeatable(), "camp_1_1");
            var server = game.Pair.Server;
            // Calculated before the start with the price deducted once. With 100 food and a price
            // of 6, the end must show 94, while 88 would mean a second payment.
            long foodAfterPayment = game.GetCurrencyAmount("food") - mission.Price.Sum(item => item.ItemCount);
            game.GetService<BattleStarterController>()
                .TryStartMission(mission, isAutoBattle: false, checkPlayerHeroes: false);
            // Stops shortly after the invite has arrived and does not wait for the arena, so the
            // connection breaks while the battle is loading.
            if (phase == "loading")
                game.WaitUntil(() => game.GetService<PrepareBattleModel>().Invite != null, "the invite").Pair.Step(5);
            else
                game.EnterArena();
            if (phase == "fighting")
                WaitForFight(game.PlaceHeroes().StartRound());
            if (phase == "result")
                game.FightUntilResult();

            var oldStarter = game.GetService<BattleStarterController>(); // A restart of the client replaces it.
            // One case makes the server unreachable, the other cuts a single socket while the
            // server keeps running. Both must end in the same message and restart.
            if (isWholeServer)
                server.IsDown = true;
            else
                server.Connections[0].Close(); // the town's socket
            // The server stays down until the message is shown and for 50 more steps, then it
            // returns. This must come before the restart, which needs a server to connect to.
            game.WaitUntil(() => DialogWindow.IsAnyShowed, "the message").Pair.Step(50).Server.IsDown = false;
            PlayerInput.PressKey(Key.Escape); // Closes the message, which restarts the client.
            // Compares the service objects, because a screen's name cannot tell the new client
            // from the old one.
            game.WaitUntil(() => game.GetService<BattleStarterController>() != oldStarter, "the restart");

            // A battle that had its result is over, so the player belongs in the town. In the
            // other phases he must get back into the battle, either to the placement or to the
            // fight.
            string[] screens = phase == "result" ? [Driver.TownNode] : ["PreBattleScreen", "BattleScreenNode"];
            game.WaitUntil(() => screens.Contains(Screen.CurrentNode), "the return to the battle or town");
            // Heroes are placed only if the battle came back before its round. A fight in progress
            // needs no further input.
            if (Screen.CurrentNode == "PreBattleScreen")
                game.WaitForPlacement().PlaceHeroes().StartRound();
            if (phase != "result")
                game.WaitForResult().ExpectVisible("Victory!");
            // Covers all phases at once: neither the restart nor the return may charge the mission
            // again.
            Assert.Equal(foodAfterPayment, game.ReturnToTown().GetCurrencyAmount("food"));
            Assert.False(IsStarting(game));
            Assert.False(DialogWindow.IsAnyShowed);
        });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_lost_auto_battle_costs_its_price_and_gives_no_reward(bool isAfterBattle) =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            if (isAfterBattle)
                game.StartBattle("camp_1_1").GiveUp().Tap("Leave"); // This opens the map, and the arena stays open.

            // Both battles will be lost.
            var level = game.OpenMap("grind_wood_1").GetService<GrindBattlesStorage>().CurrentMission;
            // Both outcomes are fixed in advance, one for each battle below. The first hero gets
            // exactly the minimum rating and the others 0, so the ratings add up to that minimum.
            game.SetNextOutcomes(false, false)
                .Pair.RunTurn(turn =>
                {
                    // Chance only decides if the squad is neither too strong nor too weak.
                    turn.Account.Heroes.ForEach(hero =>
                        hero.Rating = hero == turn.Account.Heroes[0] ? level.MinRatingForAutoBattle : 0
                    );
                    turn.Refresh(RemoteEventName.player);
                });

            // Read once the game is idle, so the refreshed account has arrived and cannot shift
            // the amounts later.
            var food = game.WaitForIdle().GetCurrencyAmount("food");
            var wood = game.GetCurrencyAmount("wood");
            game.Tap("auto").Wait(2.5).ExpectVisible("Defeat").CheckScreen("auto battle lost");
            game.Tap("Fight again").Wait(2.5).ExpectVisible("Defeat").Tap("Done");
            // Both defeats are paid: with 50 food and a price of 5, for example, 40 must remain.
            // The wood, which the expedition would give, stays as it was.
            Assert.Equal(food - 2 * level.BreadPrice.ItemCount, game.GetCurrencyAmount("food"));
            Assert.Equal(wood, game.GetCurrencyAmount("wood"));
            Assert.False(IsStarting(game));
            game.ReturnToTown();
        });

    [Theory]
    [InlineData(0)]
    [InlineData(10)]
    public void While_an_auto_battle_runs_the_counters_show_only_its_price_deducted(int secondsToWait) =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            var level = game.OpenMap("grind_wood_1").GetService<GrindBattlesStorage>().CurrentMission;
            // Builds a new snapshot at each call. Repeated items are dropped first, because
            // ToDictionary throws on a duplicate key.
            Dictionary<string, long> Counters() =>
                game.GetService<PlayerCurrencies>()
                    .DynamicCurrencyList.DistinctBy(money => money.ItemId)
                    .ToDictionary(money => money.ItemId, money => money.ItemCount);
            var expected = Counters();
            // Food is the one counter that may change. A reward that showed up in any other
            // counter would betray the victory before the popup does.
            expected[PlayerCurrencies.FOOD] -= level.BreadPrice.ItemCount;
            // With 0 the counters are checked right after the start, with 10 long after it, and
            // the popup must still be waiting both times.
            game.TapWithoutWaiting("auto").Pair.Step(3).Wait(secondsToWait);
            game.WaitForIdle().ExpectVisible("Your heroes are fighting…");
            Assert.Equal(expected, Counters());
            game.WaitUntil(() => Screen.Texts.Contains("Victory!"), "the result");
            game.Wait(3).ReturnToTown();
        });

    [Fact]
    public void Analytics_report_each_battle_and_round_but_only_the_first_start_of_a_mission()
    {
        // Created outside the session, so it is still there for the local function below and is
        // disposed after the session has ended.
        using var services = new ServiceRecorder();
        PlaySession.New.WithoutWindow.Run(game =>
        {
            services.Start();

            // The crash report service gets an event with the mission's id at its first start and at the victory.
            game.StartBattle("camp_1_1");
            Assert.Single(GetCalls("crash camp_1_1"));
            game.GiveUp().Tap("Try again").EnterArena();
            // Still one: the retry of a mission that was already started must not be reported as a
            // first start.
            Assert.Single(GetCalls("crash camp_1_1"));
            game.FightUntilResult();
            Assert.Equal(2, GetCalls("crash camp_1_1").Length);

            Assert.Single(GetCalls("analytics camp_round")); // The player gave up the first battle before its round.

            // GetCalls accepts the exact name or the name followed by a space, so "analytics
            // camp_round" is not counted among these.
            string[] battles = GetCalls("analytics camp");
            Assert.Equal(2, battles.Length);
            // The calls are in the order of the battles: the one given up comes first, then the
            // one won.
            Assert.Contains("\"win\":false", battles[0]);
            Assert.Contains("\"win\":true", battles[1]);
            Assert.Matches("\"hero_id\":\"hero_\\d+;", battles[1]);
            Assert.Contains("\"spell_qty\":\"none;\"", battles[1]);
            game.ReturnToTown();
        });

        // A call consists of the name of the event, and perhaps its values.
        string[] GetCalls(string name) =>
            [.. services.Calls.Where(call => call == name || call.StartsWith(name + " "))];
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_battle_start_does_not_stay_pending_when_the_server_goes_down(bool isAuto) =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.AllowErrors(ConnectionErrors);
            // Once the tutorial has ended, the client reconnects without a restart.
            game.GetService<AccountInfoStorage>().SetValue("tutorEnd", "1", ignoreIfEquals: true);
            // An automatic battle gets a callback that raises the message of a won battle, while a
            // normal one passes null.
            game.WaitForIdle()
                .GetService<BattleStarterController>()
                .TryStartMission(
                    GetMission(game, "grind_wood_1"),
                    isAuto,
                    checkPlayerHeroes: false,
                    isAuto
                        ? () => game.GetService<UIMessenger>().RaiseEvent(new UIMessage("AutoBattleCompleteWin"))
                        : null
                );
            // Without a pending start here, the later check that it has ended would prove nothing.
            Assert.True(IsStarting(game));
            // Goes down directly after the request, before the game has made another step, so the
            // start is interrupted while it is pending.
            game.Pair.Server.IsDown = true;
            game.Wait(2).Pair.Server.IsDown = false;
            // Both conditions are needed: the town alone could be on the screen while the old
            // start still blocks the next one.
            game.WaitUntil(() => Screen.CurrentNode == Driver.TownNode && !IsStarting(game), "the town");
            // A normal battle afterwards shows that the client has recovered and can start again.
            game.Wait(3).StartBattle("camp_1_1").ReturnToTown();
        });

    [Fact]
    public void Auto_battles_can_be_repeated_and_a_refusal_is_shown_after_the_popup() =>
        PlaySession.Late.Run(game =>
        {
            game.AllowErrors("error_no_auto_battle");
            long food = game.GetCurrencyAmount("food");
            long price = GetMission(game, "grind_wood_1").BreadPrice.ItemCount;
            game.StartAutoBattle("grind_wood_1").CheckScreen("auto battle waits").GoBack();
            // Going back must not close the popup while the battle is still running.
            Assert.Equal("AutoBattlePopupNode", Screen.CurrentNode);
            game.Wait(0.7).SaveScreenshot("auto battle pays");
            game.Wait(2).Tap("Fight again").Wait(3).CheckScreen("auto battle won").Tap("Done");
            // The first battle and its repetition are both paid, hence twice the price.
            Assert.Equal(food - 2 * price, game.GetCurrencyAmount("food"));
            Assert.False(IsStarting(game));

            // Only expeditions have automatic battles.
            game.ReturnToTown().StartAutoBattle("camp_1_1").WaitForIdle();
            // The refused battle must take its popup away again, so that the message appears over
            // the town.
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
            Assert.True(DialogWindow.IsAnyShowed);
            Assert.False(IsStarting(game));
            // GoBack closes the message. An allowed battle must then work as if nothing had been
            // refused.
            game.GoBack().StartAutoBattle("grind_wood_1").Wait(3).Tap("Done");
        });

    [Fact]
    public void Progress_made_by_an_auto_battle_is_shown_over_its_popup() =>
        PlaySession.Middle.Run(game =>
        {
            // Repeats the battle until the expedition reaches its next step.
            game.OpenMap("grind_wood_1").StartAutoBattle("grind_wood_1_v2").Wait(4);
            // At most ten repetitions follow the first battle. If the step is not reached by then,
            // the expectation below fails instead of the loop running forever.
            for (int runs = 0; Screen.CurrentNode != "RewardPopupNode" && runs < 10; runs++)
                game.Tap("Fight again").Wait(4);
            // The reward lies over the popup of the battle, so "Continue" has to uncover that
            // popup before "Done" can be tapped.
            game.Wait(3)
                .ExpectVisible("Expedition reward!")
                .CheckScreen("auto battle reaches a step")
                .Tap("Continue")
                .Wait(2)
                .CheckScreen("auto battle after a step")
                .Tap("Done");
            Assert.Equal("MapScreenNode", Screen.CurrentNode);
            game.ReturnToTown();
        });

    /// <summary>
    /// The part after "@" names the mission. Without it the data is incorrect, and with an unknown
    /// name the mission is not found, so each case has its own error.
    /// </summary>
    [Theory]
    [InlineData("TryStartMission", "Incorrect battle data!")]
    [InlineData("TryStartMission@nowhere", "Mission nowhere not found!")]
    public void A_message_without_a_known_mission_starts_nothing(string message, string error) =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            game.AllowErrors(error);
            game.SendUiMessage(message);
            Assert.False(IsStarting(game));
            Assert.Contains(game.Pair.Log, line => line.Contains(error));
            // The flag alone would not show a request that was sent and refused, so the log is
            // searched for one too.
            Assert.DoesNotContain(game.Pair.Log, line => line.Contains("Send try_battle"));
        });

    [Fact]
    public void A_finished_battle_is_released_from_memory_in_the_town() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            // Keeps a weak reference to the first battle's messenger, which does not hold it in
            // memory. The argument is evaluated first, so the battle has started before the
            // messenger is fetched.
            var first = GetWeakReference(game.StartBattle("camp_1_1"));
            game.FightUntilResult().Tap("Leave").ReturnToTown().Wait(1);
            // The collection comes after the return to the town, when the battle should have no
            // owner left. If something still refers to the messenger, it survives and the test
            // fails.
            GC.Collect();
            Assert.False(first.IsAlive);

            // Inlined, the method could leave a strong reference to the messenger in the test's
            // own frame, and the collection would then spare it.
            [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
            static WeakReference GetWeakReference(Driver _) => new(PlacementActions.GetService<BattleMessenger>());
        });
}
