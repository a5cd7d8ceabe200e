namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Base class of the popups that block taps and the back button while they wait for the server.</summary>
public abstract class AskingPopupView : BaseWindow
{
    /// <summary>Seconds until the popup is unblocked even if the server has not answered.</summary>
    const double MaxWaitSeconds = 30;

    [Authored("blocker")]
    SceneObject _uiBlocker;
    IDisposable _waiting;

    protected bool _isServerOperationStarted;

    protected override bool ListensUntilHideAnimation => true;

    public override bool HandleBackButton() => _isServerOperationStarted || base.HandleBackButton();

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        SetLocked(isLocked: false);
    }

    protected void SetLocked(bool isLocked)
    {
        _waiting?.Dispose();
        _waiting = isLocked ? Clock.After(MaxWaitSeconds, OnTimeout, this, unscaled: true) : null;
        _isServerOperationStarted = isLocked;
        _uiBlocker.SetActive(isLocked);
    }

    protected virtual void OnTimeout() => SetLocked(isLocked: false);
}
