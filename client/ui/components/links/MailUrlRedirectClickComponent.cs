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
        if (_site.Host?.PlatformHost is not { } home)
            return;
        base.OpenLink(FindPagePath(home, link) is { } page ? _site.GetLink(page) : _site.Complete(link));
    }

    /// <summary>Returns the path of a link to the game's site; null for any other link.</summary>
    static string FindPagePath(string site, string link) =>
        Uri.TryCreate(link, UriKind.Absolute, out var page)
        && Uri.TryCreate(Uri.UnescapeDataString(site), UriKind.Absolute, out var home)
        && (page.Scheme, page.Authority, page.UserInfo) == (home.Scheme, home.Authority, "")
            ? page.PathAndQuery
            : null;
}
