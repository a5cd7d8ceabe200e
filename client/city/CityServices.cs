/*
 * Registers the city's storages, controllers, notification and activity sources, and entity
 * factories with the service order of the whole project. The number passed to AddAt is a place
 * among the services of all subsystems, so changing one can move a service past another that it
 * relies on. Here the data holders at 70 to 111 come before the controllers at 143 to 149.
 */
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
        // Lower numbers are initialized and updated first, together with the services of all other subsystems.
        order.AddAt(10, c => c.Bind<SpecialReactiveProperty<CityPivotsData>>(_ => new()).Lazy());
        order.AddAt(49, c => c.Bind<BuildingRewardItemFactory>());
        order.AddAt(70, c => c.Bind<PlayerHouses>().WithInterfaces().WithOwnInstance());
        order.AddAt(79, c => c.Bind<TechnologyStorage>());
        order.AddAt(96, c => c.Bind<ItemRequestsStorage>());
        order.AddAt(111, c => c.Bind<CitizensStorage>().WithInterfaces());
        order.AddAt(125, c => c.Bind<DailyMissionChestNotificationSource>().WithInterfaces());
        order.AddAt(143, c => c.Bind<ItemRequestsController>().WithInterfaces());
        order.AddAt(148, c => c.Bind<DailyMissionsController>().WithInterfaces());
        order.AddAt(149, c => c.Bind<SmallQuestsController>().WithInterfaces());
        // Comes after DailyMissionsController at 148, so the controller is initialized before this
        // source subscribes to its update event.
        order.AddAt(185, c => c.Bind<DailyMissionsActivitiesSource>().WithInterfaces());
        // The name separates this binding from the unnamed one at 70, so another player's city
        // fills its own AllHouses list.
        order.AddAt(196, c => c.Bind<PlayerHouses>("Public").WithOwnInstance()); // the buildings of other players

        // The order of these does not matter.
        order.AddLast(c => c.Bind<DailyMissionEntity.Factory>());
        order.AddLast(c => c.Bind<DailyMissionActivity.Factory>());
        order.AddLast(c => c.Bind<SmallQuestEntity.Factory>());
        order.AddLast(c => c.Bind<ExtractedResource.Factory>());
        order.AddLast(c => c.Bind<CityHouse.Factory>());
        order.AddLast(c => c.Bind<NextLevelMasterEntity.Factory>());
        order.AddLast(c => c.Bind<CitizenUnit.Factory>());
        order.AddLast(c => c.Bind<ItemRequest.Factory>());
    }
}
