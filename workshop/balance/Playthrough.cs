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
    /// <summary>If one mission takes longer, the player is stuck.</summary>
    static readonly TimeSpan MaxTimePerMission = TimeSpan.FromDays(3);

    /// <summary>A wait that is long enough for a battle in the meantime.</summary>
    static readonly TimeSpan LongWait = TimeSpan.FromMinutes(1);

    /// <summary>The food that the player needs before he starts a side activity.</summary>
    const int MinFood = 200;

    readonly GameContent _content;
    readonly InProcessServer _server;
    readonly int _player;
    readonly HashSet<string> _known = [];
    int _evenings;

    /// <summary>The evening of the last visit to a labyrinth.</summary>
    int _explored;

    public Playthrough(GameContent content, int seed)
    {
        _content = content;
        _server = new(content: content, isTestRealm: false);
        _server.Game.Random = new(seed);
        _player = _server.Game.GetOrCreateGuest("playthrough");
        _server.Game.RunTurn(_player, turn => turn.Publish(new PlayerArrived()));
        _server.Game.RunTurn(_player, turn => _known.UnionWith(EveningReport.GetPossessions(turn.Account)));
    }

    /// <summary>What the player did between two victories in the story.</summary>
    /// <param name="Repeats">The number of other battles, which were fought for coins and materials.</param>
    public sealed record Step(string Mission, TimeSpan Time, int Crafts, int Repeats, int Defeats);

    /// <summary>Plays through the story. Each step is only played when the caller reads it.</summary>
    public IEnumerable<Step> Play() => _content.Rules.Battle.Expectations.Keys.Select(PlayUntilWon);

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
        Workshop.HourlyEarnings.Activities.ToDictionary(way => way.Key, way => MeasureOnCopy(way.Value));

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
    public Step MaxOutTownHall()
    {
        int highest = _content
            .Config.HouseUpgrades.Where(level => level.Type == HousesConst.TOWN_HALL_HOUSE)
            .Max(level => level.Level);
        return PlayUntil(
            null,
            _ =>
                _server.Game.RunTurn(
                    _player,
                    turn => turn.Account.Meets(ItemType.BUILD.Of(HousesConst.TOWN_HALL_HOUSE, highest))
                )
        );
    }

    /// <summary>Plays for this long, and then skips to the same time of the next day.</summary>
    public EveningReport PlayEvening(TimeSpan duration)
    {
        var begun = _server.Time.Now;
        long earned = _server.Game.RunTurn(_player, Earned);
        int crafts = 0;
        int battles = 0;
        List<string> rewards = [];
        TownPlanner.Report errands;
        string mission;
        do
        {
            mission = _server.Game.RunTurn(_player, FindNextMission);
            rewards.AddRange(
                _server.Game.RunTurn(_player, turn => new SimulatedActivities(turn).CollectQuestRewards())
            );
            errands = _server.Game.RunTurn(_player, turn => new TownPlanner(turn).PrepareForMission(mission));
            crafts += errands.Crafts;
            if (errands.Battle != null)
                battles += PlayBattle() ? 1 : 0;
            else
                _server.Time.Advance(
                    mission == null
                        ? errands.Wait
                        : _server.Game.RunTurn(_player, turn => UseWaitingTime(turn, errands))
                );
            if (mission == null)
            {
                _server.Time.Advance(_server.Game.RunTurn(_player, PlaySideActivity));
                _server.Game.RunTurn(_player, turn => new SimulatedActivities(turn).OpenBattleChests());
            }
        } while (_server.Time.Now - begun < duration);
        _evenings++;
        var diary = _server.Game.RunTurn(
            _player,
            turn =>
                EveningReport.Create(
                    turn,
                    _evenings,
                    mission,
                    crafts,
                    battles,
                    Earned(turn) - earned,
                    rewards,
                    _known,
                    errands
                )
        );
        _server.Time.Advance(begun.AddDays(1) - _server.Time.Now);
        return diary;

        static long Earned(Turn turn) => turn.Account.Counts.GetValueOrDefault("earned");
    }

    /// <summary>
    /// Uses the time in which the town has nothing to do: plays the next tower floor if it looks easy enough, or else a
    /// battle for missing materials. Returns the time spent.
    /// </summary>
    static TimeSpan UseWaitingTime(Turn turn, TownPlanner.Report plan)
    {
        var ventures = new SimulatedActivities(turn);
        if (plan.Wait < LongWait)
            return plan.Wait;
        if (ventures.CanPlayNextFloor)
            return ventures.PlayTowerFloor(ventures.NextFloor);
        return plan.SpareBattle is { } battle ? ventures.PlayMission(turn.Config.GetMission(battle)) : plan.Wait;
    }

    /// <summary>
    /// Plays the next tower floor if it looks easy enough, or else a labyrinth once per evening, or else a rated
    /// battle. Returns the time spent.
    /// </summary>
    TimeSpan PlaySideActivity(Turn turn)
    {
        var ventures = new SimulatedActivities(turn);
        if (turn.Account.CountItems("food") < MinFood)
            return TimeSpan.Zero;
        if (ventures.CanPlayNextFloor)
            return ventures.PlayTowerFloor(ventures.NextFloor);
        if (_explored == _evenings + 1)
            return ventures.PlayRatedBattle();
        _explored = _evenings + 1;
        return ventures.ExploreLabyrinth();
    }

    /// <summary>The first story mission that the player has not won; null after the story.</summary>
    string FindNextMission(Turn turn) =>
        _content.Rules.Battle.Expectations.Keys.FirstOrDefault(mission =>
            turn.Account.GetMissionState(mission) != MissionState.Complete
        );

    Step PlayUntilWon(string mission) => PlayUntil(mission, won => won == mission);

    /// <param name="isFinished">Called after each step, with the battle that was just won, or null.</param>
    Step PlayUntil(string mission, Predicate<string> isFinished)
    {
        var begun = _server.Time.Now;
        var leg = new Step(mission ?? "the highest town hall", TimeSpan.Zero, 0, 0, 0);
        while (true)
        {
            _server.Game.RunTurn(_player, turn => new SimulatedActivities(turn).CollectQuestRewards());
            var errands = _server.Game.RunTurn(_player, turn => new TownPlanner(turn).PrepareForMission(mission));
            if (errands.Battle == null)
                _server.Time.Advance(errands.Wait);
            bool isWon = errands.Battle != null && PlayBattle();
            leg = leg with
            {
                Time = _server.Time.Now - begun,
                Crafts = leg.Crafts + errands.Crafts,
                Repeats = leg.Repeats + (errands.Battle == null || errands.Battle == mission ? 0 : 1),
                Defeats = leg.Defeats + (errands.Battle == null || isWon ? 0 : 1),
            };
            if (isFinished(isWon ? errands.Battle : null))
                return leg;
            if (leg.Time > MaxTimePerMission)
                throw new PlayException(
                    $"A dead end before {leg.Mission}: {leg}. He lacks: {string.Join(", ", errands.Missing)}."
                );
        }
    }

    /// <summary>Plays the battle that the player has started, and lets the server process its result.</summary>
    bool PlayBattle()
    {
        var (isWon, steps) = _server
            .Game.Battles.FindBattle(_player)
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
