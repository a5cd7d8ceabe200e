/*
 * Pushes battle messages to a client connected to a local server and checks what the client shows
 * or stores. A test first builds a live battle, a replay or a town container, then sends messages
 * with Push, which also advances a few frames, and runs further frames with Step. CreateBattle
 * subscribes to the signals of the battle and records them in _shown, so the order of that list is
 * the order of play. A live battle has two connections, one to the meta server from the sign-in
 * and one to the battle server from StartLiveBattle, and some tests depend on which of them a
 * message comes over. The invitation tests swap in a socket transport of their own instead.
 */
namespace Korvo.Tests.Net;

using Korvo.App;
using Korvo.Battle;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Tests.Battle;
using Korvo.UI;

public sealed class BattlePushTests : IDisposable
{
    /// <summary>
    /// The invite key is an easily recognised text, so that a test can search the client's log for
    /// it.
    /// </summary>
    const string Invitation =
        """{"NodeUrl":"ws://127.0.0.1:1","BattleId":"b","PlayerId":"p","InviteKey":"a-secret-invite-key","Error":"ok"}""";

    /// <summary>
    /// Entries look like "step 1", "private 1", "end of round" and "round 2". The list is not
    /// cleared during a test, so a later assertion has to repeat the earlier entries or slice them
    /// off.
    /// </summary>
    readonly List<string> _shown = [];
    /// <summary>
    /// Signing in here opens the meta connection before a test body runs. xUnit creates a new
    /// instance for each test case, so no connection or stored round carries over to the next one.
    /// </summary>
    readonly ClientServerPair _pair = new ClientServerPair().SignIn();

    /// <summary>
    /// The index is the order in which the client connected: the sign-in comes first, the battle
    /// socket second. BattleServer therefore has nothing to return until StartLiveBattle has run.
    /// </summary>
    IConnection Meta => _pair.Server.Connections[0];
    IConnection BattleServer => _pair.Server.Connections[1];

    public void Dispose() => _pair.Dispose();

    [Fact]
    public void A_battle_step_waits_for_its_private_data_and_is_shown_once()
    {
        StartLiveBattle();
        PushStep(1, BattleStatus.UpdateStart);
        PushPrivateData(1);
        PushStep(2, BattleStatus.Update);
        // A frame lasts 0.02 seconds, so the client gets 2 seconds here. If step 2 is still
        // missing afterwards, it is held back by its private data and not by the speed of play.
        _pair.Step(100);
        Assert.Equal(["step 1", "private 1"], _shown);

        PushPrivateData(2);
        _pair.Step(100);
        Assert.Equal(["step 1", "private 1", "step 2", "private 2"], _shown);
    }

    [Theory]
    [InlineData(BattleStatus.UpdateStart)]
    [InlineData(BattleStatus.Update)]
    public void Private_data_before_the_first_step_is_ignored(BattleStatus firstStep)
    {
        // The two numbers differ so that the list tells which data was used: if the early data
        // were kept for step 1, "private 10" would appear.
        const int ignored = 10;
        const int expected = 20;
        StartLiveBattle();
        PushPrivateData(ignored);
        PushStep(1, firstStep);
        PushPrivateData(expected);
        _pair.Step(100);
        Assert.Equal(["step 1", $"private {expected}"], _shown);
        // Early data has to be dropped quietly, without an error in the log.
        Assert.DoesNotContain(_pair.Log, line => line.Contains("ERROR"));
    }

    [Fact]
    public void The_first_and_the_last_step_of_a_fight_need_no_private_data()
    {
        StartLiveBattle();
        PushStep(1, BattleStatus.UpdateStart);
        // The status makes the difference: in the first test a step 2 with status Update stays
        // hidden until its data arrives, while this one with End is shown without any.
        PushStep(2, BattleStatus.End);
        _pair.Step(100);
        Assert.Equal(["step 1", "step 2"], _shown);
    }

    [Fact]
    public void A_new_round_starts_after_the_steps_of_the_previous_one()
    {
        StartLiveBattle();
        PushStep(1, BattleStatus.Update);
        PushPrivateData(1);
        Push(BattleServer, "battle_new_round", """{"RoundNumber":2}""");
        Push(Meta, "battle_new_round", """{"RoundNumber":3}"""); // Only stored, for a battle that is still loading.
        _pair.Step(100);
        Assert.Equal(["step 1", "private 1", "end of round", "round 2"], _shown);
        // Round 3 is missing from the list above but present here, so the connection decides what
        // happens to a round: from the battle server it is played, from the meta server it is
        // stored.
        Assert.Equal(3, _pair.GetService<BattleEventsSaverController>().BattleNewRound.RoundNumber);
    }

