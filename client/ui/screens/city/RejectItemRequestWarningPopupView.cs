namespace Korvo.UI;

using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Asks before a citizen is sent away. A yes is passed on when the popup has gone.</summary>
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
