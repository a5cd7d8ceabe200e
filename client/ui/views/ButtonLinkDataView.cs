/*
 * Keeps one link, which comes from the template or, if a data name is set, from the data, and
 * decides at each click where to open it.
 */
namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Net;

/// <summary>
/// Opens a page of the web platform, where the player is signed in automatically, or any other web page.
/// </summary>
public sealed class ButtonLinkDataView : AbstractDataView
{
    Button _button;

    [Authored("link")]
    string _link = "";
    PlatformSite _site;
    MetaServerToken _metaServerToken;

    [Inject]
    void Construct(PlatformSite site, MetaServerToken metaServerToken)
    {
        _site = site;
        _metaServerToken = metaServerToken;
    }

    protected override void Created()
    {
        base.Created();
        _button = _button.OrNull() ?? GetComponent<Button>();
        if (_button)
            _button.Clicked += OnClick;
    }

    protected override void Destroyed()
    {
        // Tests the reference itself, unlike the check in Created, so that the handler is also
        // removed from a button that converts to false.
        if (_button is not null)
            _button.Clicked -= OnClick;
        base.Destroyed();
    }

    [Unused]
    protected override bool IsDataFieldCanBeEmpty() => true;

    protected override void UpdateData()
    {
        // Without a data name, the authored link stays in use.
        if (DataName != "")
            base.UpdateData();
    }

    protected override void SetOutput(object obj)
    {
        // Null or another type leaves the previous link in place.
        if (obj is string link)
            _link = link;
    }

    void OnClick()
    {
        // Without a host and a token, a click does nothing, even for a full address.
        if (_site?.Host == null || string.IsNullOrEmpty(_metaServerToken?.Token))
            return;
        if (_link.StartsWith("http", StringComparison.OrdinalIgnoreCase))
            Device.OpenUrl(_link);
        else
            _site.Open(_link);
    }
}