    [Fact]
    public void The_battle_result_waits_for_the_last_step()
    {
        var end = StartLiveBattle().Resolve<BattleEnd>();

        // The result comes over another connection, so it can arrive while a step still waits for its private data.
        PushStep(1, BattleStatus.Update);
        Push(Meta, "battle_result", """{"Status":"Win"}""");
        PushPrivateData(1);
        Push(BattleServer, "battle_new_round", """{"RoundNumber":2}""");
        _pair.Step(100);
        Assert.Equal(["step 1", "private 1", "end of round", "round 2"], _shown);
        // The win has already arrived, but step 1 has the status Update, so the battle is not over
        // and the result is not applied yet.
        Assert.Equal("", end.BattleResult);

        PushStep(2, BattleStatus.End);
        _pair.Step(20);
        const int lateStep = 3; // Is not shown any more.
        PushStep(lateStep, BattleStatus.End);
        _pair.Step(20);
        // The first four entries were checked above. Step 3 would follow "end of round" here if
        // the battle still accepted steps.
        Assert.Equal(["step 2", "end of round"], _shown[4..]);
        Assert.Equal("Win", end.BattleResult);
    }

    [Fact]
    public void No_step_is_shown_after_the_end_of_the_battle()
    {
        StartLiveBattle();
        // The battle ends when both its result and its last step have arrived.
        Push(Meta, "battle_result", """{"Status":"Win"}""");
        // The result comes first here and the last step second, the opposite of the usual order,
        // so this step ends the battle.
        PushStep(1, BattleStatus.End);
        _pair.Step(20);
        Assert.Equal(["step 1", "end of round"], _shown);

        // A new number, so the step cannot be dropped merely as a repetition of step 1.
        PushStep(2, BattleStatus.End);
        _pair.Step(20);
        Assert.Equal(["step 1", "end of round"], _shown);
    }

    [Fact]
    public void A_round_that_arrives_while_the_arena_is_loading_starts_afterwards()
    {
        StartLiveBattle();
        // The client stores a round from the meta server until the arena has loaded.
        Push(Meta, "battle_new_round", """{"RoundNumber":2}""");
        _pair.Step(100);
        // StartLiveBattle does not report that the arena has loaded, so the round is still stored
        // after 2 seconds.
        Assert.Empty(_shown);

        // The server has no such battle, so the test accepts its start instead.
        _pair.Server.FakeReplies[RemoteEventName.battle_ready] = new() { Error = "ok" };
        // The fake reply has to be registered before this event, because the event makes the
        // client tell the server that it is ready, and the round only starts once that is
        // accepted.
        _pair.GetService<UIMessenger>().Raise(GameEvents.BATTLE_SCENE_LOAD_COMPLETE);
        _pair.Step(100);
        Assert.Equal(["end of round", "round 2"], _shown);
    }

