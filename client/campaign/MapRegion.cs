namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>A region of the world with its campaigns, in their order.</summary>
public sealed class MapRegion
{
    const string DefaultImage = "battle_map_test";
    const string DefaultIcon = "house_forge_bck_small";

    readonly MapRegionDto _config;

    public MapRegion(MapRegionDto config, Campaign.Factory campaignFactory)
    {
        _config = config;
        // The properties Background and Icon read these values.
        if (string.IsNullOrEmpty(config.Image))
            config.Image = DefaultImage;
        if (string.IsNullOrEmpty(config.Icon))
            config.Icon = DefaultIcon;

        Campaigns = [.. (config.Campaign ?? []).Select(campaignFactory.Create).OrderBy(campaign => campaign.SortOrder)];
        CurrentCampaign = Campaigns.FirstOrDefault();
    }

    public string Id => _config.Id;
    public string Name => Localization.Text(_config.Name);
    public string Icon => _config.Icon;
    public string Background => _config.Image;
    public List<Campaign> Campaigns { get; }

    /// <summary>The campaign that the map shows.</summary>
    public Campaign CurrentCampaign { get; set; }

    /// <summary>
    /// The last open mission of the last campaign that has an open one. Null if all missions are closed.
    /// </summary>
    public BaseMission GetLastMission() =>
        Campaigns
            .Select(campaign => campaign.GetLastMission())
            .LastOrDefault(mission => mission is { State: not MissionState.Close });

    public Campaign GetLastPassedCampaign() =>
        Campaigns.FindLast(campaign => campaign.GetLastMission()?.State == MissionState.Complete);

    public Campaign FindCampaign(string missionId) =>
        Campaigns.Find(campaign => campaign.Missions.Exists(mission => mission.ID == missionId));

    public void UpdateDailyMissions(string campaignName, List<MissionDTO> missions)
    {
        foreach (var campaign in Campaigns)
        {
            bool getsNewMissions = campaign.Id == campaignName;
            // CreateMissions also updates the links.
            campaign.DeleteDailyMissions(clearLinks: !getsNewMissions);
            if (getsNewMissions)
                campaign.CreateMissions(missions);
        }
    }

    public sealed class Factory : Factory<MapRegionDto, MapRegion>;
}
