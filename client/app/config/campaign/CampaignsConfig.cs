namespace Korvo.Settings.Content;

/// <summary>How the campaign maps look.</summary>
public sealed class CampaignsConfig
{
    public List<CampaignConfig> Campaigns = [];

    /// <summary>Variants of a campaign ("..._v2") share one map.</summary>
    public bool TryGetCampaign(string campaignId, out CampaignConfig campaignConfig)
    {
        var id = campaignId.TryGetSimplifyID();
        return (campaignConfig = Campaigns.Find(x => x.VisualId == id)) != null;
    }
}
