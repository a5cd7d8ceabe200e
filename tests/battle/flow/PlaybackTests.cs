/*
 * Checks how battle snapshots from the server are queued, timed, skipped and turned into signals.
 * StartBattle comes first in a test: it builds the battle's container and records the signals in
 * _shown and _events. Send puts numbered snapshots into the queue of BattleEventsController, and
 * they reach RemoteBattleModel only as _pair steps or waits. Tests that are not about timing call
 * Model.Update directly, which skips the queue and takes effect at once. The expected step ids
 * come from _sent, the number of the newest snapshot.
 */
namespace Korvo.Tests.Battle;

using Korvo.Battle;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Remote;
using Korvo.Settings.Models;
using Korvo.Tests.UI;
using Korvo.UI;
using static Korvo.Const.Battle.BattleStatus;

/// <summary>Sends snapshots from the test through the queue into the battle's model.</summary>
public sealed class PlaybackTests : IDisposable
{
    /// <summary>
    /// No boss in the snapshots has this name, so a test can tell which of the two sources was
    /// used.
    /// </summary>
    const string NameInInvite = "boss of the invite";

    /// <summary>
    /// xUnit creates the class anew for each test case, so each case has its own pair and empty
    /// lists, and Dispose ends the pair afterwards.
    /// </summary>
    readonly ClientServerPair _pair = new ClientServerPair().SignIn();
    readonly List<string> _events = [];
    /// <summary>
    /// Holds the StepId of each snapshot that the model has announced, in order. Gaps in it are
    /// skipped snapshots.
    /// </summary>
    readonly List<int> _shown = [];
    /// <summary>
    /// Null until StartBattle has run. A second call replaces it, and the properties below then
    /// resolve from the new battle.
    /// </summary>
    Container _battle;
    /// <summary>
    /// Raised before use, so the first snapshot has number 1. It also counts snapshots that are
    /// never shown.
    /// </summary>
    int _sent;

    BattleEventsController Events => _battle.Resolve<BattleEventsController>();
    RemoteBattleModel Model => _battle.Resolve<RemoteBattleModel>();
    BattleSpeedController Speed => _battle.Resolve<BattleSpeedController>();

    public void Dispose() => _pair.Dispose();

    void StartBattle(BattleType type = BattleType.PVE, BattleTeamEnum team = BattleTeamEnum.TEAM_ONE)
    {
        _battle = BattleContainer.Create(
            _pair,
            new()
            {
                Type = type,
                Team = team,
                BossName = NameInInvite,
            }
        );
        // The subscriptions follow the start, so signals raised by Start itself are not recorded.
        _battle.Start();
        var bus = _battle.Resolve<BattleMessenger>();
        // This signal goes only into _shown. A snapshot can therefore be shown while TakeEvents
        // returns an empty text.
        bus.Subscribe<UpdateBattleModelSignal>(signal => _shown.Add(signal.BattleUpdate.StepId));
        bus.Subscribe<BattleReceivedInitialState>(_ => _events.Add("first snapshot"));
        bus.Subscribe<SpawnEntityRemoteSignal>(signal => _events.Add(signal.Entity.Id + " appears"));
        bus.Subscribe<RemoveEntityRemoteSignal>(signal =>
            _events.Add(signal.Entity.Id + (signal.IsUpdate ? " disappears in the fight" : " disappears"))
        );
        bus.Subscribe<InstantKillBattleEntity>(signal => _events.Add(signal.EntityId + " dies at once"));
        bus.Subscribe<InstantUpdateBattleEntity>(signal => _events.Add(signal.Entity.Id + " jumps to its new state"));
        bus.Subscribe<ServerStartRoundSignal>(_ => _events.Add("round starts"));
        bus.Subscribe<BattleStatusSignal>(signal => _events.Add($"{signal.BattleStatus}"));
    }

    /// <summary>
    /// The ids of the units are separated by spaces: "a b" puts two units on the field.
    /// </summary>
    BattleUpdateModel CreateSnapshot(BattleStatus status, string entities = "a", int speed = 1) =>
        new()
        {
            StepId = ++_sent,
            status = status,
            PlaySpeed = speed,
            entities = [.. entities.Split(' ').Select(id => new BattleEntity { Id = id })],
        };

    void Send(BattleStatus status, int count = 1, string entities = "a", int speed = 1)
    {
        // A count of 0 sends nothing. The frame rate test needs this, because at 240 frames and
        // speed 1 only one frame in 24 has a snapshot due.
        for (; count > 0; count--)
        {
            Events.Update(CreateSnapshot(status, entities, speed));
            // Snapshots of the other statuses are followed by their private part, as the queue
            // expects both.
            if (status is not (UpdateStart or End))
                Events.PrivateUpdate(new());
        }
    }

