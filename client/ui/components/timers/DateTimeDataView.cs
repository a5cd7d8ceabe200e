namespace Korvo.UI;

using System.Globalization;
using Korvo.Engine;

/// <summary>Shows a number of seconds as a time. It can count by itself until the data changes.</summary>
public class DateTimeDataView : FormattedTextDataView
{
    static readonly TimeSpan Second = TimeSpan.FromSeconds(1);
    static readonly TimeSpan LastSeconds = TimeSpan.FromSeconds(10);

    [Authored("runs")]
    bool _isNeedUpdateEverySecond;

    /// <summary>
    /// If this is not 0, the countdown stops at this number of seconds, and never updates <see cref="_updateContext"/>.
    /// </summary>
    [Authored("least")]
    int _minSecondsShow;

    /// <summary>If true, the time counts up, unless it starts at 0.</summary>
    [Authored("up")]
    bool _isNeedIncreaseTime;

    /// <summary>
    /// If true, the last ten seconds are stretched to eleven, so that the server has finished when the countdown ends.
    /// </summary>
    [Authored("patient")]
    bool _isNeedLastSecondsCorrection;

    /// <summary>The view model that updates all its data when the time has run out.</summary>
    [Authored("refresh"), Optional]
    ContextDataViewModel _updateContext;

    /// <summary>The time that is shown now.</summary>
    protected TimeSpan CurrentTime => _currentTime;

    /// <summary>The time from the data, despite the name.</summary>
    TimeSpan _elapsedTime;

    /// <summary>When the data was received.</summary>
    DateTimeOffset timestamp;
    TimeSpan _currentTime;
    TimeSpan _shownPart;

    /// <summary>The time by which the last seconds were stretched until now, and the seconds to add to each.</summary>
    TimeSpan _correctionTime;
    float _specialLongSecondsCorrection;

    /// <summary>Whether <see cref="_updateContext"/> must be updated when the time has run out.</summary>
    bool _isNeedUpdateContext;

    protected override void Created()
    {
        base.Created();
        // Otherwise, a button with a running time would ignore taps after each change.
        if (_textComponent.GetTextComponent() is { } label)
            label.IsClock = _isNeedUpdateEverySecond;
    }

    protected override void SetOutput(object obj)
    {
        if (obj == null)
            return;

        long seconds = Math.Max(0, Convert.ToInt64(obj, CultureInfo.InvariantCulture));
        var time = TimeSpan.FromSeconds(seconds);
        _elapsedTime = time;
        _currentTime = time;
        timestamp = Clock.WallClock.GetUtcNow();
        ShowTime(time);
        _isNeedUpdateContext = _updateContext && seconds > 0;

        // The server gets one extra second to finish. It is spread over the last ten seconds, or over all if there are
        // fewer.
        _specialLongSecondsCorrection = 1f / Math.Clamp(seconds, 1, 10);
        _correctionTime = TimeSpan.Zero;
    }

    protected override void Frame()
    {
        if (!_isNeedUpdateEverySecond)
            return;

        bool isRunning = _currentTime > TimeSpan.Zero;
        if (isRunning)
        {
            UpdateTime();
        }
        else if (_isNeedUpdateContext)
        {
            _isNeedUpdateContext = false;
            _updateContext.ExecuteUpdate();
        }
    }

    void UpdateTime()
    {
        var passed = Clock.WallClock.GetUtcNow() - timestamp;
        TimeSpan span;
        if (_isNeedIncreaseTime)
        {
            span = _elapsedTime + passed;
        }
        else
        {
            StretchLastSeconds();
            span = _elapsedTime - passed + _correctionTime;
        }
        if (_minSecondsShow != 0 && span.TotalSeconds < _minSecondsShow)
            span = TimeSpan.FromSeconds(_minSecondsShow);

        // Seconds is 0 between 1 and -1. So a countdown ends one second late, and the server has time to finish.
        if (span.Seconds == _currentTime.Seconds)
            return;

        // While the time is running, at least one second is shown.
        double wholeSeconds = Math.Max(1, Math.Round(span.TotalSeconds));
        var shownTime = TimeSpan.FromSeconds(wholeSeconds);
        if (GetShownPart(shownTime) != _shownPart)
            ShowTime(shownTime);
        _currentTime = span;
    }

    void ShowTime(TimeSpan span)
    {
        base.SetOutput(span);
        _shownPart = GetShownPart(span);
    }

    void StretchLastSeconds()
    {
        if (!_isNeedLastSecondsCorrection || _currentTime >= LastSeconds)
            return;
        _correctionTime += TimeSpan.FromSeconds(_specialLongSecondsCorrection * Clock.Delta);
        if (_correctionTime > Second)
            _correctionTime = Second;
    }
}
