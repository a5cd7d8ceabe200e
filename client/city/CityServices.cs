namespace Korvo.App;

using Citizens;
using DailyMissions;
using Korvo.Core;
using Korvo.Game.City;
using Korvo.Game.DTO;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.Game.SmallQuests;
using Korvo.Game.Technology;

/// <summary>The project's services for the city.</summary>
sealed class CityServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(10, c => c.Bind<SpecialReactiveProperty<CityPivotsData>>(_ => new()).Lazy());
        order.At(49, c => c.Bind<BuildingRewardItemFactory>());
        order.At(70, c => c.Bind<PlayerHouses>().WithInterfaces().Cached());
        order.At(79, c => c.Bind<TechnologyStorage>());
        order.At(96, c => c.Bind<ItemRequestsStorage>());
        order.At(111, c => c.Bind<CitizensStorage>().WithInterfaces());
        order.At(125, c => c.Bind<DailyMissionChestNotificationSource>().WithInterfaces());
        order.At(143, c => c.Bind<ItemRequestsController>().WithInterfaces());
        order.At(148, c => c.Bind<DailyMissionsController>().WithInterfaces());
        order.At(149, c => c.Bind<SmallQuestsController>().WithInterfaces());
        order.At(196, c => c.Bind<PlayerHouses>("Public").Cached());

        order.At(185, c => c.Bind<DailyMissionsActivitiesSource>().WithInterfaces());

        order.AtEnd(c => c.Bind<DailyMissionEntity.Factory>());
        order.AtEnd(c => c.Bind<DailyMissionActivity.Factory>());
        order.AtEnd(c => c.Bind<SmallQuestEntity.Factory>());
        order.AtEnd(c => c.Bind<ExtractedResource.Factory>());
        order.AtEnd(c => c.Bind<CityHouse.Factory>());
        order.AtEnd(c => c.Bind<NextLevelMasterEntity.Factory>());
        order.AtEnd(c => c.Bind<CitizenUnit.Factory>());
        order.AtEnd(c => c.Bind<ItemRequest.Factory>());
    }
}
