/*
 * Plays whole battles through a driven game client and the server paired with it, and compares
 * what the player sees with what the account holds. A test takes a prepared player from Walk,
 * receives a Driver and chains steps on it: start a battle, place heroes, fight or give up, go
 * home. Account state is changed on the server through Act or Pair.Act, while the client's state
 * is read through statics such as Placing, Sight and Workshop.Battles. The order within a chain
 * matters, because balances and screens are read at the moment the chain has reached.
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
using Korvo.UI;

/// <summary>Whole battles, from the town and back.</summary>
public sealed class BattleWalks
{
    static BaseMission Mission(Driver game, string id) => game.Get<CampaignStorage>().FindMissionByName(id);

    /// <summary>
    /// Holds from the request for a mission until that start has gone through or failed, so reading
    /// false after a refusal shows that no start was left hanging.
    /// </summary>
    static bool IsStarting(Driver game) => game.Get<BattleStarterController>().BattleStartInProgress.Value;

    static Driver Wait(Driver game, double seconds) => game.Wait(seconds);

    /// <summary>
    /// Placing.Battle is read anew on every poll, so this also works across the change of rounds.
    /// Use it before acting on a running fight, since it returns once the status is Update and not
    /// merely when the fight was asked for.
    /// </summary>
    static Driver AwaitFight(Driver game) =>
        game.Await(() => Placing.Battle.Status.Value == BattleStatus.Update, "the fight");

    [Fact]
    public void A_new_player_wins_his_first_battle_and_goes_on_to_the_next() =>
        Walk.New.Through(game =>
        {
            Wait(game.StartBattle("camp_1_1").FightToTheEnd(), 2).Expect("Victory!").See("battle won");
            Assert.Equal(MissionState.Complete, Mission(game, "camp_1_1").State);
            game.Tap("log").See("battle report").Back().Tap("Next battle").EnterArena();
            // The name comes from the invite of the battle that was entered, so this proves which
            // mission began, not just which button was tapped.
            Assert.Equal("camp_1_2", Placing.Service<BattleInviteCallbackModel>().MissionName);
            game.GiveUp().Expect("Train your heroes").Tap("Leave").GoHome();
        });

    [Fact]
    public void Whose_heroes_learn_no_more_without_the_barracks_is_not_told_to_train_them() =>
        Walk.New.Through(game =>
            game.Act(turn =>
                {
                    // A level limit of 1 with every hero at level 1 leaves nothing to train. The
                    // hint after a defeat must then change from "Train your heroes", as in the
                    // first walk, to "Build up the barracks".
                    turn.Account.Limits.HeroMaxLevelLimit = 1;
                    turn.Account.Heroes.ForEach(hero => hero.Level = 1);
                    turn.Refresh(RemoteEventName.player, RemoteEventName.player_limit);
                })
                .StartBattle("camp_1_1")
                .GiveUp()
                .Expect("Build up the barracks")
                .See("battle lost before the barracks")
        );

    [Fact]
    public void Whoever_has_fallen_and_sunk_into_the_ground_cheers_whole_among_the_winners() =>
        Walk.Late.Through(game =>
        {
            game.StartBattle("camp_1_1").PlaceHeroes().Fight();
            // Any friendly unit will do. Its body is kept in a local because the same body is
            // checked again after the result has come.
            var body = Placing
                .Battle.UnitsInBattle.Units.Values.First(unit => unit.Team == TeamAttitude.Friendly)
                .BodyNode;
            // Hiding the root by hand puts the hero in the sunken state without waiting for one to
            // be killed in the fight.
            body.Get<BattleUnitAnimator>().AnimationHideBoneSignal(BindPointNames.Root);
            Wait(game.AwaitResult(), 2).See("fallen winner");
            // ActiveInHierarchy is also false when a parent is inactive, so this covers the whole
            // chain above the root and not the root alone.
            Assert.True(body.Get<BattleParentModelData>().GetPoint(BindPointNames.Root).Object.ActiveInHierarchy);
        });

    [Theory, InlineData("leave"), InlineData("back"), InlineData("map")]
    public void Who_asks_for_a_battle_and_turns_to_go_in_the_same_breath_comes_to_the_battle(string way) =>
        Walk.Late.Undrawn.Through(game =>
        {
            Wait(game.StartBattle("camp_1_1").GiveUp(), 4);
            if (way == "map")
            {
                // The result is left first, so the mission is started from the map, and the close
                // button is tapped with no wait after the start.
                Wait(game.Tap("Leave"), 2)
                    .Get<BattleStarterController>()
                    .TryStartMission(Mission(game, "camp_1_1"), false, checkPlayerHeroes: false);
                game.Tap("CloseButtonObject");
            }
            else if (way == "back")
                game.Touch("Try again").Back();
            else
            {
                // The place of the button is taken while the button is still there. After "Try
                // again" the tap goes to that spot, whatever has become of the button by then.
                var leave = Driver.PlaceOf("Leave");
                game.Touch("Try again").Tap(leave);
            }
            // The battle has to win over the wish to go in each of the three cases, so entering
            // the arena is itself the check.
            game.EnterArena().GoHome();
        });

    [Fact]
    public void A_lone_hero_loses_and_tries_again_for_the_price() =>
        Walk.Late.Through(game =>
        {
            game.UndressHeroes()
                .Act(turn =>
                {
                    // No stars, and the highest level that zero stars allow: levels can rise no
                    // further, so the defeat must advise stars rather than training.
                    foreach (var hero in turn.Account.Heroes)
                    {
                        (hero.Star, hero.Level) = (0, turn.Content.Rules.HeroStars[0].MaxLevel);
                        turn.Recompute(hero);
                    }
                    turn.Refresh(RemoteEventName.player);
                })
                .StartBattle("camp_3_8")
                .PlaceHeroes(1)
                .Fight()
                .AwaitResult()
                .Expect("Defeat")
                .Expect("Give them stars")
                .See("battle lost");
            // Read after the first try was paid for, so the difference below holds the second
            // price alone. With 100 food left and a price of 5, it must show 95. Single also
            // demands that the mission has exactly one price item.
            long food = game.Has("food");
            game.Tap("Try again").EnterArena();
            Assert.Equal(food - Mission(game, "camp_3_8").Price.Single().ItemCount, game.Has("food"));
            game.GoHome();
        });

    [Fact]
    public void A_battle_that_ends_while_the_player_comes_back_to_it_does_not_hide_its_result() =>
        Walk.Middle.Undrawn.Through(game =>
        {
            // The server addresses its turns by this ID, so it is taken before the client is
            // restarted.
            int player = game.StartBattle("camp_1_1").Get<Player>().ID;
            game.Pair.Restart().Client.Start();
            game.Pair.Until(
                () =>
                {
                    Newcomer.Answer();
                    return Scenes.Find("Scene_Battle") != null;
                },
                "the arena"
            );
            // The win is ordered as soon as the battle scene can be found, while the client is
            // still on its way back. That is the moment in which the result could get lost.
            game.Pair.Server.Game.Act(player, turn => Rulebook.Game.Commands["win"](turn, []));
            Wait(game.Await(() => Sight.Node == "BattleWinNode", "the result"), 3).Tap("Leave").GoHome();
        });

    /// <summary>The server goes on with it as soon as the arena stands, but the fighters take seconds to load.</summary>
    [Fact]
    public void Who_comes_back_into_a_fight_sees_it_from_where_it_stood() =>
        Walk.Late.Undrawn.Through(game =>
        {
            // Two seconds into the fight its clock is well above zero, so a fight that began anew
            // could be told from one that went on.
            Wait(AwaitFight(game.StartBattle("camp_3_8").PlaceHeroes().Fight()), 2);
            int player = game.Get<Player>().ID;
            var pair = game.Pair;
            float left = 0;
            // The seconds are read from the server's own battle within a turn and carried out
            // through the captured local, as the measure for the client's clock later.
            pair.Server.Game.Act(
                player,
                turn => turn.Server.Battles.Of(player).With(player, (battle, _) => left = battle.Seconds)
            );
            pair.Restart().Client.Start();
            pair.Until(
                () =>
                {
                    Newcomer.Answer();
                    bool isLoading = game.Get<ProgressProvider>().GetProgress(ProgressType.LoadingScene, "") != null;
                    bool isThere = Placing.IsOpen && Placing.Battle.IsSceneLoaded.Value;
                    // While the arena is loaded but loading still shows, every poll gives the
                    // others 0.04 seconds more. 25 such polls make a whole second, so a long
                    // loading would push the clock out of the range checked below if it counted as
                    // fighting time.
                    if (isLoading && isThere)
                        pair.StepOthers(TimeSpan.FromSeconds(0.04));
                    return isThere && !isLoading;
                },
                "the fight"
            );
            // If the server stood at 2.0 seconds, the client must show between 2.0 and 3.5. The
            // lower bound catches a fight that starts over, the upper one a fight that has run on
            // unseen.
            Assert.InRange(Placing.Battle.BattleTime.Value, left, left + 1.5);
            game.AwaitRoundEnd();
        });

    /// <summary>It would lead back to a round that is over, and from there nothing leads out.</summary>
    [Fact]
    public void A_round_has_nothing_to_tell_to_a_player_who_has_given_up() =>
        Walk.Late.Undrawn.Through(game =>
        {
            var dialogs = game.StartBattle("camp_3_8").Get<DialogController>();
            // The dialog must really have begun, otherwise giving up would interrupt nothing and
            // the walk would pass without testing anything.
            Assert.True(
                dialogs.PlayDialogIfHas(
                    Mission(game, "camp_3_8"),
                    DialogTrigger.on_location_enter,
                    UIEvents.UIEventsName.BATTLE_PREPARE
                )
            );
            game.Get<UIMessenger>().Raise(UIEvents.UIEventsName.BATTLE_LEAVE_OK);
            game.Pair.Until(() => Workshop.Battles.IsResultShown, "the result");
            // Three more seconds give a leftover dialog time to change the screen before the lost
            // result is checked.
            Wait(game, 3);
            Assert.Equal("BattleLoseNode", Sight.Node);
            game.GoHome();
        });

    [Fact]
    public void Who_is_led_home_twice_comes_home_once() =>
        Walk.Middle.Undrawn.Through(game =>
        {
            int loads = 0;
            // Subscribed after the battle was entered and given up, so the loading of the arena is
            // not counted. The subscription ends with the walk.
            using var listening = game.StartBattle("camp_1_1")
                .GiveUp()
                .Get<UIMessenger>()
                .Subscribe(GameEvents.SCENE_LOAD_START, _ => loads++);
            for (int i = 0; i < 2; i++)
            {
                // One step between the two calls lets the first request get under way before the
                // second one arrives.
                game.Get<SceneTransitorHelper>().TransitToCity(showFade: true, Driver.Town, null);
                game.Pair.Step();
            }
            // Rest comes before the count is checked, so that a second loading which starts late
            // is counted too.
            game.Await(() => Sight.Node == Driver.Town, "the town").Rest();
            Assert.Equal(1, loads);
        });

    [Fact]
    public void A_duel_that_begins_on_the_way_home_is_entered_from_there() =>
        Walk.Late.Undrawn.Through(game =>
        {
            // The second challenge follows right after the touch on "Leave", so it meets the
            // player while he is still leaving the first duel.
            Wait(game.BeChallenged().EnterArena().GiveUp(), 2).Touch("Leave");
            game.BeChallenged().EnterArena().GiveUp().GoHome();
        });

    /// <summary>
    /// The recipe is put in the cache under the name of the selected recipe before the popup is
    /// sent for, because the message itself carries no recipe.
    /// </summary>
    [Fact]
    public void A_recipe_can_be_looked_at_in_an_arena() =>
        Walk.Middle.Undrawn.Through(game =>
            game.StartBattle("camp_1_1")
                .Choose(
                    UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME,
                    game.Get<Korvo.Game.Craft.CraftStorage>().GetRecipeData("make_sword_1")
                )
                .Send("ShowCraftItemPopupNode")
                .Expect("Forge")
                .Back()
                .GoHome()
        );

    [Fact]
    public void The_last_boss_falls_on_the_third_field_at_top_speed_and_his_chest_leads_to_the_map() =>
        Walk.Late.Through(game =>
        {
            // The button is labelled with the current speed, so tapping "×1" and then "×2" ends at
            // "×3".
            game.MakeHeroesMighty().StartBattle("camp_3_8").Tap("×1").Tap("×2");
            var fields = new List<float>();
            // The number of fields seen so far also gives the round: with none seen, "Round 1/3"
            // is expected. The loop ends with the result, whether won or lost, and the checks
            // after it decide.
            while (!Workshop.Battles.IsResultShown)
            {
                game.PlaceHeroes().Expect($"Round {fields.Count + 1}/3");
                // The camera's position tells the field, and rounding keeps tiny offsets out of
                // the comparison.
                fields.Add(MathF.Round(Camera.Main.Transform.Position.X));
                Wait(AwaitFight(game.Fight()), 1.5).Expect("×3").See($"battle round {fields.Count}");
                Assert.Equal(3, Clock.TimeScale);
                game.AwaitRoundEnd();
            }
            // The fields lie 26 apart, and comparing the whole list also proves that exactly three
            // rounds were fought.
            Assert.Equal([0, -26, -52], fields);
            game.AwaitResult().See("battle won with a chest");
            // The chosen speed belongs to the fight, so the clock must be back to normal once the
            // result is up.
            Assert.Equal(1, Clock.TimeScale);
            game.Tap("Open the chest");
            Assert.Equal("ChestScreenNode", Sight.Node);
            Assert.Single(
                Wait(game, 3).Get<RewardModel>().CurrentReward.Rewards,
                item => item.ItemId == PlayerCurrencies.SOFT
            );
            game.Back().Rest();
            Assert.Equal("MapScreenNode", Sight.Node);
            game.GoHome();
        });

    [Fact]
    public void A_duel_does_not_forget_the_speed_that_was_chosen_for_missions() =>
        Walk.Late.Undrawn.Through(game =>
        {
            // The two taps choose "×3". After the duel it must be shown in a mission again without
            // another tap.
            game.StartBattle("camp_1_1").Tap("×1").Tap("×2").GiveUp().GoHome();
            game.BeChallenged().EnterArena().GiveUp().GoHome();
            game.StartBattle("camp_1_1").Expect("×3").GoHome();
        });

    [Fact]
    public void The_win_that_reaches_a_new_stage_offers_its_download_once_and_the_game_starts_again() =>
        Walk.Middle.Through(game =>
        {
            // Range(6, 5) counts from 6 to 10, so camp_1_6 to camp_1_10 are granted and camp_1_11
            // can be played as the last step before the new stage.
            game.Pair.Act(turn =>
                turn.Grant(Enumerable.Range(6, 5).Select(number => ItemType.MISSION.Of($"camp_1_{number}")))
            );
            game.MakeHeroesMighty().GoHome().StartBattle("camp_1_11").FightToTheEnd();
            // Until the chest is opened, neither way out of the result may be offered.
            Assert.Empty(Sight.Find("Leave"));
            Assert.Empty(Sight.Find("On to new lands"));
            Wait(game.Tap("Open the chest"), 3)
                .Tap("Collect")
                .See("battle won after its chest")
                .Tap("On to new lands")
                .See("battle reaches a stage");
            // It stays null until the callback answers, and Assert.False fails on null, so a
            // missing answer cannot pass for a no.
            bool? isAskedAgain = null;
            var content = game.Get<ContentUpdateHelper>();
            content.IsNeedToDownloadBundles(content.GetCurrentLabels(), isNeeded => isAskedAgain = isNeeded);
            // The second of waiting lets the answer above arrive before the touch sets the game
            // off to start again, after which the walk picks up in the town.
            Wait(game, 1).Touch("Fetch and go on").Pair.UntilInTown();
            Assert.False(isAskedAgain);
            Assert.Equal(1, Prefs.GetInt(PlayerPrefsConst.PLAYER_STAGE));
            Assert.Equal(MissionState.Active, Mission(game, "camp_2_1").State);
            game.OpenMap().Expect("Mistfen Marsh").See("map of the new land").GoHome();
        });

    [Fact]
    public void Who_has_no_room_for_a_reward_is_warned_of_it() =>
        Walk.Middle.Through(game =>
        {
            // Soft currency is left out, and Last throws if the mission has no other reward of
            // this kind, so a change in content fails here and not further down.
            var goods = Mission(game, "camp_1_1")
                .Reward.OfType<PlayerChanceCurrency>()
                .Last(item => item.ItemId != PlayerCurrencies.SOFT);
            // A million of the same goods fills their storage, so the coming win cannot bring in
            // any more.
            game.Pair.Act(turn => turn.Grant(goods.ItemType.Of(goods.ItemId, 1_000_000)));
            game.MakeHeroesMighty()
                .StartBattle("camp_1_1")
                .FightToTheEnd()
                .Expect("Your storage has no more room for:")
                .See("battle won with missed rewards");
            Assert.Contains(Workshop.Battles.End.MissedRewards, item => item.ItemId == goods.ItemId);
            game.Tap("Leave");
            Assert.Equal("MapScreenNode", Sight.Node);
            game.See("map after a battle").GoHome();
        });

    /// <summary>
    /// The second value is the text to be seen after the button: the mission's "Fight" after
    /// cancelling, or an offer of the shop.
    /// </summary>
    [Theory, InlineData("Cancel", "Fight"), InlineData("To the shop", "Basket of bread")]
    public void Who_cannot_pay_for_another_try_is_told_so_and_nothing_starts(string button, string then) =>
        Walk.Middle.Through(game =>
        {
            // The food is taken after the first start has been paid, and by the exact amount still
            // held, so zero is left for another try.
            game.StartBattle("camp_1_3")
                .Pair.Act(turn => turn.Pay([ItemType.COIN.Of(PlayerCurrencies.FOOD, game.Has("food"))]));
            game.GiveUp().Tap("Try again").See("battle cannot be paid");
            Assert.True(DialogWindow.IsAnyShowed);
            Assert.False(IsStarting(game));
            game.Tap(button).Expect(then).GoHome();
        });

    [Fact]
    public void Settings_hold_and_giving_up_is_asked_about_until_the_player_says_not_to() =>
        Walk.Middle.Undrawn.Through(game =>
        {
            var settings = game.Get<ClientSettingsController>();
            game.StartBattle("camp_1_3")
                .PlaceHeroes(1)
                .Fight()
                .Await(() => Sight.Node == "BattleScreenNode", "the fight")
                .Rest();
            game.Tap("settings").Tap("hideDamage").Tap("musicVolume").See("battle settings");
            Assert.True(settings.GetValueBool(ClientSettingType.HideDamage));
            // One tap on the volume is expected to set about half, with 0.45 to 0.55 accepted.
            Assert.Equal(0.5, settings.GetValueFloat(ClientSettingType.AudioMusic), 0.05);

            // The first "Leave" is answered with "Stay" to show that the fight goes on. The second
            // comes with the wish not to be asked again.
            game.Tap("Leave").Tap("Stay").Tap("Leave").Tap("Do not ask again for 24 hours").GiveUp().Expect("Defeat");
            // In the next battle "Leave" must lead straight to the defeat, with no question in
            // between.
            game.Tap("Try again").EnterArena().Tap("settings").Tap("Leave").AwaitResult().Expect("Defeat").GoHome();
        });

    [Theory]
    [InlineData(false, "PreBattleScreen")]
    [InlineData(true, "BattleScreenNode")]
    public void After_a_lost_socket_the_player_is_led_back_into_his_battle(bool isFighting, string screen) =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.MakeHeroesMighty().StartBattle("camp_3_8").PlaceHeroes();
            if (isFighting)
                AwaitFight(game.Fight());
            // The price has been paid by now, so an equal balance at the end means that coming
            // back cost nothing.
            long food = game.Has("food");
            // The last connection in the list is closed here, while the walk that cuts the meta
            // socket closes the first.
            game.Pair.Server.Connections[^1].Close();
            game.Rest();
            Assert.True(DialogWindow.IsAnyShowed);
            Device.PressKey(Key.Escape);
            // The old screen has the same name as the one awaited, so it must be seen to go first.
            // Otherwise the second wait would end at once on the old battle.
            game.Await(() => Sight.Node != screen, "the new start").Await(() => Sight.Node == screen, "the battle");
            if (!isFighting)
                game.PlaceHeroes().Fight();
            game.AwaitRoundEnd().AwaitPlacing().Expect("Round 2/3");
            Assert.Equal(food, game.Has("food"));
            Assert.False(IsStarting(game));
            game.GoHome();
        });

    /// <summary>
    /// The flag chooses what is lost: false closes one connection, true takes the whole server
    /// away.
    /// </summary>
    [Theory]
    [InlineData("loading", true)]
    [InlineData("placing", false)]
    [InlineData("fighting", false)]
    [InlineData("fighting", true)]
    [InlineData("result", true)]
    public void Whenever_the_meta_socket_or_the_whole_server_goes_the_mission_is_paid_and_won_once(
        string phase,
        bool isWholeServer
    ) =>
        Walk.Middle.Undrawn.Through(game =>
        {
            // Without its first letter the fragment fits both "Connect" and "connect".
            game.AllowErrors("onnect");
            var mission = Mission(game.MakeHeroesMighty(), "camp_1_1");
            var server = game.Pair.Server;
            // The balance expected at the end is reckoned before the start: 100 food and a price
            // of 5 give 95, whichever phase is cut off. A second payment would show as 90.
            long paid = game.Has("food") - mission.Price.Sum(item => item.ItemCount);
            game.Get<BattleStarterController>().TryStartMission(mission, isAutoBattle: false, checkPlayerHeroes: false);
            if (phase == "loading")
                game.Await(() => game.Get<PrepareBattleModel>().Invite != null, "the invite").Pair.Step(5);
            else
                game.EnterArena();
            if (phase == "fighting")
                AwaitFight(game.PlaceHeroes().Fight());
            if (phase == "result")
                game.FightToTheEnd();

            // Another instance of this controller is the sign that the client has really started
            // anew, so the old one is kept for comparison.
            var lost = game.Get<BattleStarterController>();
            if (isWholeServer)
                server.IsAway = true;
            else
                server.Connections[0].Close();
            // The message has to be up before the server returns, and 50 steps pass with the
            // server still gone. When just a socket was closed, setting IsAway to false changes
            // nothing.
            game.Await(() => DialogWindow.IsAnyShowed, "the message").Pair.Step(50).Server.IsAway = false;
            Device.PressKey(Key.Escape);
            game.Await(() => game.Get<BattleStarterController>() != lost, "the new start");
            // After the result the battle is over and the way leads to town. In the other phases
            // the player may come back to either the placing or the fight, so both are accepted.
            string[] screens = phase == "result" ? [Driver.Town] : ["PreBattleScreen", "BattleScreenNode"];
            game.Await(() => screens.Contains(Sight.Node), "the way back");
            if (Sight.Node == "PreBattleScreen")
                game.AwaitPlacing().PlaceHeroes().Fight();
            if (phase != "result")
                game.AwaitResult().Expect("Victory!");
            Assert.Equal(paid, game.GoHome().Has("food"));
            Assert.False(IsStarting(game));
            Assert.False(DialogWindow.IsAnyShowed);
        });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_automatic_battle_that_is_lost_costs_its_price_and_brings_nothing(bool isOverArena) =>
        Walk.Middle.Undrawn.Through(game =>
        {
            // This case goes through a lost battle first, so the map is opened after an arena and
            // not straight from the town.
            if (isOverArena)
                game.StartBattle("camp_1_1").GiveUp().Tap("Leave");
            var level = game.OpenMap("grind_wood_1").Get<GrindBattlesStorage>().CurrentMission;
            // Two rolls are set in advance, one for each of the two runs below, and both lose. The
            // first hero alone carries the rating the mission asks for and the rest have 0, so the
            // total just reaches the minimum.
            game.Roll(false, false)
                .Pair.Act(turn =>
                {
                    // The odds are even.
                    turn.Account.Heroes.ForEach(hero =>
                        hero.Rating = hero == turn.Account.Heroes[0] ? level.MinRatingForAutoBattle : 0
                    );
                    turn.Refresh(RemoteEventName.player);
                });
            var food = game.Rest().Has("food");
            var wood = game.Has("wood");
            game.Tap("auto");
            Wait(Wait(game, 1.5), 1).Expect("Defeat").See("auto battle lost");
            Wait(Wait(game.Tap("Once more"), 1.5), 1).Expect("Defeat").Tap("Done");
            // Both runs are paid, the first and the one from "Once more": with a price of 5, 100
            // food becomes 90. The wood must stay as it was.
            Assert.Equal(food - 2 * level.BreadPrice.ItemCount, game.Has("food"));
            Assert.Equal(wood, game.Has("wood"));
            Assert.False(IsStarting(game));
            game.GoHome();
        });

    [Theory]
    [InlineData(0)]
    [InlineData(10)]
    public void While_an_automatic_battle_is_awaited_the_counters_show_its_price_paid_once_and_nothing_won(int stall) =>
        Walk.Middle.Undrawn.Through(game =>
        {
            var level = game.OpenMap("grind_wood_1").Get<GrindBattlesStorage>().CurrentMission;
            // The list can name a currency more than once, and ToDictionary throws on a repeated
            // key, so the first entry of each is taken.
            Dictionary<string, long> Counters() =>
                game.Get<PlayerCurrencies>()
                    .DynamicCurrencyList.DistinctBy(money => money.ItemId)
                    .ToDictionary(money => money.ItemId, money => money.ItemCount);
            var expected = Counters();
            // Food is the one counter that may differ, so a reward shown too early or a price
            // taken twice breaks the comparison below.
            expected[PlayerCurrencies.FOOD] -= level.BreadPrice.ItemCount;
            // The stall lets time pass before the counters are read, to show that they hold still
            // however long the wait is.
            game.Touch("auto").Pair.Step(3).Wait(stall);
            game.Rest().Expect("Your heroes are fighting…");
            Assert.Equal(expected, Counters());
            game.Await(() => Sight.Texts.Contains("Victory!"), "the result");
            Wait(game, 3).GoHome();
        });

    [Fact]
    public void A_battle_is_reported_whole_and_by_rounds_and_the_very_first_only_once()
    {
        using var services = new RecordedServices();
        Walk.New.Undrawn.Through(game =>
        {
            services.Start();
            game.StartBattle("camp_1_1").GiveUp().Tap("Try again").EnterArena().FightToTheEnd();
            // A space is added to both the line and the prefix, so "analytics camp" finds lines
            // with exactly that name and not "analytics camp_round", and a line that ends with the
            // name still counts.
            string[] Heard(string what) => [.. services.Heard.Where(line => $"{line} ".StartsWith($"{what} "))];
            // The mission's own name is told at the first start and at the win.
            Assert.Equal(2, Heard("crash camp_1_1").Length);
            Assert.Equal(2, Heard("analytics camp").Length);
            // Two battles were reported whole, but the rounds just once.
            Assert.Single(Heard("analytics camp_round"));
            // Lookaheads accept the fields in any order. Index 1 is the second report, that of the
            // battle that was won after the first was given up.
            Assert.Matches(
                """(?=.*"win":true)(?=.*"hero_id":"hero_\d+;)(?=.*"spell_qty":"none;")""",
                Heard("analytics camp")[1]
            );
            game.GoHome();
        });
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void No_start_stays_pending_when_the_server_goes_before_it_has_answered(bool isAuto) =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.AllowErrors("onnect");
            game.Get<AccountInfoStorage>().SetValue("tutorEnd", "1", ignoreIfEquals: true);
            game.Rest()
                .Get<BattleStarterController>()
                .TryStartMission(
                    Mission(game, "grind_wood_1"),
                    isAuto,
                    checkPlayerHeroes: false,
                    isAuto ? () => game.Get<UIMessenger>().RaiseEvent(new UIMessage("AutoBattleCompleteWin")) : null
                );
            // The start must be pending before the server goes, otherwise its clearing later would
            // prove nothing.
            Assert.True(IsStarting(game));
            game.Pair.Server.IsAway = true;
            Wait(game, 2).Pair.Server.IsAway = false;
            // Standing in town is not enough, as the flag could still be up there, so both are
            // awaited together.
            game.Await(() => Sight.Node == Driver.Town && !IsStarting(game), "the town");
            // A new battle must start normally, which a start left pending would prevent.
            Wait(game, 3).StartBattle("camp_1_1").GoHome();
        });

    [Fact]
    public void An_automatic_battle_is_repeated_and_a_refusal_is_told_after_its_popup_has_gone() =>
        Walk.Late.Through(game =>
        {
            game.AllowErrors("error_no_auto_battle");
            long food = game.Has("food");
            long price = Mission(game, "grind_wood_1").BreadPrice.ItemCount;
            game.StartAutoBattle("grind_wood_1").See("auto battle waits").Back();
            // Going back while the battle is awaited must not close the popup.
            Assert.Equal("AutoBattlePopupNode", Sight.Node);
            Wait(game, 0.7).Picture("auto battle pays");
            Wait(Wait(game, 2).Tap("Once more"), 3).See("auto battle won").Tap("Done");
            Assert.Equal(food - 2 * price, game.Has("food"));
            Assert.False(IsStarting(game));

            // This mission allows no automatic battle. The refusal is expected as a message over
            // the town, with the popup gone and no start pending.
            game.GoHome().StartAutoBattle("camp_1_1").Rest();
            Assert.Equal(Driver.Town, Sight.Node);
            Assert.True(DialogWindow.IsAnyShowed);
            Assert.False(IsStarting(game));
            // After the refusal an allowed mission must still run to its end.
            Wait(game.Back().StartAutoBattle("grind_wood_1"), 3).Tap("Done");
        });

    [Fact]
    public void A_step_that_an_automatic_battle_reaches_is_told_over_its_popup_which_then_goes_on() =>
        Walk.Middle.Through(game =>
        {
            Wait(game.OpenMap("grind_wood_1").StartAutoBattle("grind_wood_1_v2"), 4);
            // How many runs the step takes is not fixed, so the battle is repeated up to 10 times.
            // If the popup has not come by then, the expected text below fails the walk.
            for (int runs = 0; Sight.Node != "RewardPopupNode" && runs < 10; runs++)
                Wait(game.Tap("Once more"), 4);
            Wait(Wait(game, 3).Expect("A step further!").See("auto battle reaches a step").Tap("Go on"), 2)
                .See("auto battle after a step")
                .Tap("Done");
            Assert.Equal("MapScreenNode", Sight.Node);
            game.GoHome();
        });

    [Theory]
    [InlineData("TryStartMission", "Incorrect battle data!")]
    [InlineData("TryStartMission@nowhere", "Mission nowhere not found!")]
    public void A_message_without_a_known_mission_starts_nothing(string message, string error) =>
        Walk.New.Undrawn.Through(game =>
        {
            game.AllowErrors(error);
            game.Send(message);
            Assert.False(IsStarting(game));
            Assert.Contains(game.Pair.Log, line => line.Contains(error));
            // The client has to stop by itself: the log must hold the error and no sign that a
            // battle was asked of the server.
            Assert.DoesNotContain(game.Pair.Log, line => line.Contains("Send try_battle"));
        });

    [Fact]
    public void Nothing_of_a_battle_is_kept_in_the_town() =>
        Walk.Middle.Undrawn.Through(game =>
        {
            // The battle is started while the argument is evaluated, so the messenger already
            // exists when Remember reads it.
            var first = Remember(game.StartBattle("camp_1_1"));
            game.FightToTheEnd().Tap("Leave").GoHome().Wait(1);
            GC.Collect();
            Assert.False(first.IsAlive);

            // Without inlining, the strong reference lives and dies in this method's own frame.
            // Inlined, it could stay in the caller's frame, keep the messenger alive through
            // GC.Collect and fail the walk for no reason.
            [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
            static WeakReference Remember(Driver _) => new(Placing.Service<BattleMessenger>());
        });
}
