namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// A toast: it fades in, stays, and fades out. Its end is reported exactly once, even if it is interrupted.
/// </summary>
public class BaseNotificationWidget : Component, INotificationWidget
{
    protected const float FadeTime = 0.25f;

    [Authored("fades")]
    protected CanvasGroup _canvasGroup;

    [Authored("model"), Optional]
    SubDataViewModel _subData;
    Action<BaseNotificationWidget, NotificationData> ShowComplete;
    Sequence _sequence;
    NotificationData _record;
    double _readableFrom;

    /// <summary>For how many seconds the current notification has been readable.</summary>
    public double ReadableFor => Math.Max(0, Clock.UnscaledTime - _readableFrom);

    /// <summary>Shows a notification. Ends the previous one first.</summary>
    /// <param name="showComplete">Called when the notification has ended.</param>
    public virtual void Show(NotificationData record, Action<BaseNotificationWidget, NotificationData> showComplete)
    {
        Stop();
        _record = record;
        ShowComplete = showComplete;
        PlayAnimation(record);
    }

    public virtual SubDataViewModel GetSubDataViewModel() => _subData;

    [Unused]
    public virtual int GetNotificationId() => _record?.NotificationId ?? -1;

    /// <summary>Ends the current notification now, and reports its end.</summary>
    public void Stop() => _sequence?.Kill();

    protected override void Created() => _canvasGroup.Alpha = 0;

    protected override void Destroyed()
    {
        Stop();
        _record = null;
        ShowComplete = null;
    }

    protected virtual void PlayAnimation(NotificationData record) => Fade(FadeTime, record.ShowTime);

    /// <summary>
    /// Starts the fade animation. Widgets that also move add their movement to the returned sequence.
    /// </summary>
    protected Sequence Fade(float fadeTime, float stayTime)
    {
        _canvasGroup.Alpha = 0;
        _readableFrom = Clock.UnscaledTime + fadeTime;
        _sequence = new Sequence()
            .Unscaled()
            .OnEnd(Finish)
            .Insert(0, _canvasGroup.FadeTo(1, fadeTime))
            .Insert(fadeTime + stayTime, _canvasGroup.FadeTo(0, fadeTime));
        return _sequence;
    }

    void Finish()
    {
        _sequence = null;
        if (IsAlive)
            _canvasGroup.Alpha = 0;
        ShowComplete?.Invoke(this, _record);
    }
}
