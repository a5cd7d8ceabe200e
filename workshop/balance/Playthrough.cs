namespace Korvo.Workshop;

using Korvo.Battle;
using Korvo.Const;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;

/// <summary>
/// Simulates a player who takes a new account through the story, by the server's rules alone. Before each mission he
/// gets the heroes and gear that the tables expect, and he takes care of quests, citizens and the town. He never
/// pauses, but he does not plan ahead, spend gems, or start a mission before he is ready.
/// </summary>
public sealed class Playthrough : IDisposable
{
    /// <summary>The longest time for one mission. If it is exceeded, the player is treated as stuck.</summary>
    static readonly TimeSpan MaxTimePerMission = TimeSpan.FromDays(3);

    /// <summary>A wait that is long enough for a battle in the meantime.</summary>
    static readonly TimeSpan LongWait = TimeSpan.FromMinutes(1);

    /// <summary>The food that the player needs before he starts a side activity.</summary>
    const int MinFood = 200;

    readonly GameContent _content;
    readonly InProcessServer _server;
    readonly int _player;
    readonly HashSet<string> _knownPossessions = [];
    int _eveningCount;

    /// <summary>The evening of the last visit to a labyrinth.</summary>
    int _lastLabyrinthEvening;

    public Playthrough(GameContent content, int seed)
    {
        _content = content;
        _server = new(content: content, isTestRealm: false);
        _server.Game.Random = new(seed);
        _player = _server.Game.GetOrCreateGuest("playthrough");
        _server.Game.RunTurn(_player, turn => turn.Publish(new PlayerSignedIn()));
        _server.Game.RunTurn(_player, turn => _knownPossessions.UnionWith(EveningReport.GetPossessions(turn.Account)));
    }

    /// <summary>What the player did between two victories in the story.</summary>
    /// <param name="OtherBattles">The number of other battles, which were fought for coins and materials.</param>
    public sealed record MissionReport(string Mission, TimeSpan Time, int Crafts, int OtherBattles, int Defeats);

    /// <summary>
    /// Plays through the story, with a report for each mission. Each mission is only played when the caller reads its
    /// report.
    /// </summary>
    public IEnumerable<MissionReport> PlayStory() => _content.Tables.Battle.Expectations.Keys.Select(PlayUntilWon);

    /// <summary>Explores a labyrinth with the current heroes and enough food, and then undoes all changes.</summary>
    public LabyrinthExplorer.Result SimulateLabyrinth(string labyrinth) =>
        _server.Game.DryRun(
            _player,
            turn =>
            {
                turn.GrantBeyondLimits(ItemType.COIN.Of("food", MinFood));
                return new LabyrinthExplorer(turn).Explore(labyrinth);
            }
        );

    /// <summary>What an hour of each activity is worth to the player now, in coins.</summary>
    public Dictionary<string, double> MeasureHourlyEarnings() =>
        Workshop.HourlyEarnings.Activities.ToDictionary(
            activity => activity.Key,
            activity => MeasureOnCopy(activity.Value)
        );

    /// <summary>Measures an activity on a copy of the server's data, so that the player stays unchanged.</summary>
    double MeasureOnCopy(Func<HourlyEarnings, double> activity)
    {
        using var copy = new InProcessServer(content: _content, isTestRealm: false);
        copy.Time.Advance(_server.Time.Now - copy.Time.Now);
        _server.Store.CopyTo(copy.Store);
        copy.Game.Documents.Evict(_ => true);
        return activity(new(copy, _player));
    }

    /// <summary>Continues after the story, until the town hall has its highest level.</summary>
    public MissionReport PlayUntilMaxTownHall()
    {
        int maxLevel = _content
            .Config.HouseUpgrades.Where(level => level.Type == HousesConst.TOWN_HALL_HOUSE)
            .Max(level => level.Level);
        var maxTownHall = ItemType.BUILD.Of(HousesConst.TOWN_HALL_HOUSE, maxLevel);
        return PlayUntil(mission: null, isFinished: _ => HasMaxTownHall());

        bool HasMaxTownHall() => _server.Game.RunTurn(_player, turn => turn.Account.Meets(maxTownHall));
    }

    /// <summary>Plays for this long, and then skips to the same time of the next day.</summary>
    public EveningReport PlayEvening(TimeSpan duration)
    {
        var startTime = _server.Time.Now;
        long coinsBefore = _server.Game.RunTurn(_player, GetEarnedCoins);
        int crafts = 0;
        int battles = 0;
        List<string> rewards = [];
        TownPlanner.Plan plan;
        string mission;
        do
        {
            mission = _server.Game.RunTurn(_player, FindNextMission);
            bool isStoryOver = mission == null;
            rewards.AddRange(
                _server.Game.RunTurn(_player, turn => new SimulatedActivities(turn).CollectQuestRewards())
            );
            plan = _server.Game.RunTurn(_player, turn => new TownPlanner(turn).PrepareForMission(mission));
            crafts += plan.StartedCrafts;

            if (plan.StartedMission != null)
            {
                bool isWon = PlayBattle();
                if (isWon)
                    battles++;
            }
            else if (isStoryOver)
                _server.Time.Advance(plan.WaitTime);
            else
                _server.Time.Advance(_server.Game.RunTurn(_player, turn => UseWaitingTime(turn, plan)));

            if (isStoryOver)
            {
                _server.Time.Advance(_server.Game.RunTurn(_player, PlaySideActivity));
                _server.Game.RunTurn(_player, turn => new SimulatedActivities(turn).OpenBattleChests());
            }
        } while (_server.Time.Now - startTime < duration);

        _eveningCount++;
        var report = _server.Game.RunTurn(
            _player,
            turn =>
                EveningReport.Create(
                    turn,
                    _eveningCount,
                    mission,
                    crafts,
                    battles,
                    GetEarnedCoins(turn) - coinsBefore,
                    rewards,
                    _knownPossessions,
                    plan
                )
        );
        _server.Time.Advance(startTime.AddDays(1) - _server.Time.Now);
        return report;

        static long GetEarnedCoins(Turn turn) => turn.Account.Counts.GetValueOrDefault("earned");
    }