    [Fact]
    public void The_battle_log_contains_only_the_players_own_heroes_and_spells()
    {
        var battle = StartLiveBattle(); // The player is in team two.
        int player = _pair.GetService<Player>().ID;
        int opponent = player + 1;
        // The deck contains both units, so that only their teams decide which one is logged.
        battle.Resolve<RemoteBattleModel>().DeckModel.Units.AddRange([new() { Id = "hero" }, new() { Id = "foe" }]);
        // Two of these five entries remain. The unit "foe" belongs to team one and is dropped,
        // "hero" is kept, the bomb is kept because it carries the player's ID, the healing spell
        // has the opponent's ID, and the last entry is the player's own but has no known template.
        Push(
            BattleServer,
            "battle_activity_log",
            $$"""
            {"Logs":[{"Uid":"foe","TemplateId":"unit_TEAM_ONE"},{"Uid":"hero","TemplateId":"unit_TEAM_TWO"},
            {"TemplateId":"spell_bomb_01","PlayerId":{{player}}},{"TemplateId":"spell_heal_01","PlayerId":{{opponent}}},
            {"TemplateId":"unknown spell","PlayerId":{{player}}}]}
            """
        );
        var logs = battle.Resolve<BattleLogsModel>().RoundBattleLogs;
        Assert.Equal(2, logs.Count);
        Assert.Equal("hero", Assert.IsType<UnitRoundBattleLog>(logs[0]).Unit.Id);
        Assert.Equal("spell_bomb_01", Assert.IsType<SpellRoundBattleLog>(logs[1]).spell.ItemId);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_finished_battle_waits_ten_seconds_for_its_result(bool hasResult)
    {
        StartLiveBattle();
        Push(BattleServer, "battle_finish", "{}");
        _pair.Wait(9);
        if (hasResult)
            Push(Meta, "battle_result", "{}");
        // About 9.1 seconds have passed since the end of the battle: 9 from Wait and 0.08 from
        // each Push. That is still below the limit, so there is no error in either case.
        Assert.False(DialogWindow.IsAnyShowed);

        // This brings the total to about 10.3 seconds, just over the limit, so only a result that
        // arrived before can prevent the error.
        _pair.Step(60); // Another 1.2 seconds.
        bool isErrorShown = DialogWindow.IsAnyShowed;
        Assert.Equal(!hasResult, isErrorShown);
    }

    [Fact]
    public void The_result_of_an_automatic_battle_is_ready_to_be_shown_in_town()
    {
        var town = StartTown();
        Push(Meta, "battle_result", """{"MissionId":"camp_1_1","IsAutoBattle":true}""");
        // No battle ran in this client, so the mission can only come from the pushed record.
        Assert.Equal("camp_1_1", town.Resolve<BattleEnd>().CurrentMission.MissionId);
    }

    /// <summary>Otherwise, the round would start in the next battle.</summary>
    [Fact]
    public void The_result_of_an_automatic_battle_deletes_its_stored_round()
    {
        StartTown();
        var stored = _pair.GetService<BattleEventsSaverController>();
        Push(Meta, "battle_new_round", "{}");
        Assert.NotNull(stored.BattleNewRound);

        Push(Meta, "battle_result", """{"MissionId":"camp_1_1","IsAutoBattle":true}""");
        Assert.Null(stored.BattleNewRound);
    }

    [Fact]
    public void A_replay_follows_the_chosen_speed_and_creates_its_own_result()
    {
        var replay = StartReplay(steps: 3);
        // A replay changes its speed at once in any case, because there is no server to confirm it.
        replay.Resolve<BattleSpeedController>().SetSpeed(2, changeSpeedOnClientInstant: false);
        _pair.Step(7); // 0.14 seconds. A step is shown after each 0.05 seconds, instead of 0.1 at normal speed.
        Assert.Equal(["step 1", "step 2"], _shown);
        // Step 3 is due at 0.15 seconds, shortly after the 0.14 that have passed. The remaining
        // time shows that the recorded result after it does not appear as a step.
        _pair.Step(20);
        Assert.Equal(["step 1", "step 2", "step 3", "end of round"], _shown);

        // A replay gives no rewards, so it always ends with an empty defeat.
        var result = replay.Resolve<BattleEnd>();
        Assert.Equal(BattleType.replay, result.BattleType);
        Assert.Equal("Lose", result.BattleResult);
    }

    [Fact]
    public void Leaving_a_replay_skips_to_its_result()
    {
        var replay = StartReplay(steps: 4);
        _pair.Step(7); // 0.14 seconds. A step is shown after each 0.1 seconds.
        _pair.GetService<UIMessenger>().Raise("BattleLeaveOk");
        // These 0.3 seconds bring the total to 0.44, enough for steps 2 and 3 at normal speed.
        // Their absence from the list shows that they were skipped and not just late.
        _pair.Step(15);
        Assert.Equal(["step 1", "step 4", "end of round"], _shown);
        Assert.NotEmpty(replay.Resolve<BattleEnd>().BattleResult);
    }

    [Fact]
    public void A_battle_invitation_connects_to_its_server_and_waits_for_the_startup()
    {
        var received = new List<string>();
        // Set by the transport's callback when the client connects, so it can only be used after
        // the wait below.
        InlineSocketTransport.InlineSocket node = null;
        var battleTransport = new InlineSocketTransport(
            (_, link) =>
            {
                node = link;
                return new RecordingListener(received);
            }
        );
        InviteTo(battleTransport);
        _pair.WaitUntil(
            () =>
            {
                // InviteTo has already put the meta transport back, so the test has to deliver the
                // messages of this one itself.
                battleTransport.DeliverMessages();
                return received.Exists(frame => frame.StartsWith("42"));
            },
            "the sign-in at the battle"
        );

        // Cuts off the event name in front and the closing bracket at the end, which leaves the
        // JSON of the sign-in record.
        var login = Json.Read<ServerLoginRequestModel>(received[^1]["""42["battle_enter",""".Length..^1]);
        Assert.Equal("b", login.BattleId);
        Assert.Equal("p", login.PlayerId);
        Assert.Equal("a-secret-invite-key", login.InviteKey);
        // The reply repeats the ID of the sign-in, which ties it to that request.
        node.SendToClient(
            $$"""42["callback",{"ID":{{login.ID}},"DataType":"BattleInviteCallbackModel","Error":"ok","BattleType":3,"Map":"Arena"}]"""
        );
        battleTransport.DeliverMessages();
        _pair.Step(5);
        // The battle server has accepted the player, but the invitation is held back until the
        // battle starter is initialised. Setting IsInited below releases it at once, without
        // another frame.
        Assert.Null(_pair.GetService<PrepareBattleModel>().Invite);

        _pair.GetService<BattleStarterController>().IsInited.Value = true;
        Assert.Equal("Arena", _pair.GetService<PrepareBattleModel>().Invite.SceneId);
        Assert.Equal("TOWER", Prefs.GetString("LastActivity"));
        Assert.DoesNotContain(_pair.Log, line => line.Contains("a-secret-invite-key"));
    }

    [Fact]
    public void If_the_battle_server_is_silent_the_client_shows_a_message_instead_of_restarting()
    {
        // The connection opens, but the listener never answers, so the sign-in at the battle runs
        // into its time limit.
        var battleTransport = new InlineSocketTransport((_, _) => new RecordingListener(received: []));
        InviteTo(battleTransport);
        // A restart would replace the global container, so comparing the instance afterwards is
        // enough to detect one.
        var services = Game.GlobalContainer;
        for (int frame = 0; frame < 35 * 50; frame++) // 35 seconds, because the server has 30 to reply.
        {
            battleTransport.DeliverMessages();
            _pair.Step();
        }
        Assert.True(DialogWindow.IsAnyShowed);
        Assert.Same(services, Game.GlobalContainer); // The client has not restarted.
    }

    [Theory]
    [InlineData("battle_invite", """{"Error":"error_no_node","BattleType":2}""", "None", false)]
    [InlineData("join_battle_rating_pvp_queue", """{"Error":"error_no_node"}""", "None", false)]
    [InlineData(
        "join_battle_rating_pvp_queue",
        """{"Error":"ok","DataType":"BattleQueueCallbackModel"}""",
        "SearchOpponent",
        true
    )]
    [InlineData("leave_battle_rating_pvp_queue", """{"Error":"ok"}""", "None", false)]
    [InlineData("leave_battle_rating_pvp_queue", """{"Error":"error_too_late"}""", "INIT", true)]
    public void The_server_reply_decides_whether_a_battle_start_continues(
        string name,
        string record,
        string search,
        bool goesOn
    )
    {
        var starter = _pair.GetService<BattleStarterController>();
        // Together with the signal below, this puts the client in the middle of a battle start.
        // The last row expects just this state, INIT and in progress, to survive, because the
        // server refused to let the player leave the queue.
        starter.WaitForInitialBattleStart();
        _pair.GetService<GameMessenger>().RaiseEvent(new PvPMatchmakingInitSignal());
        Push(Meta, name, record);
        Assert.Equal(search, _pair.GetService<PvPMatchmakingModel>().CurrentState.Value);
        Assert.Equal(goesOn, starter.BattleStartInProgress.Value);
        // Only a missing battle server is reported to the player. The refusal "error_too_late"
        // shows no window.
        Assert.Equal(record.Contains("error_no_node"), DialogWindow.IsAnyShowed);
    }

    /// <summary>Invites the player to a battle whose server the client reaches over this transport.</summary>
    void InviteTo(InlineSocketTransport battleTransport)
    {
        var metaTransport = AsyncServices.Socket;
        // The client takes its transport from this static property when it connects, which happens
        // during the frames that Push runs. Afterwards the old one is restored, so that later
        // connections reach the local server again.
        AsyncServices.Socket = battleTransport;
        Push(Meta, "battle_invite", Invitation);
        AsyncServices.Socket = metaTransport;
    }

    /// <summary>
    /// Sends a Socket.IO event frame. The record is inserted as it is, so it has to be valid JSON.
    /// The four frames let the client handle the message but also move the battle on by 0.08
    /// seconds, which counts in tests that measure time.
    /// </summary>
    void Push(IConnection from, string name, string record)
    {
        from.Send($"""42["{name}",{record}]""");
        _pair.Step(4);
    }

    void PushStep(int id, BattleStatus status) => Push(BattleServer, "battle", CreateStep(id, status));

    /// <summary>
    /// The status is written as its number. Live battles send this text over the socket, while
    /// replays read it from a list.
    /// </summary>
    static string CreateStep(int id, BattleStatus status) => $$"""{"i":{{id}},"stt":{{(int)status}}}""";

    /// <summary>Sends data that only this player may see. The number is shown as "private 1".</summary>
    void PushPrivateData(int number) => Push(BattleServer, "battle_private", $$"""{"bh":{{number}}}""");

    /// <summary>
    /// Connects first, because the tests push through BattleServer as soon as this returns. The
    /// handlers have to be bound before Start.
    /// </summary>
    Container StartLiveBattle()
    {
        _pair.GetService<WebSocketClient>("BattleSocket").Connect("ws://127.0.0.1:1", null, null);
        _pair.Step(2);
        var battle = CreateBattle(BattleType.PVE);
        battle.Bind<BattleClientHandler>().WithInterfaces();
        battle.Bind<BattleClientToMetaHandler>().WithInterfaces();
        battle.Start();
        return battle;
    }

    /// <summary>Starts the services of the town's scene that receive the result of a battle.</summary>
    static Container StartTown()
    {
        var town = new Container(Game.GlobalContainer);
        town.Bind<ClientLogicFactory>("City");
        new SceneObject().AddComponent<BattleEndInCityInstaller>().Install(town);
        town.Bind<CityClientHandler>().WithInterfaces();
        town.Start();
        return town;
    }

    /// <summary>
    /// With 3 steps, the list holds steps 1 and 2 with status Init, step 3 with End, and then the
    /// recorded result. The list has to be stored before the replay starts, since it takes the
    /// place of a battle server.
    /// </summary>
    Container StartReplay(int steps)
    {
        const string recordedResult = """{"i":99}"""; // Never shown, because the client creates its own.
        _pair.GetService<PrepareBattleModel>().Updates =
        [
            .. Enumerable.Range(1, steps - 1).Select(id => CreateStep(id, BattleStatus.Init)),
            CreateStep(steps, BattleStatus.End),
            recordedResult,
        ];
        var replay = CreateBattle(BattleType.replay);
        replay.Bind<BattleClientHandlerReplay>().WithInterfaces();
        replay.Start();
        return replay;
    }

    Container CreateBattle(BattleType type)
    {
        // The test of the battle log relies on team two, because it expects units of team one to
        // be left out.
        var battle = BattleContainer.Create(_pair, new() { Type = type, Team = BattleTeamEnum.TEAM_TWO });
        // Delayed until the services exist, because the callers still bind their handlers after
        // this method returns.
        battle.RunAfterCreation(() =>
        {
            var bus = battle.Resolve<BattleMessenger>();
            bus.Subscribe<UpdateBattleModelSignal>(signal => _shown.Add($"step {signal.BattleUpdate.StepId}"));
            bus.Subscribe<RoundEndSignal>(_ => _shown.Add("end of round"));
            bus.Subscribe<NewRoundSignal>(signal => _shown.Add($"round {signal.InviteCallbackModel.RoundNumber}"));
            // Private data is observed through the wounds of the boss, which its number sets. The
            // subscription must not report the initial value, or lists without private data would
            // contain an extra entry.
            battle
                .Resolve<RemoteBattleModel>()
                .BossData.WoundsCount.OnlySubscribe(wounds => _shown.Add($"private {wounds}"));
        });
        return battle;
    }

    /// <summary>
    /// Only records what the client sends. A test that needs an answer has to send it through the
    /// socket link.
    /// </summary>
    sealed class RecordingListener(List<string> received) : ISocketListener
    {
        public void OnOpened() { }

        public void OnReceived(string text) => received.Add(text);

        public void OnClosed(string error) { }
    }
}
