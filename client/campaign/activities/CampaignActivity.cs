namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Engine;

/// <summary>The card of the main story.</summary>
public sealed class CampaignActivity(CampaignStorage campaignStorage) : Activity, ICampagnActivity
{
    public override int SortOrder => 10;
    public override string ActivityType => "Campaign";
    public override string ActivityNameLocal => "activities.campaign".Translate();
    public override string Description => "Campaign";
    public override string Image => "activity_art_campaign";
    public Campaign _currentCampaign => campaignStorage.CurrentRegion?.CurrentCampaign;

    /// <summary>
    /// The name of the campaign that follows the last finished one. If all are finished, the name of the last campaign.
    /// </summary>
    public string ChapterName
    {
        get
        {
            var region = campaignStorage.MainRegion;
            var campaigns = region?.Campaigns.FindAll(campaign => campaign.HasMissions);
            if (campaigns == null || campaigns.Count == 0)
                return "";

            int next = campaigns.IndexOf(region.GetLastPassedCampaign()) + 1;
            return campaigns[Math.Min(next, campaigns.Count - 1)].Name;
        }
    }

    public string GetRegionName() => CampaignStorage.MainRegionId;

    public string GetLastMissionId() => "";

    public sealed class Factory : Factory<CampaignActivity>;
}
