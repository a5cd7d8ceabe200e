namespace Korvo.App;

using Korvo.Core;
using Korvo.Game.Labyrinth;

/// <summary>The project's services for the labyrinth.</summary>
sealed class LabyrinthServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(186, c => c.Bind<LabyrinthActivitySource>().WithInterfaces());
        order.At(190, c => c.Bind<LabyrinthFactory>());
        order.At(191, c => c.Bind<LabyrinthController>().WithInterfaces());
        order.At(192, c => c.Bind<SpecialReactiveProperty<LabyrinthConstructor>>(_ => new()).WithInterfaces());

        order.AtEnd(c => c.Bind<LabyrinthEntity.Factory>());
        order.AtEnd(c => c.Bind<LabyrinthUnit.Factory>());
        order.AtEnd(c => c.Bind<BountyEntity.Factory>());
        order.AtEnd(c => c.Bind<LabyrinthMission.Factory>());
        order.AtEnd(c => c.Bind<LabyrinthActivity.Factory>());
        order.AtEnd(c => c.Bind<EmptyLabyrinthCell.Factory>());
        order.AtEnd(c => c.Bind<FreeLabyrinthCell.Factory>());
        order.AtEnd(c => c.Bind<BattleLabyrinthCell.Factory>());
        order.AtEnd(c => c.Bind<RelicLabyrinthCell.Factory>());
        order.AtEnd(c => c.Bind<RewardLabyrinthCell.Factory>());
        order.AtEnd(c => c.Bind<ResurrectLabyrinthCell.Factory>());
        order.AtEnd(c => c.Bind<SquadLabyrinthCell.Factory>());
        order.AtEnd(c => c.Bind<FountainLabyrinthCell.Factory>());
    }
}
