namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Net;

/// <summary>
/// A text with links. The player is signed in automatically when he opens a link to the game's own site.
/// </summary>
public sealed class MailUrlRedirectClickComponent : UrlTextClickComponent
{
    PlatformSite _site;

    [Inject]
    void Construct(PlatformSite site) => _site = site;

    public override void OpenLink(string link)
    {
        // Before the host is known, a link to the game's own site cannot be recognized.
        string host = _site.Host?.PlatformHost;
        if (host == null)
            return;

        string ownPage = FindPagePath(host, link);
        base.OpenLink(ownPage != null ? _site.GetLink(ownPage) : _site.Resolve(link));
    }

    /// <summary>Returns the path of a link to the game's site; null for any other link.</summary>
    static string FindPagePath(string site, string link) =>
        Uri.TryCreate(link, UriKind.Absolute, out var page)
        && Uri.TryCreate(Uri.UnescapeDataString(site), UriKind.Absolute, out var home)
        && (page.Scheme, page.Authority, page.UserInfo) == (home.Scheme, home.Authority, "")
            ? page.PathAndQuery
            : null;
}
