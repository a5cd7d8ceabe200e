namespace Korvo.UI;

using Korvo.Net;

/// <summary>Opens the page in the browser.</summary>
public sealed class PlatformRedirectComponent : PlatformClickComponent
{
    protected override void Open(PlatformSite site, string page) => site.Open(page);
}
