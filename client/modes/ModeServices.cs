namespace Korvo.App;

using Korvo.Game.Ladder;
using Korvo.Game.Player;
using Korvo.GrindBattles;

/// <summary>The project's services for ladder, tower, labyrinth and expeditions.</summary>
sealed class ModeServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(58, c => c.Bind<LadderController>());
        order.At(77, c => c.Bind<GrindBattlesStorage>());
        order.At(81, c => c.Bind<LadderStorage>());

        order.AtEnd(c => c.Bind<FastGrindLogic>());
        order.AtEnd(c => c.Bind<LadderLeague.Factory>());
        order.AtEnd(c => c.Bind<LeaderboardCategory.LeaderboardCategoryFactory>());
    }
}
