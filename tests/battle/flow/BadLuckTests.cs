/*
 * Disturbs a running game and checks that it finds its way back without losing or doubling
 * anything. The tests stop the client's clock, restart client or server, close connections, hold
 * back answers or sign in from a second device. OnServer and AwaitServer look into the server's
 * battle, so that the trouble starts at a known phase and not after a guessed time. After that the
 * client is driven on until it shows a result, a message or the town. Balances, dialogs and the
 * BattleStarterController then tell whether the client recovered.
 */
namespace Korvo.Tests.Battle;

using Korvo.Battle;
using Korvo.Battle.WorldSpace;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Tests.Server;
using Korvo.UI;
using Fought = Korvo.LocalServer.Battle;

/// <summary>The window stands still, or a connection goes at the worst moment.</summary>
public sealed class BadLuckTests
{
    /// <summary>
    /// The message in the town about a victory whose result the player has not seen. The tests look
    /// for its absence as well as its presence.
    /// </summary>
    const string Told = "You won your last battle!";

    /// <summary>
    /// Reads one value from the player's battle, inside a server turn. Without a battle it returns
    /// the default, so a bool is false and a number is 0. That is why OnServer(game, _ =&gt; true)
    /// asks whether there is a battle at all.
    /// </summary>
    static T OnServer<T>(Driver game, Func<Fought, T> read) =>
        game.Pair.Act(turn =>
            turn.Server.Battles.Of(turn.Player) is { } running
                ? running.With(turn.Player, (battle, _) => read(battle))
                : default
        );

    /// <summary>
    /// A missing battle counts as "not yet", because OnServer then returns false. The condition
    /// therefore has to come true while the server still holds the battle.
    /// </summary>
    static Driver AwaitServer(Driver game, Func<Fought, bool> hasHappened) =>
        game.Await(() => OnServer(game, hasHappened), "the server's phase");

    /// <param name="isMighty">The round ends while the window stands still.</param>
    /// <param name="stepsIn">
    /// Of the fight, before the window stops; below zero it stops while the heroes are placed.
    /// </param>
    [Theory]
    [InlineData("camp_3_8", false, -1)]
    [InlineData("camp_3_8", false, 0)]
    [InlineData("camp_3_8", false, 15)]
    [InlineData("camp_3_8", true, 0)]
    [InlineData("camp_3_8", true, 15)]
    [InlineData("camp_3_8", true, int.MaxValue)]
    [InlineData("camp_1_1", true, 0)]
    [InlineData("camp_1_1", true, 15)]
    [InlineData("camp_1_1", true, int.MaxValue)]
    public void After_standing_still_the_battle_goes_on_where_the_server_is(
        string mission,
        bool isMighty,
        int stepsIn
    ) =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.AllowErrors("MissedBattleStep");
            (isMighty ? game.MakeHeroesMighty() : game).StartBattle(mission).PlaceHeroes();
            // At -1 nobody touches the button and the heroes are still being placed. No fight
            // reaches int.MaxValue steps, so there the status UpdateEnd ends the wait.
            if (stepsIn >= 0)
                AwaitServer(
                    game.Touch("Fight!"),
                    battle => battle.Fight?.Steps >= stepsIn || battle.Status == BattleStatus.UpdateEnd
                );
            var stall = TimeSpan.Zero;
            var second = TimeSpan.FromSeconds(1);
            // Only the server's clock runs here, one second at a time. Ordinary heroes get exactly
            // ten seconds. With mighty ones it goes on after that until the server has no fight
            // any more, so the round ends unseen by the client.
            while (stall < 10 * second || isMighty && OnServer(game, battle => battle.Fight != null))
            {
                game.Pair.Server.Step(second);
                stall += second;
            }
            // Read before the client moves, as the mark it has to reach. It is 0 if the battle is
            // already gone from the server.
            int step = OnServer(game, battle => battle.StepId);
            // The client gets the whole time in a single step, as after a window that stood still.
            game.Pair.StepClient(stall);