    /// <summary>
    /// Uses the time in which the town has nothing to do: plays the next tower floor if it looks easy enough, or else a
    /// battle for missing materials. Returns the time spent.
    /// </summary>
    static TimeSpan UseWaitingTime(Turn turn, TownPlanner.Plan plan)
    {
        if (plan.WaitTime < LongWait)
            return plan.WaitTime;

        var activities = new SimulatedActivities(turn);
        if (activities.CanPlayNextFloor)
            return activities.PlayTowerFloor(activities.NextFloor);
        if (plan.FallbackMission != null)
            return activities.PlayMission(turn.Config.GetMission(plan.FallbackMission));
        return plan.WaitTime;
    }

    /// <summary>
    /// Plays the next tower floor if it looks easy enough, or else a labyrinth once per evening, or else a rated
    /// battle. Returns the time spent.
    /// </summary>
    TimeSpan PlaySideActivity(Turn turn)
    {
        if (turn.Account.CountItems("food") < MinFood)
            return TimeSpan.Zero;

        var activities = new SimulatedActivities(turn);
        if (activities.CanPlayNextFloor)
            return activities.PlayTowerFloor(activities.NextFloor);

        int evening = _eveningCount + 1;
        if (_lastLabyrinthEvening == evening)
            return activities.PlayRatedBattle();

        _lastLabyrinthEvening = evening;
        return activities.ExploreLabyrinth();
    }

    /// <summary>The first story mission that the player has not won; null after the story.</summary>
    string FindNextMission(Turn turn) =>
        _content.Tables.Battle.Expectations.Keys.FirstOrDefault(mission =>
            turn.Account.GetMissionState(mission) != MissionState.Complete
        );

    MissionReport PlayUntilWon(string mission) => PlayUntil(mission, won => won == mission);

    /// <param name="mission">The mission to prepare for; null after the story.</param>
    /// <param name="isFinished">Called after each step, with the battle that was just won, or null.</param>
    MissionReport PlayUntil(string mission, Predicate<string> isFinished)
    {
        var startTime = _server.Time.Now;
        var report = new MissionReport(
            mission ?? "the highest town hall",
            TimeSpan.Zero,
            Crafts: 0,
            OtherBattles: 0,
            Defeats: 0
        );
        while (true)
        {
            _server.Game.RunTurn(_player, turn => new SimulatedActivities(turn).CollectQuestRewards());
            var plan = _server.Game.RunTurn(_player, turn => new TownPlanner(turn).PrepareForMission(mission));

            bool hasBattle = plan.StartedMission != null;
            bool isWon = false;
            if (hasBattle)
                isWon = PlayBattle();
            else
                _server.Time.Advance(plan.WaitTime);

            bool isOtherBattle = hasBattle && plan.StartedMission != mission;
            bool isLost = hasBattle && !isWon;
            report = report with
            {
                Time = _server.Time.Now - startTime,
                Crafts = report.Crafts + plan.StartedCrafts,
                OtherBattles = report.OtherBattles + (isOtherBattle ? 1 : 0),
                Defeats = report.Defeats + (isLost ? 1 : 0),
            };
            if (isFinished(isWon ? plan.StartedMission : null))
                return report;
            if (report.Time > MaxTimePerMission)
                throw new PlayException(
                    $"The player is stuck before {report.Mission}: {report}. Missing: {string.Join(", ", plan.MissingIds)}."
                );
        }
    }

    /// <summary>Plays the battle that the player has started, and lets the server process its result.</summary>
    bool PlayBattle()
    {
        var (isWon, steps) = _server
            .Game.Battles.FindCurrentBattle(_player)
            .Execute(
                _player,
                (battle, side) =>
                {
                    while (battle.Winner == BattleTeamEnum.NONE)
                    {
                        if (battle.Fight == null)
                            battle.PlaceAutomatically(side);
                        battle.Step();
                    }
                    return (battle.Winner == side.Team, battle.StepId);
                }
            );
        _server.Step(
            SimulatedActivities.BattleOverhead + TimeSpan.FromSeconds(steps) / LocalServer.Fight.StepsPerSecond
        );
        return isWon;
    }

    public void Dispose() => _server.Dispose();
}
