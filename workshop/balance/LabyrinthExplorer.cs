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
        // The command opens this labyrinth, even if another one would be next. The request starts the run.
        HandlerRegistry.Default.Commands["labyrinth"](turn, [labyrinth]);
        turn.ExecuteRequest(activation_labyrinth, new LabyrinthStartModel { LabyrinthId = labyrinth });

        while (true)
        {
            var next = FindNextCell();
            bool canContinue = next != null && EnterCell(next);
            if (!canContinue)
                break;
            _time += CellVisitTime;
        }

        var reachedCell = _run.Places.Find(cell => cell.State == CellState.Current);
        var lastChest = _run.Places[^1];
        return new(IsExplored: reachedCell == lastChest, reachedCell.Column, _battles, _defeats, _fallenHeroes, _time);
    }

    /// <summary>The reachable cell with the weakest enemies; null at the end of the labyrinth.</summary>
    LabyrinthRunCell FindNextCell() =>
        _run.Places.Where(cell => cell.State == CellState.Available).MinBy(GetEnemyPower);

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

    /// <summary>Repeats the battle of a cell until it is won. False if all heroes are dead.</summary>
    bool FightBattle(LabyrinthRunCell cell)
    {
        while (cell.State == CellState.Selected)
        {
            ReviveHeroes();
            int livingBefore = CountLivingHeroes();
            if (livingBefore == 0)
                return false;

            var battle = _simulator.Simulate(turn.CreateBattlePlan(cell));
            var outcome = BattleLifecycle.CreateBattleEnded(battle, battle.Sides[0]);
            LabyrinthRequests.OnBattleEnded(turn, outcome);

            _time += SimulatedActivities.BattleOverhead + BattleSimulator.GetDuration(battle);
            _battles++;
            if (!outcome.IsWon)
                _defeats++;
            _fallenHeroes += livingBefore - CountLivingHeroes();
        }
        return true;

        int CountLivingHeroes() => _run.Squad.Count(unit => unit.Health > 0);
    }

    /// <summary>Revives dead heroes, as long as the player can pay for it.</summary>
    void ReviveHeroes()
    {
        var price = turn.GetLabyrinthTemplate(_run).HealCost;
        foreach (var dead in _run.Squad.FindAll(unit => unit.Health == 0))
            if (price.TrueForAll(part => turn.Account.CountItems(part.Id) >= part.Value))
                turn.ExecuteRequest(labyrinth_heal_unit, new HealLabyrinthUnitModel { UnitUid = dead.Id });
    }
}
