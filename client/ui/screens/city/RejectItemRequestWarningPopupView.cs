namespace Korvo.UI;

using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Asks whether to reject a citizen's request. If the player agrees, the message is raised after the popup has closed.
/// </summary>
public sealed class RejectItemRequestWarningPopupView : BaseWindow
{
    bool _requestCanceled;

    public override void PrepareShow()
    {
        _requestCanceled = false;
        base.PrepareShow();
    }

    public void OnCancelRequest() => _requestCanceled = true;

    protected override void OnDisabled()
    {
        if (_requestCanceled)
            Raise(ITEM_REQUEST_REJECTED);
        _requestCanceled = false;
    }
}
