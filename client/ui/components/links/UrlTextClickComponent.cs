/*
 * Handles a tap in two steps: OnPointerClick finds the link under the pointer, and OpenLink hands
 * it to the device and logs the opening. Both are virtual, so a subclass can replace either.
 */
namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>Opens the links in a text when they are tapped; a button can copy the first of them.</summary>
public class UrlTextClickComponent : Component, IPointerClick
{
    [Authored]
    Label textMessage;

    [Authored("copy"), Optional]
    Button _copyButton;
    NotificationController _notificationController;

    [Inject]
    void Construct(NotificationController notificationController) => _notificationController = notificationController;

    protected override void Created()
    {
        if (_copyButton)
            _copyButton.Clicked += OnCopyClick;
    }

    protected override void Destroyed()
    {
        // Undoes the subscription from Created, which also skips a missing button.
        if (_copyButton)
            _copyButton.Clicked -= OnCopyClick;
    }

    public virtual void OnPointerClick(PointerEvent e)
    {
        // A tap beside the links, or on an empty one, opens and logs nothing.
        if (textMessage.FindLink(e.Position) is not { Length: > 0 } link)
            return;
        EngineConsole.Write($"Open link {link}");
        OpenLink(link);
    }

    public virtual void OpenLink(string link)
    {
        Device.OpenUrl(link);
        VantorLog.PrecreatedLogs.SendSiteOpen();
    }

    public void OnCopyClick()
    {
        // Without links, the clipboard keeps its content and no toast appears.
        if (textMessage.Links.Count == 0)
            return;
        Device.Clipboard = textMessage.Links[0];
        _notificationController.ShowToast("notifications.copy_to_clipboard");
    }
}
