namespace Korvo.Settings.Content;

using System.Text.RegularExpressions;

/// <summary>How the campaign maps look.</summary>
public sealed partial class CampaignsConfig
{
    public List<CampaignConfig> Campaigns = [];

    /// <summary>Variants of a campaign ("..._v2") share one map.</summary>
    public bool TryGetCampaign(string campaignId, out CampaignConfig campaignConfig)
    {
        var id = campaignId.Contains("_v") ? Variant().Replace(campaignId, "") : campaignId;
        return (campaignConfig = Campaigns.Find(x => x.VisualId == id)) != null;
    }

    [GeneratedRegex("_v[0-9]*(?=_|$)")]
    private static partial Regex Variant();
}
