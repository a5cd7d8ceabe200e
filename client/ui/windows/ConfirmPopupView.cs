namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Base class of the popups that ask for confirmation. The message for "yes" is raised only after the popup has closed,
/// so that the window below can close too.
/// </summary>
public abstract class ConfirmPopupView : BaseWindow
{
    bool _isNeedSendConfirm;

    protected abstract string ConfirmMessage { get; }

    public override void PrepareShow()
    {
        base.PrepareShow();
        _isNeedSendConfirm = false;
    }

    public void OnConfirmButtonClick()
    {
        _isNeedSendConfirm = true;
        GameEventMessage.SendBack(Object);
    }

    protected override void HideAnimationComplete()
    {
        base.HideAnimationComplete();
        if (_isNeedSendConfirm)
            Clock.NextFrame(() => Raise(ConfirmMessage)); // Like the messages that a template raises after hiding.
        _isNeedSendConfirm = false;
    }
}
