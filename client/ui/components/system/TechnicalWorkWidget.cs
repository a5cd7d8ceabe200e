/*
 * Counts down to the start of maintenance. OnRealmStatusUpdated, reached through the host
 * controller's event or from Started, compares the realm's start time with the current time, and
 * either starts the countdown or hides the notice. Frame then counts the seconds by itself until a
 * new status sets them afresh or none are left. The timer flag and the visibility of the notice
 * change together.
 */
namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Tools;
using Korvo.UI.LocalizationCompoponents;

/// <summary>Shows a countdown during the last minutes before the server closes for maintenance.</summary>
public sealed class TechnicalWorkWidget : Component
{
    /// <summary>
    /// In seconds, so the notice appears at most five minutes ahead.
    /// </summary>
    const int AttentionTime = 300;

    [Authored("notice")]
    SceneObject _technicalWorkObject;

    [Authored("text")]
    UniversalTextComponent _technicalWorkText;
    HostController _hostController;
    bool _isTechnicalWorkTimerStarted;
    int _secondsLeft;
    float _oneSecondTimer;

    [Inject]
    void Construct(HostController hostController) => _hostController = hostController;

    protected override void Created()
    {
        DisableWorkAttentionObject();
        _hostController.OnRealmStatusUpdated += OnRealmStatusUpdated;
    }

    protected override void Destroyed()
    {
        if (_hostController != null)
            _hostController.OnRealmStatusUpdated -= OnRealmStatusUpdated;
    }

    // Also shows the countdown if the window is created during the last minutes.
    protected override void Started()
    {
        // The event may have been raised before this widget subscribed, so data already received
        // is handled here. The empty string stands for no error.
        if (_hostController.IsRealmDataReceived)
            OnRealmStatusUpdated("");
    }

    void OnRealmStatusUpdated(string error)
    {
        if (!string.IsNullOrEmpty(error))
        {
            VantorLog.LogError(LogCategory.REMOTE, "Error on realm data update " + error);
            // A failed update leaves a running countdown as it is.
            return;
        }
        if (!IsTechnicalWorkStartsSoon(out var startTime))
        {
            DisableWorkAttentionObject();
            return;
        }

        // The cast drops the fraction, so 299.8 seconds start the countdown at 299.
        _secondsLeft = (int)startTime.TotalSeconds;
        // Clears what an earlier countdown had gathered, so that the first second is a full one.
        _oneSecondTimer = 0;
        _isTechnicalWorkTimerStarted = true;
        _technicalWorkObject.SetActive(true);
        ShowTime();
    }

    bool IsTechnicalWorkStartsSoon(out TimeSpan startTime)
    {
        startTime =
            TimeTools.GetLocalTime(_hostController.CurrentConnectData.Realm.TechnicalWorkStartTime) - TimeTools.Now;
        // 300 seconds count as soon and 301 do not. Zero or less means that the start has passed,
        // and the caller hides the notice.
        return startTime.TotalSeconds is > 0 and <= AttentionTime;
    }

    protected override void Frame()
    {
        if (!_isTechnicalWorkTimerStarted)
            return;
        // Unscaled time keeps the countdown running while game time is slowed or paused.
        _oneSecondTimer += Clock.UnscaledDelta;
        if (_oneSecondTimer < 1)
            return;
        _oneSecondTimer = 0;
        _secondsLeft--;
        // The step from 1 to 0 hides the notice instead of showing a zero.
        if (_secondsLeft <= 0)
            DisableWorkAttentionObject();
        else
            ShowTime();
    }

    void ShowTime() => _technicalWorkText.SetText(GetWorkTextString(_secondsLeft));

    static string GetWorkTextString(int seconds) =>
        "technical_work_attention".Translate(TimeTools.GetReadableTime(seconds));

    void DisableWorkAttentionObject()
    {
        // Without this, Frame would go on counting and writing to a hidden text.
        _isTechnicalWorkTimerStarted = false;
        _technicalWorkObject.SetActive(false);
    }
}