    /// <summary>
    /// Empties the list too, so each call returns only what happened since the last one. Some tests
    /// call it just to drop the events of their setup.
    /// </summary>
    string TakeEvents()
    {
        string events = string.Join(", ", _events);
        _events.Clear();
        return events;
    }

    [Theory]
    [InlineData(20, 1)]
    [InlineData(20, 3)]
    [InlineData(60, 2)]
    [InlineData(60, 3)]
    [InlineData(240, 1)]
    [InlineData(240, 3)]
    public void Playback_neither_stalls_nor_skips_at_any_frame_rate(int framesPerSecond, int speed)
    {
        // The server sends faster at a higher speed: 10 snapshots per second at speed 1, and 30 at
        // speed 3.
        int snapshotsPerSecond = 10 * speed;
        StartBattle();
        Send(UpdateStart);
        int sentUpdates = 0;
        var waiting = new List<int>();
        for (int frame = 1; frame <= 20 * framesPerSecond; frame++)
        {
            // The total is worked out from the frame number, so rounding errors do not add up. At
            // 20 frames and speed 3, the totals are 1, 3, 4 and 6, so the frames send 1, 2, 1 and
            // 2 snapshots.
            int dueUpdates = frame * snapshotsPerSecond / framesPerSecond;
            Send(Update, dueUpdates - sentUpdates, speed: speed);
            sentUpdates = dueUpdates;
            _pair.Wait(TimeSpan.FromSeconds(1) / framesPerSecond);

            // Playback starts after a second, to have some snapshots in reserve.
            if (frame < framesPerSecond)
                Assert.Empty(_shown);
            else
                waiting.Add(Events.EventInQueue);
        }

        // The list must run from 1 without a gap, a repeat or a swap. Its length is left open,
        // since a stall is found by the length of the queue below.
        Assert.Equal(Enumerable.Range(1, _shown.Count), _shown); // None is skipped.
        Assert.Equal(speed, Clock.TimeScale);

        // Playback stays a second behind the server, give or take one snapshot.
        Assert.All(waiting, count => Assert.InRange(count, snapshotsPerSecond - 1, snapshotsPerSecond + 1));
    }

    [Fact]
    public void Of_a_fight_with_a_long_backlog_only_the_start_and_the_last_second_are_shown()
    {
        StartBattle();
        Send(WaitingForOpponent);
        _pair.Step();
        Assert.Equal([1], _shown);

        Send(UpdateStart);
        Send(Update, 50);

        // A single frame shows the start and skips to the last second.
        _pair.WaitUntil(() => _shown.Count > 1, "the first frame of the fight");

        // The last second has ten snapshots. The first of them is already on the screen.
        int firstOfLastTen = _sent - 9;
        // 52 snapshots were sent, so the last ten begin at 52 - 9 = 43. Numbers 3 to 42 are
        // skipped.
        Assert.Equal([1, 2, firstOfLastTen], _shown);
        // Numbers 44 to 52 are still waiting, to be played at the normal pace.
        Assert.Equal(9, Events.EventInQueue);
    }

    [Fact]
    public void After_skipped_snapshots_all_units_take_their_new_state_without_an_animation()
    {
        StartBattle();
        Send(WaitingForOpponent, entities: "a b");
        _pair.Step();
        // The first snapshot is announced as a whole, without an event for each unit. Reading the
        // events here also clears them for the check at the end.
        Assert.Equal("first snapshot, WaitingForOpponent", TakeEvents());

        Send(UpdateStart, entities: "a b");
        Send(Update, 50, entities: "a"); // Unit b has died.
        _pair.WaitUntil(() => _shown.Count > 1, "the first frame of the fight");

        const string start = "round starts, UpdateStart";
        const string newStates = "b dies at once, a jumps to its new state";
        const string usualEvents = "b disappears in the fight, Update"; // Then the snapshot is shown like any other.
        // Unit b is reported twice, first as an instant death and then by the usual comparison
        // with the previous snapshot. The jump must come before the usual events of the snapshot.
        Assert.Equal($"{start}, {newStates}, {usualEvents}", TakeEvents());
    }

