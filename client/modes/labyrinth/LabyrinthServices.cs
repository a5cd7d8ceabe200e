/*
 * Registers the labyrinth's services: four take numbered places in the given order, while the
 * nested factories that build runs, units, bounties, missions and cells are added at its end.
 */
namespace Korvo.App;

using Korvo.Core;
using Korvo.Game.Labyrinth;

/// <summary>The project's services for the labyrinth.</summary>
sealed class LabyrinthServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.AddAt(186, c => c.Bind<LabyrinthActivitySource>().WithInterfaces());
        order.AddAt(190, c => c.Bind<LabyrinthFactory>());
        order.AddAt(191, c => c.Bind<LabyrinthController>().WithInterfaces());
        // Built by a lambda with no arguments, so the property starts without a constructor being
        // passed in.
        order.AddAt(192, c => c.Bind<SpecialReactiveProperty<LabyrinthConstructor>>(_ => new()).WithInterfaces());

        order.AddLast(c => c.Bind<LabyrinthEntity.Factory>());
        order.AddLast(c => c.Bind<LabyrinthUnit.Factory>());
        order.AddLast(c => c.Bind<BountyEntity.Factory>());
        order.AddLast(c => c.Bind<LabyrinthMission.Factory>());
        order.AddLast(c => c.Bind<LabyrinthActivity.Factory>());
        // LabyrinthFactory takes these eight cell factories in its constructor. A new cell class
        // needs a binding here and a case in CreateCell, whose default would otherwise make a free
        // cell.
        order.AddLast(c => c.Bind<EmptyLabyrinthCell.Factory>());
        order.AddLast(c => c.Bind<FreeLabyrinthCell.Factory>());
        order.AddLast(c => c.Bind<BattleLabyrinthCell.Factory>());
        order.AddLast(c => c.Bind<RelicLabyrinthCell.Factory>());
        order.AddLast(c => c.Bind<RewardLabyrinthCell.Factory>());
        order.AddLast(c => c.Bind<ResurrectLabyrinthCell.Factory>());
        order.AddLast(c => c.Bind<SquadLabyrinthCell.Factory>());
        order.AddLast(c => c.Bind<FountainLabyrinthCell.Factory>());
    }
}
