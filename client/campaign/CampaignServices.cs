namespace Korvo.App;

using Korvo.Game.Player;
using Korvo.UI;

/// <summary>The project's services for the campaign, its map and its dialogues.</summary>
sealed class CampaignServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(71, c => c.Bind<ActivityStorage>().WithInterfaces());
        order.At(80, c => c.Bind<CampaignStorage>().WithInterfaces());
        order.At(136, c => c.Bind<DialogController>().WithInterfaces());
        order.At(183, c => c.Bind<StaticActivitiesSource>().WithInterfaces());
        order.At(184, c => c.Bind<InGameEventActivitiesSource>().WithInterfaces());
        order.AtEnd(c => c.Bind<MissionContext>());
        order.AtEnd(c => c.Bind<MapRegion.Factory>());
        order.AtEnd(c => c.Bind<Campaign.Factory>());
        order.AtEnd(c => c.Bind<BaseMission.Factory>());
        order.AtEnd(c => c.Bind<PVEMission.PVEMissionFactory>());
        order.AtEnd(c => c.Bind<PVEBossMission.PVEBossMissionFactory>());
        order.AtEnd(c => c.Bind<RaidMission.RaidMissionFactory>());
        order.AtEnd(c => c.Bind<GrindMission.GrindMissionFactory>());
        order.AtEnd(c => c.Bind<CampaignActivity.Factory>());
        order.AtEnd(c => c.Bind<PvPActivity.Factory>());
        order.AtEnd(c => c.Bind<TowerActivity.Factory>());
        order.AtEnd(c => c.Bind<InGameEventActivity.Factory>());
    }
}