    [Fact]
    public void If_a_fight_has_ended_on_the_server_nothing_of_it_is_skipped()
    {
        StartBattle();
        Send(UpdateStart);
        Send(Update);
        _pair.WaitUntil(() => _shown.Count == 2, "the fight");

        // During a fight, so many would be skipped.
        Send(Update, 60);
        // No frame passes between these two calls, so the queue already holds the end when it
        // decides whether to skip the 60 updates.
        Send(End);
        _pair.WaitUntil(() => Model.Status.Value == End, "the end");
        Assert.Equal(Enumerable.Range(1, _sent), _shown);
    }

    /// <summary>If more snapshots wait before a fight, only the newest one is shown.</summary>
    const int MaxWaitingBeforeFight = 5;

    [Theory]
    [InlineData(MaxWaitingBeforeFight, "1 2 3 4 5")]
    [InlineData(MaxWaitingBeforeFight + 1, "6")]
    public void Before_the_fight_only_the_newest_of_many_snapshots_matters(int count, string shown)
    {
        StartBattle();
        // Five waiting snapshots are all played. With a sixth the limit is passed, and only number
        // 6 is shown.
        Send(WaitingForOpponent, count);
        _pair.Step(MaxWaitingBeforeFight); // Each takes a frame at most.
        Assert.Equal(shown, string.Join(' ', _shown));
    }

    [Fact]
    public void The_battle_end_is_never_skipped_and_the_result_waits_for_it()
    {
        StartBattle();
        // The result arrives before any snapshot. It must be held back, so BattleResult is still
        // empty after five steps.
        Events.ResultEvent(new() { Status = "Lose" });
        _pair.Step(5);
        Assert.Empty(_battle.Resolve<BattleEnd>().BattleResult);

        // Nine snapshots wait in the end: 1 to 5 before the fight, the end as 6, and 7 to 9 after
        // it. Only 6 and 9 may be shown.
        Send(WaitingForOpponent, MaxWaitingBeforeFight);
        Send(End);
        int end = _sent;
        Send(Destroy, 3);
        int newest = _sent;
        _pair.Step(2);
        Assert.Equal([end, newest], _shown); // More were waiting than the limit, so the others are skipped.
        Assert.Equal("Lose", _battle.Resolve<BattleEnd>().BattleResult);
    }

    /// <summary>
    /// The reported speed is kept between 1 and 3, so 0 becomes 1 and 50 becomes 3.
    /// </summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(2, 2)]
    [InlineData(50, 3)]
    public void The_servers_speed_is_clamped_and_applies_only_during_the_fight(int reported, int shown)
    {
        StartBattle();
        Model.Update(CreateSnapshot(UpdateStart, speed: reported));
        Assert.Equal(shown, Speed.PreBattleSpeed.Value);
        // The speed is known from UpdateStart on, but the clock follows it only while the status
        // is Update. It must return to 1 at UpdateEnd.
        Assert.Equal(1, Clock.TimeScale);
        Model.Update(CreateSnapshot(Update, speed: reported));
        Assert.Equal(shown, Clock.TimeScale);
        Model.Update(CreateSnapshot(UpdateEnd, speed: reported));
        Assert.Equal(1, Clock.TimeScale);
    }

    [Theory]
    [InlineData(BattleType.PVE, Prepare, true)]
    [InlineData(BattleType.PVE, WaitingForOpponent, true)]
    [InlineData(BattleType.PVE, Update, false)] // The player returns to a fight, which already has a speed.
    // In these types of battle, only the speed that the server has stored counts.
    [InlineData(BattleType.DAILY, Prepare, false)]
    [InlineData(BattleType.DUEL, WaitingForOpponent, false)]
    public void The_saved_speed_is_requested_again_if_the_battle_allows_it(
        BattleType type,
        BattleStatus status,
        bool isRequested
    )
    {
        const int savedSpeed = 3;
        Prefs.Set("BATTLE_SPEED", savedSpeed);
        StartBattle(type);
        Model.Update(CreateSnapshot(status));
        _pair.Step();
        // The request is recognised by the line that it leaves in the log of the pair.
        Assert.Equal(isRequested, _pair.Log.Exists(line => line.Contains("Send battle_play_speed")));
        // The saved speed is taken over as soon as it is requested. Otherwise the value is 1, like
        // the speed in the snapshot.
        Assert.Equal(isRequested ? savedSpeed : 1, Speed.PreBattleSpeed.Value);
        Assert.Equal(1, Speed.CurrentSpeed.Value); // The server has not confirmed it yet.
    }

