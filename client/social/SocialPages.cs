namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Game.Social;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;

/// <summary>Opens the game's pages on the web, and reports visits to the server if they give a reward.</summary>
public sealed class SocialPages(RemoteCommunication remoteCommunication, PlatformSite site)
{
    public void Open(SocialMediaItem page)
    {
        if (page == null)
            return;
        bool canGetReward = page.Rewards.Count > 0 && !page.IsHideReward;
        if (canGetReward)
            ReportVisit(page);
        OpenPage(page);
    }

    /// <summary>Opens the news, and reports the visit to the server even if it gives no reward.</summary>
    public void OpenNews(SocialMediaItem news)
    {
        if (news == null)
            return;
        ReportVisit(news);
        OpenPage(news);
    }

    void ReportVisit(SocialMediaItem page) =>
        remoteCommunication.InvokeEvent(
            RemoteEventName.subscribe_social_media,
            new SocialMediaRemoteDTO { SocialMediaId = page.Id }
        );

    void OpenPage(SocialMediaItem page)
    {
        Device.OpenUrl(site.Resolve(page.Url));
        VantorLog.PrecreatedLogs.SendSiteOpen();
    }
}
