namespace Korvo.Workshop;

using Korvo.Game.Labyrinth;
using Korvo.LocalServer;
using Korvo.Remote;
using static Korvo.Remote.RemoteEventName;

/// <summary>
/// Plays through a labyrinth by the server's rules. Chooses the cells with the weakest enemies and the first of all
/// offered rewards, and revives dead heroes as long as there is phoenix blood.
/// </summary>
public sealed class LabyrinthExplorer(Turn turn)
{
    /// <summary>The time to move to a cell and use it, without a battle.</summary>
    static readonly TimeSpan CellVisitTime = TimeSpan.FromSeconds(8);

    readonly BattleSimulator _simulator = new(turn.Content);
    readonly LabyrinthRun _run = turn.Account.Labyrinth;
    int _battles;
    int _defeats;
    int _fallenHeroes;
    TimeSpan _time;

    /// <param name="ReachedColumn">The column that the heroes have reached.</param>
    public sealed record Result(
        bool IsExplored,
        int ReachedColumn,
        int Battles,
        int Defeats,
        int FallenHeroes,
        TimeSpan Duration
    );

    public Result Explore(string labyrinth)
    {
        HandlerRegistry.Default.Commands["labyrinth"](turn, [labyrinth]);
        turn.ExecuteRequest(activation_labyrinth, new LabyrinthStartModel { LabyrinthId = labyrinth });
        while (
            _run.Places.Where(cell => cell.State == CellState.Available).MinBy(GetEnemyPower) is { } next
            && EnterCell(next)
        )
            _time += CellVisitTime;
        var last = _run.Places.Find(cell => cell.State == CellState.Current);
        return new(last == _run.Places[^1], last.Column, _battles, _defeats, _fallenHeroes, _time);
    }

    int GetEnemyPower(LabyrinthRunCell cell) => cell.Enemies.Sum(enemy => turn.Content.CreateFighter(enemy, "").Power);

    /// <summary>Moves to a cell and takes what it offers. False if all heroes are dead.</summary>
    bool EnterCell(LabyrinthRunCell cell)
    {
        var moveRequest = new MoveToLabyrynthCellModel { CellId = cell.Id };
        switch (cell.Kind)
        {
            case LayrinthCellType.battle:
                turn.ExecuteRequest(join_labyrinth_battle, moveRequest);
                return FightBattle(cell);
            case LayrinthCellType.unit:
                SendChoice(
                    labyrinth_add_unit,
                    new AddLabyrinthUnitModel { CellId = cell.Id, UnitId = cell.Strangers[0] }
                );
                break;
            case LayrinthCellType.bounty:
                SendChoice(
                    labyrinth_get_bounty,
                    new AddLabyrinthBountyModel { CellId = cell.Id, BountyId = cell.Bounties[0] }
                );
                break;
            case LayrinthCellType.resurrection:
                SendChoice(
                    labyrinth_resurrect_unit,
                    new ResurrectLabyrinthModel { CellId = cell.Id, UnitUid = _run.Squad.MinBy(unit => unit.Health).Id }
                );
                break;
            default:
                turn.ExecuteRequest(
                    cell.Kind switch
                    {
                        LayrinthCellType.reward => labyrinth_get_reward,
                        LayrinthCellType.fountain => labyrinth_fountain,
                        _ => labyrinth_move_to_cell,
                    },
                    moveRequest
                );
                break;
        }
        return true;

        void SendChoice(RemoteEventName name, IRemoteData choice)
        {
            turn.ExecuteRequest(select_labyrinth_cell, moveRequest);
            turn.ExecuteRequest(name, choice);
        }
    }

    bool FightBattle(LabyrinthRunCell cell)
    {
        while (cell.State == CellState.Selected)
        {
            foreach (var fallen in _run.Squad.FindAll(unit => unit.Health == 0))
                if (
                    turn.GetLabyrinthTemplate(_run)
                        .HealCost.TrueForAll(part => turn.Account.CountItems(part.Id) >= part.Value)
                )
                    turn.ExecuteRequest(labyrinth_heal_unit, new HealLabyrinthUnitModel { UnitUid = fallen.Id });
            if (_run.Squad.TrueForAll(unit => unit.Health == 0))
                return false;
            int standingHeroes = _run.Squad.Count(unit => unit.Health > 0);
            var battle = _simulator.Simulate(turn.CreateBattlePlan(cell));
            var outcome = BattleLifecycle.CreateBattleEnded(battle, battle.Sides[0]);
            LabyrinthRequests.OnBattleEnded(turn, outcome);
            _time += SimulatedActivities.BattleOverhead + BattleSimulator.GetDuration(battle);
            _battles++;
            _defeats += outcome.IsWon ? 0 : 1;
            _fallenHeroes += standingHeroes - _run.Squad.Count(unit => unit.Health > 0);
        }
        return true;
    }
}