    [Theory]
    [InlineData(WaitingForOpponent, "first snapshot, WaitingForOpponent")] // There is no fight yet.
    [InlineData(UpdateStart, "first snapshot, round starts, UpdateStart")]
    [InlineData(Update, "first snapshot, round starts, UpdateStart, Update")] // The fight is already running.
    public void A_player_who_joins_a_running_fight_still_gets_the_events_of_its_start(
        BattleStatus firstStatus,
        string events
    )
    {
        StartBattle();
        // If the first snapshot is already an Update, the model itself raises the round's start
        // and UpdateStart before it.
        Model.Update(CreateSnapshot(firstStatus));
        Assert.Equal(events, TakeEvents());
    }

    [Fact]
    public void The_screens_get_the_status_and_the_round_after_each_change_of_the_status()
    {
        StartBattle();
        // The screens have a messenger of their own. Its messages go into the same list, which
        // shows that they come after the battle's signals.
        _pair
            .GetService<UIMessenger>()
            .Subscribe("BattleNewState", message => _events.Add("screens: " + string.Join(' ', message.Parameters)));

        var snapshot = CreateSnapshot(Update);
        snapshot.CurrentStep = 1; // the second round, because the server counts from 0
        snapshot.MaxStep = 3;
        Model.Update(snapshot);
        // The round is sent counted from 1, so step 1 of 3 becomes "2 3".
        Assert.Equal("first snapshot, round starts, UpdateStart, Update, screens: update 2 3", TakeEvents());

        Model.Update(snapshot);
        Assert.Equal("", TakeEvents()); // The status is the same.
    }

    [Fact]
    public void During_a_fight_only_the_changes_to_the_units_on_the_field_raise_events()
    {
        StartBattle();
        Model.Update(CreateSnapshot(Update, "a b"));
        TakeEvents();

        Model.Update(CreateSnapshot(Update, "c a"));
        // Unit a has only changed its place in the list, which raises no event. New units are
        // reported before missing ones.
        Assert.Equal("c appears, b disappears in the fight", TakeEvents());

        var emptySnapshot = CreateSnapshot(Update);
        // A missing list counts as an empty field, so both units disappear.
        emptySnapshot.entities = null;
        Model.Update(emptySnapshot);
        Assert.Equal("c disappears in the fight, a disappears in the fight", TakeEvents());
    }

    [Theory]
    [InlineData(WaitingForOpponent, "b disappears")]
    [InlineData(UpdateStart, "b disappears in the fight")]
    [InlineData(Update, "b disappears in the fight")]
    public void The_event_for_a_missing_unit_tells_whether_a_fight_is_in_progress(BattleStatus status, string events)
    {
        StartBattle();
        Model.Update(CreateSnapshot(status, "a b"));
        TakeEvents();

        // The status stays the same, so the missing unit is the only thing to report.
        Model.Update(CreateSnapshot(status, "a"));
        Assert.Equal(events, TakeEvents());
    }

    [Theory]
    [InlineData(BattleType.DUEL, "his")]
    [InlineData(BattleType.replay, "mine his")]
    public void The_players_own_emoticons_come_from_the_snapshots_only_in_a_replay(BattleType type, string shown)
    {
        StartBattle(type);
        Assert.Equal(shown, SendEmoticons());
    }

    [Theory]
    [InlineData(BattleType.DUEL, "his")]
    [InlineData(BattleType.replay, "mine his")]
    public void A_muted_opponent_is_no_longer_muted_in_the_next_battle(BattleType nextBattle, string shownInNextBattle)
    {
        StartBattle(BattleType.DUEL);
        _pair.GetService<EmoticonsStorage>().MuteOpponent(true);
        string shownWhileMuted = SendEmoticons();
        // In a duel the player's own emoticon is not shown from a snapshot, and the opponent's is
        // muted, so nothing is left.
        Assert.Equal("", shownWhileMuted);

        // The storage belongs to the pair and outlives the battle, so the start of the next battle
        // has to lift the mute.
        StartBattle(nextBattle);
        Assert.Equal(shownInNextBattle, SendEmoticons());
    }

    /// <summary>Sends one emoticon of each player in a snapshot, and returns those that are shown.</summary>
    string SendEmoticons()
    {
        // Stays empty if no signal comes. Each call has its own variable, so a subscription from
        // an earlier call cannot change this result.
        string shown = "";
        _pair
            .GetService<GameMessenger>()
            .Subscribe<ShowEmoticonsSignal>(signal => shown = string.Join(' ', signal.Emoticons.Select(x => x.Id)));
        Events.Update(
            new()
            {
                status = End, // Such a snapshot needs no private part.
                Emotions =
                [
                    new() { Id = "mine", OwnerId = _pair.GetService<Player>().ID },
                    new() { Id = "his", OwnerId = -1 },
                ],
            }
        );
        _pair.Step();
        return shown;
    }