            // A backlog of up to 50 steps is not skipped, but played faster.
            game.Wait(4);
            // If the server's battle is over, the client must have ended it too. Otherwise it must
            // have reached at least the step at which the server was.
            Assert.True(
                step == 0 ? Placing.Battle.Status.Value == BattleStatus.End : Placing.Battle.UpdateId.Value >= step,
                "It is still catching up."
            );
            bool isPlacing = Placing.Battle.Status.Value == BattleStatus.WaitingForOpponent;
            if (isPlacing)
                game.Await(() => Sight.Node == "PreBattleScreen", "the preparation").AwaitPlacing();
            // The entities with health left are what the battle's data says. The units on the
            // field have to match them, so nobody who died during the stall is left standing.
            var living = Placing
                .Battle.AllEntities.Where(entity => entity is { Type: EntityTypes.Unit, Health: > 0 })
                .Select(entity => entity.Id);
            // Both sides are sorted, because only the ids count and not the order in which the two
            // collections give them.
            Assert.Equal(
                living.Order(),
                Placing
                    .Battle.UnitsInBattle.Units.Values.Where(unit => unit.IsAlive.Value)
                    .Select(unit => unit.Uid)
                    .Order()
            );

            // The cells for placing heroes are coloured during the placement and at no other time.
            // A stall across the end of a round could leave them wrong in either direction.
            Assert.Equal(
                isPlacing,
                SceneObject
                    .FindAll<CellControllerBattle>()
                    .Any(cell => cell.Type == CellType.FriendlySpawn && cell.ShownColor != null)
            );

