namespace Korvo.Tests.Server;

using Korvo.Game.Labyrinth;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Remote.RemoteData;

/// <summary>Moves the attacker to the right type of cell, and gives him everything that he needs there.</summary>
static class LabyrinthRequestSetup
{
    public static readonly Dictionary<RemoteEventName, Func<Turn, IRemoteData>> All = new()
    {
        [RemoteEventName.activation_labyrinth] = turn =>
        {
            HandlerRegistry.Default.Commands["labyrinth"](turn, []);
            return new LabyrinthStartModel { LabyrinthId = "labyrinth_1" };
        },
        [RemoteEventName.labyrinth_move_to_cell] = turn =>
            CreateMoveRequest(PrepareCell(turn, LayrinthCellType.free, CellState.Available)),
        [RemoteEventName.labyrinth_get_reward] = turn =>
            CreateMoveRequest(PrepareCell(turn, LayrinthCellType.reward, CellState.Available)),
        [RemoteEventName.labyrinth_fountain] = turn =>
            CreateMoveRequest(PrepareCell(turn, LayrinthCellType.fountain, CellState.Available)),
        [RemoteEventName.join_labyrinth_battle] = turn =>
            CreateMoveRequest(PrepareCell(turn, LayrinthCellType.battle, CellState.Available)),
        [RemoteEventName.select_labyrinth_cell] = turn =>
            CreateMoveRequest(PrepareCell(turn, LayrinthCellType.unit, CellState.Available)),
        [RemoteEventName.try_battle_labyrinth_start] = turn => new TryBattleStartData
        {
            MissionId = PrepareCell(turn, LayrinthCellType.battle, CellState.Selected).Id,
        },
        [RemoteEventName.labyrinth_add_unit] = turn =>
            PrepareCell(turn, LayrinthCellType.unit, CellState.Selected) is var tent
                ? new AddLabyrinthUnitModel { CellId = tent.Id, UnitId = tent.Strangers[0] }
                : null,
        [RemoteEventName.labyrinth_get_bounty] = turn =>
            PrepareCell(turn, LayrinthCellType.bounty, CellState.Selected) is var relic
                ? new AddLabyrinthBountyModel { CellId = relic.Id, BountyId = relic.Bounties[0] }
                : null,
        [RemoteEventName.labyrinth_resurrect_unit] = turn => new ResurrectLabyrinthModel
        {
            CellId = PrepareCell(turn, LayrinthCellType.resurrection, CellState.Selected).Id,
            UnitUid = turn.Account.Labyrinth.Squad[0].Id,
        },
        [RemoteEventName.labyrinth_heal_unit] = turn =>
        {
            PrepareCell(turn, LayrinthCellType.free, CellState.Available);
            turn.GrantBeyondLimits(ItemType.COIN.Of("blood", 3));
            turn.Account.Labyrinth.Squad[0].Health = 0;
            return new HealLabyrinthUnitModel { UnitUid = turn.Account.Labyrinth.Squad[0].Id };
        },
    };

    static MoveToLabyrynthCellModel CreateMoveRequest(LabyrinthRunCell place) => new() { CellId = place.Id };

    static LabyrinthRunCell PrepareCell(Turn turn, LayrinthCellType kind, CellState state)
    {
        HandlerRegistry.Default.Commands["labyrinth"](turn, []);
        turn.ExecuteRequest(
            RemoteEventName.activation_labyrinth,
            new LabyrinthStartModel { LabyrinthId = "labyrinth_1" }
        );
        var place = turn.Account.Labyrinth.Places.Find(place => place.Kind == kind);
        place.State = state;
        return place;
    }
}
