namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// A question whose yes is passed on, once, when the popup has gone: then the window below can close too.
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
            Clock.Next(() => Raise(ConfirmMessage));
        _isNeedSendConfirm = false;
    }
}
