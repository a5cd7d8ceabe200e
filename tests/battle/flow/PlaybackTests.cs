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
    readonly ClientServerPair _pair = new ClientServerPair().SignIn();
    readonly List<string> _events = [];
    readonly List<int> _shown = [];
    Container _battle;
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
                BossName = "boss of the invite",
            }
        );
        _battle.Start();
        var bus = _battle.Resolve<BattleMessenger>();
        bus.Subscribe<UpdateBattleModelSignal>(signal => _shown.Add(signal.BattleUpdate.StepId));
        bus.Subscribe<BattleReceivedInitialState>(_ => _events.Add("first"));
        bus.Subscribe<SpawnEntityRemoteSignal>(signal => _events.Add("+" + signal.Entity.Id));
        bus.Subscribe<RemoveEntityRemoteSignal>(signal =>
            _events.Add($"-{signal.Entity.Id}{(signal.IsUpdate ? " in fight" : "")}")
        );
        bus.Subscribe<InstantKillBattleEntity>(signal => _events.Add("gone " + signal.EntityId));
        bus.Subscribe<InstantUpdateBattleEntity>(signal => _events.Add("jump " + signal.Entity.Id));
        bus.Subscribe<ServerStartRoundSignal>(_ => _events.Add("start"));
        bus.Subscribe<BattleStatusSignal>(signal => _events.Add($"{signal.BattleStatus}"));
    }

    BattleUpdateModel CreateSnapshot(BattleStatus status, string entities = "a", int speed = 1) =>
        new()
        {
            StepId = ++_sent,
            status = status,
            PlaySpeed = speed,
            MaxStep = 3,
            entities = [.. entities.Split(' ').Select(id => new BattleEntity { Id = id })],
        };

    void Send(BattleStatus status, int count = 1, string entities = "a", int speed = 1)
    {
        for (; count > 0; count--)
        {
            Events.Update(CreateSnapshot(status, entities, speed));
            if (status is not (UpdateStart or End))
                Events.PrivateUpdate(new());
        }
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
        int snapshotsPerSecond = 10 * speed;
        StartBattle();
        Send(UpdateStart);
        var waiting = new List<int>();
        for (int frame = 1; frame <= 20 * framesPerSecond; frame++)
        {
            int dueByNow = 1 + frame * snapshotsPerSecond / framesPerSecond;
            Send(Update, dueByNow - _sent, speed: speed);
            _pair.Wait(TimeSpan.FromSeconds(1) / framesPerSecond);

            // Playback starts after a second, to have some snapshots in reserve.
            if (frame < framesPerSecond)
                Assert.Empty(_shown);
            else
                waiting.Add(Events.EventInQueue);
        }

        // None is skipped, and playback always stays about a second behind.
        Assert.Equal(Enumerable.Range(1, _shown.Count), _shown);
        Assert.InRange(waiting.Min(), snapshotsPerSecond - 4, snapshotsPerSecond + 4);
        Assert.InRange(waiting.Max(), snapshotsPerSecond - 4, snapshotsPerSecond + 5);
        Assert.Equal(speed, Clock.TimeScale);
    }

    [Fact]
    public void A_long_backlog_is_skipped_at_once_except_for_the_fights_start()
    {
        StartBattle();
        Send(WaitingForOpponent, entities: "a b");
        _pair.Step();
        Send(UpdateStart, entities: "a b");
        Send(Update, 50, entities: "a"); // Unit b has died.
        _pair.WaitUntil(() => _shown.Count > 1, "the skip");

        // Playback continues with the last ten snapshots, which take a second.
        Assert.Equal([1, 2, _sent - 9], _shown);
        Assert.Equal(9, Events.EventInQueue);

        // In the skipped part, b is removed without a fight, and a jumps to where it is now.
        Assert.Equal(
            "first WaitingForOpponent start UpdateStart gone b jump a -b in fight Update",
            string.Join(' ', _events)
        );
    }

    [Theory]
    [InlineData(40, 0)] // At the end of the round, 50 snapshots are waiting, which is the limit.
    [InlineData(41, 41)] // One too many: only the last ten and the end are shown.
    public void A_long_backlog_at_the_end_of_a_round_is_also_skipped(int steps, int skipped)
    {
        StartBattle();
        Send(UpdateStart);
        Send(Update);
        _pair.WaitUntil(() => _shown.Count == 2, "the fight");

        int firstShown = _sent + 1 + skipped;
        Send(Update, steps);
        Send(UpdateEnd, 10);
        Send(End);
        _pair.WaitUntil(() => Model.Status.Value == End, "the end");
        Assert.Equal(Enumerable.Range(firstShown, _sent - firstShown + 1), _shown.Skip(2));
    }

    [Theory]
    [InlineData(5, "1 2 3 4 5")]
    [InlineData(6, "6")]
    public void Before_the_fight_only_the_newest_of_many_snapshots_matters(int count, string shown)
    {
        StartBattle();
        Send(WaitingForOpponent, count);
        _pair.Step(5);
        Assert.Equal(shown, string.Join(' ', _shown));
    }

    [Fact]
    public void The_battle_end_is_never_skipped_and_the_result_waits_for_it()
    {
        StartBattle();
        Events.ResultEvent(new() { Status = "Lose" });
        _pair.Step(5);
        Assert.Empty(_battle.Resolve<BattleEnd>().BattleResult);

        Send(WaitingForOpponent, 5);
        Send(End);
        int end = _sent;
        Send(Destroy, 3);
        _pair.Step(2);
        int newest = _sent;
        Assert.Equal([end, newest], _shown); // So many were waiting that the others are skipped.
        Assert.Equal("Lose", _battle.Resolve<BattleEnd>().BattleResult);
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(2, 2)]
    [InlineData(50, 3)]
    public void The_servers_speed_is_clamped_and_applies_only_during_the_fight(int reported, int shown)
    {
        StartBattle();
        Model.Update(CreateSnapshot(UpdateStart, speed: reported));
        Assert.Equal(shown, Speed.PreBattleSpeed.Value);
        Assert.Equal(1, Clock.TimeScale);
        Model.Update(CreateSnapshot(Update, speed: reported));
        Assert.Equal(shown, Clock.TimeScale);
        Model.Update(CreateSnapshot(UpdateEnd, speed: reported));
        Assert.Equal(1, Clock.TimeScale);
    }

    [Theory]
    [InlineData(BattleType.PVE, Prepare, true)]
    [InlineData(BattleType.PVE, Update, false)] // The player returns to a fight, which already has a speed.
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
        Assert.Equal(isRequested, _pair.Log.Exists(line => line.Contains("Send battle_play_speed")));
        Assert.Equal(isRequested ? savedSpeed : 1, Speed.PreBattleSpeed.Value);
        Assert.Equal(1, Speed.CurrentSpeed.Value); // The server has not confirmed it yet.
    }

    [Fact]
    public void Joining_a_running_fight_raises_its_start_events_and_then_only_changes()
    {
        StartBattle();
        _pair
            .GetService<UIMessenger>()
            .Subscribe("BattleNewState", message => _events.Add(string.Join('/', message.Parameters)));

        // The first snapshot raises no events for its units, because "first" contains them.
        Model.Update(CreateSnapshot(Update, "a b"));
        Model.Update(CreateSnapshot(Update, "c a"));
        Model.Update(new() { StepId = 3, status = Update });
        Assert.Equal(
            "first, start, UpdateStart, Update, update/1/3, +c, -b in fight, -c in fight, -a in fight", // round 1 of 3
            string.Join(", ", _events)
        );
    }

    [Theory]
    [InlineData(BattleType.DUEL, "his")]
    [InlineData(BattleType.replay, "mine his")]
    public void The_players_own_emoticons_come_from_the_snapshots_only_in_a_replay(BattleType type, string shown)
    {
        _pair.GetService<EmoticonsStorage>().MuteOpponent(true); // in the previous battle
        StartBattle(type);
        _pair
            .GetService<GameMessenger>()
            .Subscribe<ShowEmoticonsSignal>(signal =>
                _events.Add(string.Join(' ', signal.Emoticons.Select(x => x.Id)))
            );
        Events.Update(
            new()
            {
                status = End,
                Emotions =
                [
                    new() { Id = "mine", OwnerId = _pair.GetService<Player>().ID },
                    new() { Id = "his", OwnerId = -1 },
                ],
            }
        );
        _pair.Step();
        Assert.Equal(shown, _events[^1]);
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

        _pair.Step(2);
        Model.Update(CreateSnapshot(WaitingForOpponent));
        Assert.Equal([2], _shown);
    }

    /// <summary>Without a name from the server, a monster shows its own, but a player never his hero's.</summary>
    [Theory]
    [InlineData("imp.name", 0, "Imp")]
    [InlineData("hero_5.name", 1, "Enemy")] // Only heroes wear gear.
    public void An_unnamed_monster_shows_its_kind_and_an_unnamed_player_shows_Enemy(
        string name,
        int pieceCount,
        string shown
    )
    {
        SourceContent.LoadTexts("en");
        StartBattle(BattleType.DUEL);
        var snapshot = CreateSnapshot(WaitingForOpponent);
        snapshot.entities[0].TeamId = 2;
        snapshot.entities[0].Name = name;
        snapshot.entities[0].VisualItemsData = [.. Enumerable.Range(0, pieceCount).Select(_ => new BattleVisualDto())];
        Model.Update(snapshot);
        Assert.Equal(shown, Model.EnemyName);
    }

    [Theory]
    [InlineData(BattleType.PVE, BattleTeamEnum.TEAM_ONE, "weak", 120 / 400f, 7)] // the boss with the lowest health
    [InlineData(BattleType.CLAN_BOSS, BattleTeamEnum.TEAM_TWO, "boss of the invite", 300 / 400f, 9)] // the first boss
    public void The_bars_show_the_right_boss_and_the_players_own_side(
        BattleType type,
        BattleTeamEnum team,
        string boss,
        float health,
        int ownPower
    )
    {
        StartBattle(type, team);
        Model.Update(CreateSnapshot(Update));
        var snapshot = CreateSnapshot(Update);
        snapshot.PowerTeamOne = 7;
        snapshot.PowerTeamTwo = 9;
        foreach (var (name, currentHealth) in new[] { ("strong", 300), ("weak", 120) })
            snapshot.entities.Add(
                new()
                {
                    Id = name,
                    Name = name,
                    IsBoss = true,
                    Health = currentHealth,
                    HealthMax = 400,
                }
            );
        Model.Update(snapshot);
        Assert.Equal(boss, Model.BossData.Name);
        Assert.Equal(health, Model.BossData.HPInPercents.Value);
        Assert.Equal(ownPower, Model.PlayerPower.Value);
    }
}
