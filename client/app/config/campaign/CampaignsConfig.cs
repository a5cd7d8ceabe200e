namespace Korvo.Settings.Content;

/// <summary>The maps of all campaigns.</summary>
public sealed class CampaignsConfig
{
    public List<CampaignConfig> Campaigns = [];

    /// <summary>Finds the map of a campaign. All variants, such as "..._v2", share the same map.</summary>
    public bool TryGetCampaign(string campaignId, out CampaignConfig campaignConfig)
    {
        string idWithoutVariant = campaignId.TryGetSimplifyID();
        campaignConfig = Campaigns.Find(x => x.VisualId == idWithoutVariant);
        return campaignConfig != null;
    }
}
