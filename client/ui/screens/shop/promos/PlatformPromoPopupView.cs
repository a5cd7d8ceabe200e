/*
 * Looks up the configured link whose id is the authored EventName and opens it on the platform's
 * site.
 */
namespace Korvo.UI.Window;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Net;
using Korvo.Settings.Content;

/// <summary>Announces an event on the web platform, and opens its page.</summary>
public sealed class PlatformPromoPopupView : BaseWindow
{
    [Authored("event")]
    string EventName = "";

    SpecialReactiveProperty<ClientConfigs> _clientConfigs;
    PlatformSite _site;

    [Inject]
    void Construct(SpecialReactiveProperty<ClientConfigs> clientConfigs, PlatformSite site)
    {
        _clientConfigs = clientConfigs;
        _site = site;
    }

    public void Redirect()
    {
        // Null if there are no configs or no link has this id. The button then does nothing.
        string page = _clientConfigs.Value?.eventLinks.GetLinkById(EventName)?.EventURL;
        if (!string.IsNullOrEmpty(page))
            _site.Open(page);
    }
}
