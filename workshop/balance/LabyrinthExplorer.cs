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
    static readonly TimeSpan Walk = TimeSpan.FromSeconds(8);

    readonly BattleSimulator _balance = new(turn.Content);
    readonly LabyrinthRun _run = turn.Account.Labyrinth;
    int _battles;
    int _defeats;
    int _fallen;
    TimeSpan _time;

    /// <param name="Columns">The column that the heroes have reached.</param>
    public sealed record Result(bool IsExplored, int Columns, int Battles, int Defeats, int Fallen, TimeSpan Lasted);

    public Result Explore(string labyrinth)
    {
        HandlerRegistry.Default.Commands["labyrinth"](turn, [labyrinth]);
        turn.ExecuteRequest(activation_labyrinth, new LabyrinthStartModel { LabyrinthId = labyrinth });
        while (
            _run.Places.Where(place => place.State == CellState.Available).MinBy(GetEnemyPower) is { } next
            && EnterCell(next)
        )
            _time += Walk;
        var last = _run.Places.Find(place => place.State == CellState.Current);
        return new(last == _run.Places[^1], last.Column, _battles, _defeats, _fallen, _time);
    }

    int GetEnemyPower(LabyrinthRunCell place) =>
        place.Enemies.Sum(enemy => turn.Content.CreateFighter(enemy, "").Power);

    /// <summary>Moves to a cell and takes what it offers. False if all heroes are dead.</summary>
    bool EnterCell(LabyrinthRunCell place)
    {
        var there = new MoveToLabyrynthCellModel { CellId = place.Id };
        switch (place.Kind)
        {
            case LayrinthCellType.battle:
                turn.ExecuteRequest(join_labyrinth_battle, there);
                return FightBattle(place);
            case LayrinthCellType.unit:
                Choose(
                    labyrinth_add_unit,
                    new AddLabyrinthUnitModel { CellId = place.Id, UnitId = place.Strangers[0] }
                );
                break;
            case LayrinthCellType.bounty:
                Choose(
                    labyrinth_get_bounty,
                    new AddLabyrinthBountyModel { CellId = place.Id, BountyId = place.Bounties[0] }
                );
                break;
            case LayrinthCellType.resurrection:
                Choose(
                    labyrinth_resurrect_unit,
                    new ResurrectLabyrinthModel
                    {
                        CellId = place.Id,
                        UnitUid = _run.Squad.MinBy(unit => unit.Health).Id,
                    }
                );
                break;
            default:
                turn.ExecuteRequest(
                    place.Kind switch
                    {
                        LayrinthCellType.reward => labyrinth_get_reward,
                        LayrinthCellType.fountain => labyrinth_fountain,
                        _ => labyrinth_move_to_cell,
                    },
                    there
                );
                break;
        }
        return true;

        void Choose(RemoteEventName name, IRemoteData choice)
        {
            turn.ExecuteRequest(select_labyrinth_cell, there);
            turn.ExecuteRequest(name, choice);
        }
    }

    bool FightBattle(LabyrinthRunCell place)
    {
        while (place.State == CellState.Selected)
        {
            foreach (var fallen in _run.Squad.FindAll(unit => unit.Health == 0))
                if (
                    turn.GetLabyrinthTemplate(_run)
                        .HealCost.TrueForAll(part => turn.Account.CountItems(part.Id) >= part.Value)
                )
                    turn.ExecuteRequest(labyrinth_heal_unit, new HealLabyrinthUnitModel { UnitUid = fallen.Id });
            if (_run.Squad.TrueForAll(unit => unit.Health == 0))
                return false;
            int stood = _run.Squad.Count(unit => unit.Health > 0);
            var battle = _balance.Simulate(turn.CreateBattlePlan(place));
            var outcome = BattleLifecycle.CreateBattleEnded(battle, battle.Sides[0]);
            LabyrinthRequests.OnBattleEnded(turn, outcome);
            _time += SimulatedActivities.BattleOverhead + BattleSimulator.GetDuration(battle);
            _battles++;
            _defeats += outcome.IsWon ? 0 : 1;
            _fallen += stood - _run.Squad.Count(unit => unit.Health > 0);
        }
        return true;
    }
}
