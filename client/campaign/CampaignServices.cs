namespace Korvo.App;

using Korvo.Game.Player;
using Korvo.UI;

/// <summary>The project's services for the campaign, its map and its dialogues.</summary>
sealed class CampaignServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        // Lower numbers are initialized and updated first, together with the services of all other subsystems.
        order.AddAt(71, c => c.Bind<ActivityStorage>().WithInterfaces());
        order.AddAt(80, c => c.Bind<CampaignStorage>().WithInterfaces());
        order.AddAt(136, c => c.Bind<DialogController>().WithInterfaces());
        order.AddAt(183, c => c.Bind<StaticActivitiesSource>().WithInterfaces());
        order.AddAt(184, c => c.Bind<InGameEventActivitiesSource>().WithInterfaces());

        // The order of these does not matter.
        order.AddLast(c => c.Bind<MissionContext>());
        order.AddLast(c => c.Bind<MapRegion.Factory>());
        order.AddLast(c => c.Bind<Campaign.Factory>());
        order.AddLast(c => c.Bind<BaseMission.Factory>());
        order.AddLast(c => c.Bind<PVEMission.PVEMissionFactory>());
        order.AddLast(c => c.Bind<PVEBossMission.PVEBossMissionFactory>());
        order.AddLast(c => c.Bind<RaidMission.RaidMissionFactory>());
        order.AddLast(c => c.Bind<GrindMission.GrindMissionFactory>());
        order.AddLast(c => c.Bind<CampaignActivity.Factory>());
        order.AddLast(c => c.Bind<PvPActivity.Factory>());
        order.AddLast(c => c.Bind<TowerActivity.Factory>());
        order.AddLast(c => c.Bind<InGameEventActivity.Factory>());
    }
}
