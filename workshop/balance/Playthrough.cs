namespace Korvo.Workshop;

using Korvo.Battle;
using Korvo.Const;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;

/// <summary>
/// A scripted player who takes a new account through the story by the server's rules alone. Before each mission he gets
/// what the tables expect there, and he sees to his quests, citizens and town. He never pauses, but neither does he look
/// ahead, spend a ruby or try a battle before he has it all.
/// </summary>
public sealed class Playthrough : IDisposable
{
    /// <summary>Who needs longer for one mission has met a dead end.</summary>
    static readonly TimeSpan MaxTimePerMission = TimeSpan.FromDays(3);

    /// <summary>In this time he can fight a battle.</summary>
    static readonly TimeSpan LongWait = TimeSpan.FromMinutes(1);

    /// <summary>So much he takes along at least.</summary>
    const int MinFood = 200;

    readonly GameContent _content;
    readonly InProcessServer _server;
    readonly int _player;
    readonly HashSet<string> _known = [];
    int _evenings;

    /// <summary>The evening on which he was last in a labyrinth.</summary>
    int _explored;

    public Playthrough(GameContent content, int seed)
    {
        _content = content;
        _server = new(content: content, isTestRealm: false);
        _server.Game.Random = new(seed);
        _player = _server.Game.GetOrCreateGuest("playthrough");
        _server.Game.RunTurn(_player, turn => turn.Announce(new PlayerArrived()));
        _server.Game.RunTurn(_player, turn => _known.UnionWith(EveningReport.GetPossessions(turn.Account)));
    }

    /// <summary>The way from one victory in the story to the next.</summary>
    /// <param name="Repeats">The battles that were fought on the way, for coins and materials.</param>
    public sealed record Step(string Mission, TimeSpan Time, int Crafts, int Repeats, int Defeats);

    /// <summary>Each leg is played when it is asked for.</summary>
    public IEnumerable<Step> Play() => _content.Rules.Battle.Expectations.Keys.Select(PlayUntilWon);

    /// <summary>How a labyrinth goes with the heroes whom he has now, and enough food. Nothing of it stays.</summary>
    public LabyrinthExplorer.Result SimulateLabyrinth(string labyrinth) =>
        _server.Game.DryRun(
            _player,
            turn =>
            {
                turn.GrantBeyondLimits(ItemType.COIN.Of("food", MinFood));
                return new LabyrinthExplorer(turn).Explore(labyrinth);
            }
        );

    /// <summary>
    /// What an hour of each way to play is worth to him now, in coins; null for those that are not open yet.
    /// </summary>
    public Dictionary<string, double> MeasureHourlyEarnings() =>
        Workshop.HourlyEarnings.Activities.ToDictionary(way => way.Key, way => MeasureOnCopy(way.Value));

    /// <summary>On a copy of his realm.</summary>
    double MeasureOnCopy(Func<HourlyEarnings, double> way)
    {
        using var copy = new InProcessServer(content: _content, isTestRealm: false);
        copy.Time.Advance(_server.Time.Now - copy.Time.Now);
        _server.Store.CopyTo(copy.Store);
        copy.Game.Documents.Evict(_ => true);
        return way(new(copy, _player));
    }

    /// <summary>What comes after the story: he sees to his town until its hall cannot grow any more.</summary>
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

    /// <summary>He plays for so long, and comes back at the same time of the next day.</summary>
    public EveningReport PlayEvening(TimeSpan lasts)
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
            rewards.AddRange(_server.Game.RunTurn(_player, turn => new SimulatedActivities(turn).TakeRewards()));
            errands = _server.Game.RunTurn(_player, turn => new TownPlanner(turn).PrepareFor(mission));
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
                _server.Game.RunTurn(_player, turn => new SimulatedActivities(turn).OpenChests());
            }
        } while (_server.Time.Now - begun < lasts);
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
    /// While his town keeps him waiting, he climbs the tower where he looks strong enough, or else fights for what the
    /// town lacks.
    /// </summary>
    static TimeSpan UseWaitingTime(Turn turn, TownPlanner.Report errands)
    {
        var ventures = new SimulatedActivities(turn);
        if (errands.Wait < LongWait)
            return errands.Wait;
        if (ventures.CanPlayNextFloor)
            return ventures.PlayTowerFloor(ventures.NextFloor);
        return errands.SpareBattle is { } battle ? ventures.PlayMission(turn.Config.GetMission(battle)) : errands.Wait;
    }

    /// <summary>
    /// Between his errands he climbs the tower where he looks strong enough, goes into a labyrinth once a day, and else
    /// into the arena.
    /// </summary>
    TimeSpan PlaySideActivity(Turn turn)
    {
        var ventures = new SimulatedActivities(turn);
        if (turn.Account.Count("food") < MinFood)
            return TimeSpan.Zero;
        if (ventures.CanPlayNextFloor)
            return ventures.PlayTowerFloor(ventures.NextFloor);
        if (_explored == _evenings + 1)
            return ventures.PlayRatedBattle();
        _explored = _evenings + 1;
        return ventures.ExploreLabyrinth();
    }

    /// <summary>The first of the story that he has not won; null when that is over.</summary>
    string FindNextMission(Turn turn) =>
        _content.Rules.Battle.Expectations.Keys.FirstOrDefault(mission =>
            turn.Account.StateOf(mission) != MissionState.Complete
        );

    Step PlayUntilWon(string mission) => PlayUntil(mission, won => won == mission);

    /// <param name="isDone">Is told which battle was just won, if any.</param>
    Step PlayUntil(string mission, Predicate<string> isDone)
    {
        var begun = _server.Time.Now;
        var leg = new Step(mission ?? "the highest town hall", TimeSpan.Zero, 0, 0, 0);
        while (true)
        {
            _server.Game.RunTurn(_player, turn => new SimulatedActivities(turn).TakeRewards());
            var errands = _server.Game.RunTurn(_player, turn => new TownPlanner(turn).PrepareFor(mission));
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
            if (isDone(isWon ? errands.Battle : null))
                return leg;
            if (leg.Time > MaxTimePerMission)
                throw new PlayException(
                    $"A dead end before {leg.Mission}: {leg}. He lacks: {string.Join(", ", errands.Missing)}."
                );
        }
    }

    /// <summary>Leads the battle that he has begun, and lets the server settle it.</summary>
    bool PlayBattle()
    {
        var (isWon, steps) = _server
            .Game.Battles.Of(_player)
            .With(
                _player,
                (battle, side) =>
                {
                    while (battle.Winner == BattleTeamEnum.NONE)
                    {
                        if (battle.Fight == null)
                            battle.Hurry(side);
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
