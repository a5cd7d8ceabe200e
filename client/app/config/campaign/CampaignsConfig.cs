namespace Korvo.Settings.Content;

/// <summary>How the campaign maps look.</summary>
public sealed class CampaignsConfig
{
    public List<CampaignConfig> Campaigns = [];

    /// <summary>Variants of a campaign ("..._v2") share one map.</summary>
    public bool TryGetCampaign(string campaignId, out CampaignConfig campaignConfig)
    {
        var id = campaignId.TryGetSimplifyID();
        campaignConfig = Campaigns.Find(x => x.VisualId == id);
        return campaignConfig != null;
    }
}
