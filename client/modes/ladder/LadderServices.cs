namespace Korvo.App;

using Korvo.Game.Controllers;
using Korvo.Game.Ladder;

/// <summary>The project's services for the ladder.</summary>
sealed class LadderServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(58, c => c.Bind<LadderController>().WithInterfaces());
        order.At(81, c => c.Bind<LadderStorage>());
        order.At(126, c => c.Bind<PvPChestNotificationSource>().WithInterfaces());

        order.AtEnd(c => c.Bind<LadderLeague.LadderLeagueFactory>());
        order.AtEnd(c => c.Bind<LeaderboardRow.Factory>());
        order.At(167, c => c.Bind<LeaderboardRowFactory>());
        order.AtEnd(c => c.Bind<LeaderboardCategory.LeaderboardCategoryFactory>());
    }
}
