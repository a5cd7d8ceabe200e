namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// A question that the player can switch off for a while. His answer takes effect after the popup has closed. If he
/// closes it without the button that confirms, the answer is no.
/// </summary>
public class TimeoutedPopup : BaseWindow
{
    /// <summary>The box "do not ask again". In a popup without it, each "yes" starts the timeout.</summary>
    [Authored("toggle"), Optional]
    Toggle _timeoutToggle;

    [Authored("layout"), Optional]
    LayoutChangeTracker _layoutChangeTracker;
    protected TimeoutedPopupsHandler.PopupData _data;
    protected bool OkButtonClicked;
    TimeoutsStorage _timeouts;
    TimeoutedPopupsHandler _timeoutedPopupsHandler;

    [Inject]
    void Construct(TimeoutedPopupsHandler timeoutedPopupsHandler, TimeoutsStorage timeouts)
    {
        _timeoutedPopupsHandler = timeoutedPopupsHandler;
        _timeouts = timeouts;
    }

    /// <summary>For how many seconds the player is not asked again after he has ticked the box.</summary>
    protected virtual int _timeoutTime => TimeoutedPopupsConst.BASE_TIMEOUT;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        OkButtonClicked = false;
        _data = _timeoutedPopupsHandler.Data; // Not in PrepareShow, which may still finish the previous question.
        if (!_timeoutToggle)
            return;
        _timeoutToggle.IsOn = false;
        _timeoutToggle.Object.SetActive(_data is { IgnoreTimeout: false });
        if (_layoutChangeTracker)
            _layoutChangeTracker.OnLayoutChange();
    }

    // The question may be asked again while the popup is still closing. The last answer then takes effect at once, and
    // the popup starts again.
    public override void PrepareShow()
    {
        if (_viewState == ViewState.Hiding)
            _uiView.Hide(instant: true);
        base.PrepareShow();
    }

    /// <summary>Called by the button that confirms, which also closes the popup.</summary>
    public virtual void OnOkButtonClick()
    {
        OkButtonClicked = true;
        if (_data != null)
        {
            bool startsTimeout = !_timeoutToggle || _timeoutToggle.IsOn && !_data.IgnoreTimeout;
            if (startsTimeout)
                _timeouts.Start(_data.TimeOutType, _timeoutTime);
        }
        Raise(TIMEOUT_UPDATE);
    }

    [Unused]
    public void OnCancelButtonClick() { }

    protected override void HideAnimationComplete()
    {
        base.HideAnimationComplete();
        if (OkButtonClicked)
            _data?.OnOk?.Invoke();
        else
            _data?.OnCancel?.Invoke();
    }
}