    [Fact]
    public void Snapshots_are_ignored_between_two_rounds()
    {
        StartBattle();
        Model.NewRound(new() { RoundNumber = 1 });
        _pair.Step(36); // 0.72 seconds. The pause takes 0.75.
        Model.Update(CreateSnapshot(WaitingForOpponent));
        Assert.Equal(1, Model.UpdateId.Value); // The snapshot is counted, but not shown.
        Assert.Equal(Init, Model.Status.Value);

        // A step takes 0.02 seconds. Now 38 steps have passed, or 0.76 seconds, which is just
        // longer than the pause.
        _pair.Step(2);
        Model.Update(CreateSnapshot(WaitingForOpponent));
        Assert.Equal([2], _shown);
    }

    [Theory]
    [InlineData("imp.name", false, "Imp")]
    [InlineData("hero_5.name", true, "Enemy")]
    public void An_unnamed_monster_shows_its_kind_and_an_unnamed_player_shows_Enemy(
        string unitName,
        bool isHero,
        string enemyName
    )
    {
        // The expected name "Imp" is the English text for the key "imp.name", so the texts must be
        // loaded first.
        SourceContent.LoadTexts("en");
        StartBattle(BattleType.DUEL);
        var snapshot = CreateSnapshot(WaitingForOpponent);
        var enemy = snapshot.entities[0];
        // The player is in team one by default, which makes this unit his enemy.
        enemy.TeamId = 2;
        enemy.Name = unitName;
        enemy.VisualItemsData = isHero ? [new()] : []; // Only heroes wear gear.

        Model.Update(snapshot);
        Assert.Equal(enemyName, Model.EnemyName);
    }

    /// <summary>
    /// Needs a started battle. The bosses are added behind the ordinary unit "a", so the model has
    /// to find them by IsBoss and not by their place.
    /// </summary>
    void ShowBosses(params BattleEntity[] bosses)
    {
        Model.Update(CreateSnapshot(Update)); // Only now does the model know the type of the battle.
        var snapshot = CreateSnapshot(Update);
        snapshot.entities.AddRange(bosses);
        Model.Update(snapshot);
    }

    const int MaxBossHealth = 400;

    static BattleEntity CreateBoss(string name, int health) =>
        new()
        {
            Id = name,
            Name = name,
            IsBoss = true,
            Health = health,
            HealthMax = MaxBossHealth,
        };

    [Fact]
    public void The_boss_bar_shows_the_boss_with_the_lowest_health()
    {
        StartBattle(BattleType.PVE);
        // The wounded boss comes second, so a model that simply took the first one would fail.
        ShowBosses(CreateBoss("healthy", health: 300), CreateBoss("wounded", health: 120));
        Assert.Equal("wounded", Model.BossData.Name);
        // Despite its name, HPInPercents holds a fraction: 120 / 400 = 0.3.
        Assert.Equal(120f / MaxBossHealth, Model.BossData.HPInPercents.Value);
    }

    [Theory, InlineData(BattleTeamEnum.TEAM_ONE), InlineData(BattleTeamEnum.TEAM_TWO)]
    public void In_a_clan_battle_the_boss_bar_shows_the_first_boss_but_the_name_from_the_invite(BattleTeamEnum team)
    {
        StartBattle(BattleType.CLAN_BOSS, team);
        // The second boss has less health. The rule for other battles would give 120 / 400 = 0.3,
        // but 300 / 400 = 0.75 is expected.
        ShowBosses(CreateBoss("first", health: 300), CreateBoss("second", health: 120));
        Assert.Equal(NameInInvite, Model.BossData.Name);
        Assert.Equal(300f / MaxBossHealth, Model.BossData.HPInPercents.Value);
    }

    [Theory]
    [InlineData(BattleTeamEnum.TEAM_ONE, 7)]
    [InlineData(BattleTeamEnum.TEAM_TWO, 9)]
    public void The_players_power_is_that_of_his_own_side(BattleTeamEnum team, int power)
    {
        StartBattle(team: team);
        Model.Update(CreateSnapshot(Update)); // Neither side has any power yet.

        var snapshot = CreateSnapshot(Update);
        snapshot.PowerTeamOne = 7;
        snapshot.PowerTeamTwo = 9;
        // The status does not change here, so the power must be updated without a change of
        // status.
        Model.Update(snapshot);
        Assert.Equal(power, Model.PlayerPower.Value);
    }
}