            // In the middle of a fight the round has to end before the next one can be played.
            if (!isPlacing)
                game.AwaitRoundEnd();
            game.FightToTheEnd();
            // Only mighty heroes are sure to win, so for the others it is enough that the battle
            // comes to an end.
            if (isMighty)
                Assert.True(Workshop.Battles.End.IsWin);
        });

    [Fact]
    public void Who_closes_the_game_in_a_fight_is_back_in_it_the_next_day() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.MakeHeroesMighty().StartBattle("camp_1_1").PlaceHeroes().Touch("Fight!");
            // Five steps in, the fight is surely running when the game closes.
            AwaitServer(game, battle => battle.Fight?.Steps >= 5);
            // The client is not started yet. The server restarts and lives through a whole day
            // alone, so the battle has to outlast both.
            var server = game.Pair.Restart().Server;
            server.Step();
            server.Restart();
            server.Step(TimeSpan.FromDays(1));
            game.Pair.Client.Start();
            // No mission is started here. The client has to find its way into the old battle by
            // itself.
            game.Await(() => Sight.Node == "BattleScreenNode", "the way back")
                .AwaitResult()
                .Expect("Victory!")
                .GoHome();
        });

    [Fact]
    public void Standing_still_while_the_arena_loads_or_the_result_comes_does_no_harm() =>
        Walk.Late.Undrawn.Through(game =>
        {
            // The mission is started directly on the controller, which lets the test halt between
            // the invite and the arena.
            game.MakeHeroesMighty()
                .Get<BattleStarterController>()
                .TryStartMission(game.Get<CampaignStorage>().FindMissionByName("camp_1_1"), false, false);
            game.Await(() => game.Get<PrepareBattleModel>().Invite != null, "the invite").Pair.Step(5).Wait(10);
            // The second pause lies between the end of the round and the result.
            game.EnterArena().PlaceHeroes().Fight().AwaitRoundEnd().Pair.Wait(10);
            game.AwaitResult().Expect("Victory!").GoHome();
        });

    /// <summary>
    /// The first value says what is lost: the line for 20 seconds, the first connection, the
    /// battle's connection or the whole server. The second says when. At "decided" the server knows
    /// the winner but still holds the battle, at "settled" it has let go of it, and at "shown" the
    /// player has seen the result. Only in the last case must the town stay silent.
    /// </summary>
    [Theory]
    [InlineData("line", "decided", true)]
    [InlineData("meta", "decided", true)]
    [InlineData("battle", "decided", true)]
    [InlineData("meta", "settled", true)]
    [InlineData("server", "settled", true)]
    [InlineData("meta", "shown", false)]
    public void A_victory_whose_result_was_lost_on_the_way_is_told_in_the_town_once(
        string lost,
        string moment,
        bool isTold
    ) =>
        Walk.Middle.Undrawn.Through(game =>
        {
            game.AllowErrors("onnect");
            var server = game.Pair.Server;
            long before = game.Has("soft");
            AwaitServer(
                game.MakeHeroesMighty().StartBattle("camp_1_1").PlaceHeroes().Fight(),
                battle => battle.Winner == BattleTeamEnum.TEAM_ONE
            );
            // The server has no battle for the player any more, so the victory is settled.
            if (moment != "decided")
                game.Await(() => !OnServer(game, _ => true), "the end");
            if (moment == "shown")
                game.AwaitResult();

            // A dead line comes back before the code below, which then closes the first connection
            // in this case too.
            if (lost == "line")
            {
                server.IsLineDead = true;
                game.Wait(20).Pair.Server.IsLineDead = false;
            }
            // The battle's socket was opened last, so it is the last in the list; index 0 is the
            // connection of the game itself.
            if (lost == "server")
                server.IsAway = true;
            else
                server.Connections[lost == "battle" ? ^1 : 0].Close();
            // The server stays away until the client has shown its message and 100 more steps have
            // passed. Coming back earlier could hide the loss from the player.
            game.Await(() => DialogWindow.IsAnyShowed, "the message").Pair.Step(100).Server.IsAway = false;
            game.Pair.UntilInTown();
            long won = game.Rest().Has("soft") - before;
            // Without this, a victory that paid nothing would pass the comparisons below.
            Assert.True(won > 0);
            Assert.Equal(isTold, Sight.Texts.Contains(Told));
            // The news has to name the sum that was really added, and Single allows one waiting
            // reward only.
            if (isTold)
                Assert.Equal(
                    won,
                    game.See($"battle won unseen {lost} {moment}")
                        .Get<RewardModel>()
                        .Waiting.Single()
                        .Rewards.Find(item => item.ItemId == "soft")
                        .ItemCount
                );

            game.GoHome().Pair.Restart().Play();
            Assert.Equal(Driver.Town, Sight.Node);
            // A restart must not pay again. With 1000 before and 50 won, the balance stays 1050
            // and does not become 1100. Landing straight in the town shows that the news is not
            // told again either.
            Assert.Equal(before + won, game.Rest().Has("soft"));
        });

    /// <summary>
    /// With false the socket goes as soon as it is open, as the second connection; with true it
    /// goes after the invite has arrived.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_battle_socket_that_goes_before_the_arena_stands_costs_nothing(bool isEntered) =>
        Walk.Middle.Undrawn.Through(game =>
        {
            game.AllowErrors("onnect");
            var mission = game.Get<CampaignStorage>().FindMissionByName("camp_1_1");
            var connections = game.Pair.Server.Connections;
            // What is left after paying once. With 100 food and a price of 6 this is 94, while
            // paying for both starts would leave 88. The whole price is taken off the food, so the
            // mission must cost nothing else.
            long paid = game.Has("food") - mission.Price.Sum(item => item.ItemCount);
            // Kept to be compared by reference: another controller in its place shows that the
            // start was made anew.
            var lost = game.Get<BattleStarterController>();
            lost.TryStartMission(mission, isAutoBattle: false, checkPlayerHeroes: false);
            game.Await(
                () => isEntered ? game.Get<PrepareBattleModel>().Invite != null : connections.Count == 2,
                "the battle's socket"
            );
            connections[^1].Close();
            game.Await(() => Sight.Texts.Any(text => text.StartsWith("Can't connect to battle server")), "the message");
            game.Await(() => game.Get<BattleStarterController>() != lost, "the new start").EnterArena();
            Assert.Equal(paid, game.Has("food"));
            // A start still marked as in progress would mean that the lost one was never cleared.
            Assert.False(game.Get<BattleStarterController>().BattleStartInProgress.Value);
            game.GoHome();
        });

    [Fact]
    public void A_duel_that_is_lost_while_it_opens_holds_up_no_other_battle() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.AllowErrors("onnect", "error_no_money");
            var server = game.Pair.Server;
            // Slow answers leave time to cut the connection after the invitation is read and
            // before the duel is open.
            server.Delay = TimeSpan.FromSeconds(0.3);
            game.BeChallenged()
                .Await(() => game.Pair.Log.Exists(line => line.Contains("Parse ServerInvite")), "the invitation");
            server.CutConnections();
            // The server drops the duel as well, so there is nothing to come back to and the
            // client has to let go of it.
            game.Act(turn => turn.Server.Battles.Drop(turn.Server.Battles.Of(turn.Player))).Wait(6).GoHome();

            // This answer stands in for the server's until MadeUp is cleared. An error shown to
            // the player proves that the start was really sent and not held up by the duel.
            server.MadeUp[RemoteEventName.try_battle_start] = new RemoteModel { Error = "error_no_money" };
            game.Send("TryStartMission@camp_1_1").Wait(2).Expect("error_no_money".Translate()).Back();
            server.MadeUp.Clear();
            game.StartBattle("camp_1_1").GiveUp().GoHome();
        });

    [Fact]
    public void A_fight_goes_on_by_itself_after_a_lost_connection() =>
        Walk.Middle.Undrawn.Through(game =>
        {
            game.AllowErrors("onnect");
            AwaitServer(
                game.MakeHeroesMighty().StartBattle("camp_1_1").PlaceHeroes().Fight(),
                battle => battle.Fight?.Steps > 5
            );
            game.Pair.Server.Connections[0].Close();
            // Nothing is tapped between the loss and the result, so the client has to reconnect
            // and return to the fight unaided.
            game.AwaitResult().Expect("Victory!").GoHome();
        });

    [Theory]
    [InlineData(false), InlineData(true)]
    public void Another_device_keeps_the_account_until_the_player_wants_it_back(bool isSearching) =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.AllowErrors("onnect");
            if (isSearching)
                game.Tap("Battle")
                    .Tap("Arena")
                    .Tap("Find an opponent")
                    .Await(() => game.Get<PvPMatchmakingModel>().IsShowEnemyInfo.Value, "an opponent");
            else
                game.StartBattle("camp_1_1");
            // The same device id leads to the same account, so this sign-in pushes the game out.
            using var other = new Peer(game.Pair.Server, game.Get<LoginData>().DeviceId);
            Assert.Equal("ok", other.SignIn());
            // For 70 seconds the game must not sign in again by itself, or it would throw out the
            // other device.
            for (int seconds = 0; seconds < 70; seconds++)
                game.Wait(1);
            Assert.False(other.IsClosed);
            game.Read("Somebody has signed in to your account on another device.").Tap("OK");
            // The battle from before is still running and is entered again. A search has none to
            // return to.
            if (!isSearching)
                game.EnterArena().GiveUp();
            game.Settle().GoHome();
            // Once the player has taken his account back, it is the other device that has to go.
            other.AwaitClose();
        });

    [Fact]
    public void Who_is_thrown_out_while_he_reconnects_sees_his_rewards_again_when_he_is_back() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.AllowErrors("onnect");
            bool isSignedIn = false;
            // Set by the signal of the new login, so the second device can sign in right after it,
            // while the reconnect is still going on.
            using var listening = game.Get<GameMessenger>().Subscribe<LoginSignal>(_ => isSignedIn = true);
            game.Pair.Server.CutConnections();
            game.Await(() => isSignedIn, "the reconnect");
            using var other = new Peer(game.Pair.Server, game.Get<LoginData>().DeviceId);
            Assert.Equal("ok", other.SignIn());
            game.Wait(2).Read("Somebody has signed in to your account on another device.").Tap("OK");
            // A reward shown after the return proves that being thrown out has not blocked such
            // windows for good.
            game.Settle().GoHome().ShowReward(RewardsType.Simple).Expect("Resources collected");
        });

    [Fact]
    public void A_start_whose_answer_was_lost_can_be_tried_again_and_one_that_comes_late_ends_no_other() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.AllowErrors(MessagesConst.STATUS_SERVER_NOT_AVAILABLE, "error_no_money");
            // With null the request gets no answer at all.
            game.Pair.Server.MadeUp[RemoteEventName.try_battle_start] = null;
            game.Send("TryStartMission@camp_1_1");
            // The number of the request just sent. The late answer below needs it, and the second
            // start will have another.
            long late = game.Get<RemoteCommunication>().LastId;
            game.Wait(30).Wait(2).Tap("OK");

            // This start stays unanswered as well, so it is still open when the late answer to the
            // first arrives.
            game.Send("TryStartMission@camp_1_1");
            // A callback written by hand with the first request's number. In this kind of string
            // only the doubled braces insert a value; the single ones belong to the JSON.
            game.Pair.Server.Connections[0].Send($$"""42["callback",{"ID":{{late}},"Error":"error_no_money"}]""");
            game.Wait(1);
            Assert.False(DialogWindow.IsAnyShowed);
            // The late error belongs to the first start, so it neither opens a dialog nor ends the
            // second.
            Assert.True(game.Get<BattleStarterController>().BattleStartInProgress.Value);
            game.Wait(30).Wait(1).Tap("OK");
            game.Pair.Server.MadeUp.Clear();
            game.StartBattle("camp_1_1").GiveUp().GoHome();
        });

    [Fact]
    public void A_rated_battle_whose_answers_are_lost_closes_no_other_and_is_come_back_to() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.AllowErrors(MessagesConst.STATUS_SERVER_NOT_AVAILABLE);
            var madeUp = game.Pair.Server.MadeUp;
            madeUp[RemoteEventName.try_join_battle_rating_pvp_queue] = null;
            game.Tap("Battle").Tap("Arena").Tap("Find an opponent").Wait(30).Wait(2).Tap("OK");
            madeUp.Clear();
            // Giving up on the answer has to free the start, or the next search could not begin.
            Assert.False(game.Get<BattleStarterController>().BattleStartInProgress.Value);

            game.Tap("Find an opponent").Wait(1);
            // Now the request to leave the queue goes missing. The player must get out of the
            // search all the same.
            game.Pair.Server.Lost.Add($"{RemoteEventName.leave_battle_rating_pvp_queue}");
            game.Back().Wait(30).Wait(2);
            game.Pair.Server.Lost.Clear();
            Assert.False(game.Get<BattleStarterController>().BattleStartInProgress.Value);

            game.Rest().GoHome().Tap("Battle").Tap("Arena");
            madeUp[RemoteEventName.battle_enter] = null;
            var lost = game.Get<BattleStarterController>();
            // The server has the battle, but the client's request to enter it stays unanswered.
            game.Tap("Find an opponent").Await(() => OnServer(game, _ => true), "the battle").Wait(2);
            // Cleared before the client tries again, so that this time the server answers.
            madeUp.Clear();
            game.Await(() => game.Get<BattleStarterController>() != lost, "the new start")
                .EnterArena()
                .GiveUp()
                .GoHome();
        });

    [Fact]
    public void An_automatic_victory_is_told_after_the_connection_is_back() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.AllowErrors("onnect");
            game.Get<BattleStarterController>()
                .TryStartMission(
                    game.Get<CampaignStorage>().FindMissionByName("grind_wood_1"),
                    isAutoBattle: true,
                    false
                );
            // Waits until the server has noted the victory as unseen. If the connection went
            // earlier, there might be nothing to tell yet.
            game.Await(() => game.Pair.Act(turn => turn.Account.UnseenVictory.Rewards.Count > 0), "the roll");
            game.Pair.Server.Connections[0].Close();
            game.Await(() => Sight.Texts.Contains(Told), "the news").Rest().GoHome();
        });

    [Fact]
    public void Who_quits_as_soon_as_he_has_seen_an_automatic_victory_is_not_told_again() =>
        Walk.Late.Undrawn.Through(game =>
        {
            // The result is on the screen, so the victory counts as seen, unlike one whose
            // connection was lost.
            game.OpenMap("grind_wood_1").Touch("auto").Await(() => Sight.Texts.Contains("Victory!"), "the result");
            game.Wait(1.5).Pair.Restart().Play();
            game.Rest();
            Assert.DoesNotContain(Told, Sight.Texts);
            game.Back(); // The second run of the game begins with an offer.
            Assert.Equal(Driver.Town, Sight.Node);
        });

    [Fact]
    public void After_a_way_back_into_battle_the_map_still_turns_to_the_next_mission() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.MakeHeroesMighty().StartBattle("camp_3_7");
            // The game closes in the middle of the battle, so the client that wins it is not the
            // one that started it.
            game.Pair.Restart().Client.Start();
            game.EnterArena().PlaceHeroes().FightToTheEnd().Tap("Leave").Wait(1).See("map after the way back");
            // A single one would mean that the map or its panel still shows another mission.
            Assert.Equal(2, Sight.Texts.Count(text => text == "Old Boulder")); // On the map, and in its panel.
        });
}
