/*
 * Plays whole battles against a local server and disturbs them with freezes, closed sockets, lost
 * replies and restarts, to check that client and server agree again afterwards. Each test is a
 * script for a Driver, which plays the client, while game.Pair gives access to the server.
 * QueryServer and WaitForServer read the server's own battle, so that a disturbance hits a chosen
 * phase and not just what the client shows at that time. Errors that a test provokes are named in
 * AllowErrors beforehand. Faked replies and dropped events last until they are cleared, so the
 * scripts clear them before they continue normally.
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

/// <summary>The window freezes, or the connection is lost at the worst moment.</summary>
public sealed class BattleInterruptionTests
{
    /// <summary>
    /// Compared with whole texts on the screen, so it must match the shown wording exactly.
    /// </summary>
    const string VictoryNews = "You won your last battle!";

    /// <summary>A part of all messages about a lost connection.</summary>
    const string ConnectionErrors = "onnect";

    /// <summary>
    /// Reads the player's current battle within a server turn. Without a battle it returns the
    /// default: false, 0 or null. The tests rely on this, for example by asking with "_ =&gt; true"
    /// whether there is a battle at all.
    /// </summary>
    static T QueryServer<T>(Driver game, Func<Fought, T> read) =>
        game.Pair.RunTurn(turn =>
            turn.Server.Battles.FindCurrentBattle(turn.Player) is { } running
                ? running.Execute(turn.Player, (battle, _) => read(battle))
                : default
        );

    /// <summary>
    /// Waits for a state of the server, which can be ahead of what the client shows. The condition
    /// counts as false without a battle, so this can't wait for a battle's removal.
    /// </summary>
    static Driver WaitForServer(Driver game, Func<Fought, bool> hasHappened) =>
        game.WaitUntil(() => QueryServer(game, hasHappened), "the server's phase");

    /// <summary>Waits until an unanswered request fails after 30 seconds. The game runs in normal frames.</summary>
    static Driver WaitForReplyTimeout(Driver game) => game.Wait(30).Wait(2);

    /// <param name="isMighty">If true, the heroes win the round while the window is frozen.</param>
    /// <param name="stepsIn">
    /// The steps of the fight before the window freezes. Below zero, it freezes while heroes are placed.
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
    public void After_a_freeze_the_battle_catches_up_with_the_server(string mission, bool isMighty, int stepsIn) =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // The client may report steps that it missed during the freeze. That is expected here.
            game.AllowErrors("MissedBattleStep");
            if (isMighty)
                game.MakeHeroesUnbeatable();
            game.StartBattle(mission).PlaceHeroes();
            // Below zero, the fight is not started and the freeze hits the placement. The second
            // condition ends the wait if the round is over sooner; with int.MaxValue it is the
            // only one that can come true, so the freeze begins after the fight is decided.
            if (stepsIn >= 0)
                WaitForServer(
                    game.TapWithoutWaiting("Fight!"),
                    battle => battle.Fight?.ElapsedSteps >= stepsIn || battle.Status == BattleStatus.UpdateEnd
                );

            // The server continues alone, for at least ten seconds and until mighty heroes have won the round.
            var freeze = TimeSpan.Zero;
            var second = TimeSpan.FromSeconds(1);
            // "And" binds more strongly than "or": ten seconds pass in any case, and only mighty
            // heroes extend that until their fight is over. A battle that has been removed also
            // ends the loop, because QueryServer then returns false.
            while (freeze < 10 * second || isMighty && QueryServer(game, battle => battle.Fight != null))
            {
                // Only the server moves on. The client gets no frame, as in a frozen window.
                game.Pair.Server.Step(second);
                freeze += second;
            }
            // Taken before the client moves, as the mark that it has to reach. It is 0 if the
            // battle no longer exists.
            int step = QueryServer(game, battle => battle.StepId);
            // The client now gets the missed time too, so both sides have lived through equally
            // many seconds.
            game.Pair.StepClient(freeze);

            // A backlog of up to 50 steps is not skipped, but played faster.
            game.Wait(4);
            bool isBattleOver = step == 0; // The server has removed the battle.
            // The client may be past the noted step, because the server has continued during the
            // last four seconds. If the battle was removed, there is no step to compare, and the
            // client must have noticed the end.
            Assert.True(
                isBattleOver
                    ? PlacementActions.Battle.Status.Value == BattleStatus.End
                    : PlacementActions.Battle.UpdateId.Value >= step,
                "The client is still catching up."
            );

            // The same units are alive as in the server's last snapshot.
            bool isPlacing = PlacementActions.Battle.Status.Value == BattleStatus.WaitingForOpponent;
            // The units are compared only when the preparation screen is ready for placing heroes.
            if (isPlacing)
                game.WaitUntil(() => Screen.CurrentNode == "PreBattleScreen", "the preparation").WaitForPlacement();
            // These are the living units by the last snapshot, and the assertion compares them
            // with the client's own unit models. Both sides are sorted by id, since their order
            // may differ.
            var living = PlacementActions
                .Battle.AllEntities.Where(entity => entity is { Type: EntityTypes.Unit, Health: > 0 })
                .Select(entity => entity.Id);
            Assert.Equal(
                living.Order(),
                PlacementActions
                    .Battle.UnitsInBattle.Units.Values.Where(unit => unit.IsAlive.Value)
                    .Select(unit => unit.Uid)
                    .Order()
            );

            // The start cells are only marked while the player can place heroes.
            Assert.Equal(
                isPlacing,
                SceneObject
                    .FindActiveComponents<CellControllerBattle>()
                    .Any(cell => cell.Type == CellType.FriendlySpawn && cell.ShownColor != null)
            );

            // During placement there is no round to wait for. Otherwise the current one must end
            // before the remaining rounds can be played.
            if (!isPlacing)
                game.WaitForRoundEnd();
            game.FightUntilResult();
            // Ordinary heroes may lose, so for them it is enough that the battle reaches a result.
            if (isMighty)
                Assert.True(BattleActions.BattleEnd.IsWin);
        });

    [Fact]
    public void A_player_who_quits_during_a_fight_returns_to_it_the_next_day() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.MakeHeroesUnbeatable().StartBattle("camp_1_1").PlaceHeroes().TapWithoutWaiting("Fight!");
            // The player quits only when the server has really begun to fight, so there is a
            // running fight to return to.
            WaitForServer(game, battle => battle.Fight?.ElapsedSteps >= 5);

            // The server is also restarted while the player is away.
            var server = game.Pair.RestartClient().Server;
            // The order matters: the server first runs on without the client, then restarts, and
            // only then does the day pass. The battle has to outlive both.
            server.Step();
            server.Restart();
            server.Step(TimeSpan.FromDays(1));
            game.Pair.Client.Start();
            game.WaitUntil(() => Screen.CurrentNode == "BattleScreenNode", "the return to the battle")
                .WaitForResult()
                .ExpectVisible("Victory!")
                .ReturnToTown();
        });

    [Fact]
    public void A_freeze_while_the_arena_or_the_result_loads_does_no_harm() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // Starts the mission through its controller and not with StartBattle, so that the
            // script can step in while the arena is still loading.
            game.MakeHeroesUnbeatable()
                .GetService<BattleStarterController>()
                .TryStartMission(
                    game.GetService<CampaignStorage>().FindMissionByName("camp_1_1"),
                    isAutoBattle: false,
                    checkPlayerHeroes: false
                );

            // Pair.Wait lets ten seconds pass in a single frame.
            game.WaitUntil(() => game.GetService<PrepareBattleModel>().Invite != null, "the invite")
                .Pair.Step(5)
                .Wait(10);
            // The second freeze comes directly after the round's end, before the result is on the
            // screen.
            game.EnterArena().PlaceHeroes().StartRound().WaitForRoundEnd().Pair.Wait(10);
            game.WaitForResult().ExpectVisible("Victory!").ReturnToTown();
        });

    /// <param name="lost">
    /// "line": for a while, nothing arrives, and neither side knows it. "meta" and "battle": one of the two sockets
    /// closes. "server": the whole server is down.
    /// </param>
    /// <param name="moment">
    /// The fight is decided, the server has ended the battle, or the player sees the result.
    /// </param>
    [Theory]
    [InlineData("line", "decided", true)]
    [InlineData("meta", "decided", true)]
    [InlineData("battle", "decided", true)]
    [InlineData("meta", "settled", true)]
    [InlineData("server", "settled", true)]
    [InlineData("meta", "shown", false)]
    public void A_victory_whose_result_was_lost_is_shown_once_in_the_town(string lost, string moment, bool isNews) =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            game.AllowErrors(ConnectionErrors);
            var server = game.Pair.Server;
            // Read before the battle, as the base for the amounts won and for the check after the
            // restart.
            long before = game.GetCurrencyAmount("soft");
            // This is the "decided" moment: the server knows the winner, but the battle still
            // exists there.
            WaitForServer(
                game.MakeHeroesUnbeatable().StartBattle("camp_1_1").PlaceHeroes().StartRound(),
                battle => battle.Winner == BattleTeamEnum.TEAM_ONE
            );
            // For "settled" and "shown", the server has also removed the battle, so QueryServer
            // finds none and returns false.
            if (moment != "decided")
                game.WaitUntil(() => !QueryServer(game, _ => true), "the end");
            // The player has now seen the result himself, which is why this case expects no news
            // in the town.
            if (moment == "shown")
                game.WaitForResult();

            // The sockets stay open during these 20 seconds, but nothing gets through. Then the
            // line works again.
            if (lost == "line")
            {
                server.IsConnectionDead = true;
                game.Wait(20).Pair.Server.IsConnectionDead = false;
            }
            // The "line" case comes here as well: after the silence, its first socket is closed.
            // Index 0 is the "meta" socket, and the last one belongs to the battle.
            if (lost == "server")
                server.IsDown = true;
            else
                server.Connections[lost == "battle" ? ^1 : 0].Close();
            // The message stays open for 100 steps before the server returns. For the cases other
            // than "server", setting IsDown to false changes nothing.
            game.WaitUntil(() => DialogWindow.IsAnyShowed, "the message").Pair.Step(100).Server.IsDown = false;

            // The player has the reward in any case. The message shows the same amount.
            game.Pair.WaitForTown();
            long won = game.WaitForIdle().GetCurrencyAmount("soft") - before;
            Assert.True(won > 0);
            Assert.Equal(isNews, Screen.Texts.Contains(VictoryNews));
            // The one waiting reward must name the amount that was really added: if the player had
            // 100 and has 130 now, it says 30. Single also fails if the same victory waits twice.
            if (isNews)
                Assert.Equal(
                    won,
                    game.CheckScreen($"battle won unseen {lost} {moment}")
                        .GetService<RewardModel>()
                        .Waiting.Single()
                        .Rewards.Find(item => item.ItemId == "soft")
                        .ItemCount
                );

            // At the next start, nothing is shown or given again.
            game.ReturnToTown().Pair.RestartClient().StartGame();
            // A window with the news would be the current screen instead of the town.
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
            // The amount must not grow a second time when the client signs in again.
            Assert.Equal(before + won, game.WaitForIdle().GetCurrencyAmount("soft"));
        });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Losing_the_battle_socket_while_loading_does_not_charge_twice(bool isInvited) =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            game.AllowErrors(ConnectionErrors);
            var mission = game.GetService<CampaignStorage>().FindMissionByName("camp_1_1");
            // This is the server's live list. Its count and its last entry are read again below,
            // after further sockets have opened.
            var connections = game.Pair.Server.Connections;
            // Computed before the start: what remains if the price is paid exactly once. It takes
            // the price to consist of food alone.
            long foodAfterPayment = game.GetCurrencyAmount("food") - mission.Price.Sum(item => item.ItemCount);
            var oldStarter = game.GetService<BattleStarterController>(); // A restart of the client replaces it.
            oldStarter.TryStartMission(mission, isAutoBattle: false, checkPlayerHeroes: false);
            // The two cases cut the connection at different times: as soon as the second socket is
            // open, or later, when the invitation has arrived.
            game.WaitUntil(
                () => isInvited ? game.GetService<PrepareBattleModel>().Invite != null : connections.Count == 2,
                "the battle's socket"
            );
            // The newest socket is the one for the battle. The first stays open.
            connections[^1].Close();
            game.WaitUntil(
                () => Screen.Texts.Any(text => text.StartsWith("Can't connect to battle server")),
                "the message"
            );
            // A new starter object shows that the client has restarted. It must then enter the
            // battle already paid for, without a new start.
            game.WaitUntil(() => game.GetService<BattleStarterController>() != oldStarter, "the restart").EnterArena();
            Assert.Equal(foodAfterPayment, game.GetCurrencyAmount("food"));
            // If this stayed true, the client would still take the start for unfinished.
            Assert.False(game.GetService<BattleStarterController>().BattleStartInProgress.Value);
            game.ReturnToTown();
        });

    [Fact]
    public void A_duel_lost_while_loading_does_not_block_other_battles() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.AllowErrors(ConnectionErrors, "error_no_money");
            var server = game.Pair.Server;

            // The duel ends on the server before the client can enter it.
            server.Delay = TimeSpan.FromSeconds(0.3);
            // The delay of 0.3 seconds leaves a gap in which the client has read the invitation
            // but has not entered the battle. The log line marks that moment.
            game.ReceiveDuel()
                .WaitUntil(() => game.Pair.Log.Exists(line => line.Contains("Parse ServerInvite")), "the invitation");
            // Cut first, so that the client can't be told about the removal and has to cope with
            // an invitation to a battle that is gone.
            server.DropConnections();
            game.RunTurn(turn => turn.Server.Battles.Remove(turn.Server.Battles.FindCurrentBattle(turn.Player)))
                .Wait(6)
                .ReturnToTown();

            // A refusal is shown, and the next mission starts.
            server.FakeReplies[RemoteEventName.try_battle_start] = new RemoteModel { Error = "error_no_money" };
            // The faked refusal must reach the player as a message and release the starter, or the
            // real start below would be blocked.
            game.SendUiMessage("TryStartMission@camp_1_1").Wait(2).ExpectVisible("error_no_money".Translate()).GoBack();
            server.FakeReplies.Clear();
            game.StartBattle("camp_1_1").GiveUp().ReturnToTown();
        });

    [Fact]
    public void A_fight_continues_automatically_after_a_lost_connection() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            game.AllowErrors(ConnectionErrors);
            // Waits until the server is more than five steps into the fight, so the connection is
            // lost in the middle of it.
            WaitForServer(
                game.MakeHeroesUnbeatable().StartBattle("camp_1_1").PlaceHeroes().StartRound(),
                battle => battle.Fight?.ElapsedSteps > 5
            );
            // Only the first socket closes. No tap follows before the result, so the fight must
            // resume without the player.
            game.Pair.Server.Connections[0].Close();
            game.WaitForResult().ExpectVisible("Victory!").ReturnToTown();
        });

    [Theory]
    [InlineData(false), InlineData(true)]
    public void Another_device_stays_signed_in_until_the_player_confirms_the_message(bool isSearching) =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.AllowErrors(ConnectionErrors);
            // The message must work in both situations: with an opponent just found, and in a
            // running mission.
            if (isSearching)
                game.Tap("Battle")
                    .Tap("Arena")
                    .Tap("Find an opponent")
                    .WaitUntil(() => game.GetService<PvPMatchmakingModel>().IsShowEnemyInfo.Value, "an opponent");
            else
                game.StartBattle("camp_1_1");
            // The same device id means the same account, so the server sees the player sign in a
            // second time.
            using var other = new TestClient(game.Pair.Server, game.GetService<LoginData>().DeviceId);
            Assert.Equal("ok", other.SignIn());

            // For more than a minute, the first device does not sign in again by itself.
            for (int seconds = 0; seconds < 70; seconds++)
                game.Wait(1);
            // A new sign-in by the first device would have closed this client, so its open
            // connection shows that the first one has kept quiet.
            Assert.False(other.IsClosed);
            game.ExpectText("Somebody has signed in to your account on another device.").Tap("OK");
            // The mission still runs on the server and the client returns to it, so it has to be
            // given up before the town can be reached.
            if (!isSearching)
                game.EnterArena().GiveUp();
            game.WaitForRecovery().ReturnToTown();
            // After the tap on "OK" the first device signs in again, and now the other one is
            // thrown out.
            other.WaitForClose();
        });

    [Fact]
    public void A_player_kicked_during_a_reconnect_sees_rewards_again_after_returning() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.AllowErrors(ConnectionErrors);
            bool isSignedIn = false;
            // Subscribes before the connections are cut, so that the sign-in can't be missed.
            using var listening = game.GetService<GameMessenger>().Subscribe<LoginSignal>(_ => isSignedIn = true);
            game.Pair.Server.DropConnections();
            game.WaitUntil(() => isSignedIn, "the reconnect");
            // Signs in as soon as the first device has done so, while its reconnect is still being
            // completed.
            using var other = new TestClient(game.Pair.Server, game.GetService<LoginData>().DeviceId);
            Assert.Equal("ok", other.SignIn());
            game.Wait(2).ExpectText("Somebody has signed in to your account on another device.").Tap("OK");
            // The reward at the end shows that the interrupted reconnect has not left reward
            // windows held back.
            game.WaitForRecovery().ReturnToTown().ShowReward(RewardsType.Simple).ExpectVisible("Resources collected");
        });

    [Fact]
    public void Battle_starts_without_a_reply_can_be_retried_and_late_replies_are_ignored() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.AllowErrors(MessagesConst.STATUS_SERVER_NOT_AVAILABLE, "error_no_money");
            game.Pair.Server.FakeReplies[RemoteEventName.try_battle_start] = null; // No reply at all.
            game.SendUiMessage("TryStartMission@camp_1_1");
            // Read directly after sending, so that it is the id of this first request.
            long firstId = game.GetService<RemoteCommunication>().LastId;
            WaitForReplyTimeout(game).Tap("OK");

            // The reply to the first request arrives during the second one.
            game.SendUiMessage("TryStartMission@camp_1_1");
            // Written by hand, because the server is not answering. With the id 12 it would
            // contain "ID":12, and this id tells the client that the reply does not belong to the
            // pending request.
            game.Pair.Server.Connections[0].Send($$"""42["callback",{"ID":{{firstId}},"Error":"error_no_money"}]""");
            game.Wait(1);
            // The late refusal must neither open a message nor end the second start, which is
            // still waiting for its own reply.
            Assert.False(DialogWindow.IsAnyShowed);
            Assert.True(game.GetService<BattleStarterController>().BattleStartInProgress.Value);
            // The second request runs into its own timeout, as if the late reply had not come.
            WaitForReplyTimeout(game).Tap("OK");

            game.Pair.Server.FakeReplies.Clear();
            game.StartBattle("camp_1_1").GiveUp().ReturnToTown();
        });

    [Fact]
    public void Lost_matchmaking_replies_neither_block_nor_lose_a_rated_battle() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.AllowErrors(MessagesConst.STATUS_SERVER_NOT_AVAILABLE);
            var fakeReplies = game.Pair.Server.FakeReplies;

            // The reply to the start of the search is lost.
            fakeReplies[RemoteEventName.try_join_battle_rating_pvp_queue] = null;
            // The timeout ends in a message that the player confirms. After that the starter must
            // be free, or he could not search again.
            WaitForReplyTimeout(game.Tap("Battle").Tap("Arena").Tap("Find an opponent")).Tap("OK");
            fakeReplies.Clear();
            Assert.False(game.GetService<BattleStarterController>().BattleStartInProgress.Value);

            // The confirmation that the player has left the search is lost.
            game.Tap("Find an opponent").Wait(1);
            // The list holds names, so the enum value is turned into text.
            game.Pair.Server.DroppedEvents.Add($"{RemoteEventName.leave_battle_rating_pvp_queue}");
            // No "OK" is tapped here: leaving the search must finish without the confirmation.
            WaitForReplyTimeout(game.GoBack());
            game.Pair.Server.DroppedEvents.Clear();
            Assert.False(game.GetService<BattleStarterController>().BattleStartInProgress.Value);

            // The reply to entering the battle is lost. The client restarts, and then enters it.
            game.WaitForIdle().ReturnToTown().Tap("Battle").Tap("Arena");
            fakeReplies[RemoteEventName.battle_enter] = null;
            var oldStarter = game.GetService<BattleStarterController>();
            // Waits until the server has the battle, and two seconds more for the client to ask to
            // enter it, in vain.
            game.Tap("Find an opponent").WaitUntil(() => QueryServer(game, _ => true), "the battle").Wait(2);
            // Cleared before the restart, so that the restarted client gets a reply when it
            // enters.
            fakeReplies.Clear();
            game.WaitUntil(() => game.GetService<BattleStarterController>() != oldStarter, "the restart")
                .EnterArena()
                .GiveUp()
                .ReturnToTown();
        });

    [Fact]
    public void An_auto_battle_victory_is_reported_after_a_reconnect() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.AllowErrors(ConnectionErrors);
            game.GetService<BattleStarterController>()
                .TryStartMission(
                    game.GetService<CampaignStorage>().FindMissionByName("grind_wood_1"),
                    isAutoBattle: true,
                    checkPlayerHeroes: false
                );
            // The rewards are rolled and recorded as unseen, but the client has not shown them
            // yet. Cutting the connection now loses the result.
            game.WaitUntil(() => game.Pair.RunTurn(turn => turn.Account.UnseenVictory.Rewards.Count > 0), "the roll");
            game.Pair.Server.Connections[0].Close();
            game.WaitUntil(() => Screen.Texts.Contains(VictoryNews), "the news").WaitForIdle().ReturnToTown();
        });

    [Fact]
    public void An_auto_battle_victory_already_seen_is_not_reported_again() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.OpenMap("grind_wood_1")
                .TapWithoutWaiting("auto")
                .WaitUntil(() => Screen.Texts.Contains("Victory!"), "the result");
            // The pause lies between the visible result and the restart. The server must know by
            // then that the victory was seen, or it would be reported as news.
            game.Wait(1.5).Pair.RestartClient().StartGame();
            game.WaitForIdle();
            Assert.DoesNotContain(VictoryNews, Screen.Texts);
            game.GoBack(); // The second start of the game shows an offer.
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
        });

    [Fact]
    public void After_a_resumed_battle_the_map_still_shows_the_next_mission() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.MakeHeroesUnbeatable().StartBattle("camp_3_7");
            // The restart happens inside the battle, so the client forgets that it came from the
            // map. Leaving after the victory must lead there all the same.
            game.Pair.RestartClient().Client.Start();
            game.EnterArena()
                .PlaceHeroes()
                .FightUntilResult()
                .Tap("Leave")
                .Wait(1)
                .CheckScreen("map after the way back");
            Assert.Equal(2, Screen.Texts.Count(text => text == "Old Boulder")); // On the map, and in its panel.
        });
}
