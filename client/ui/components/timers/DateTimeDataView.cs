namespace Korvo.UI;

using System.Globalization;
using Korvo.Engine;

/// <summary>
/// Shows a number of seconds as a time, and can count by itself until the data changes. A countdown shows at least one
/// second, and ends one second late, so that the server has finished.
/// </summary>
public class DateTimeDataView : FormattedTextDataView
{
    [Authored("runs")]
    bool _isNeedUpdateEverySecond;

    /// <summary>
    /// If this is not 0, the countdown stops at this number of seconds, and never updates <see cref="_updateContext"/>.
    /// </summary>
    [Authored("least")]
    int _minSecondsShow;

    /// <summary>If true, the time counts up. A time of 0 never runs.</summary>
    [Authored("up")]
    bool _isNeedIncreaseTime;

    /// <summary>If true, the countdown ends one more second later. See <see cref="LastSecondsCorrection"/>.</summary>
    [Authored("patient")]
    bool _isNeedLastSecondsCorrection;

    /// <summary>The view model that updates all its data when the time has run out.</summary>
    [Authored("refresh"), Optional]
    ContextDataViewModel _updateContext;

    /// <summary>The time at the last new second. It is 0 or negative when a countdown has ended.</summary>
    protected TimeSpan CurrentTime => _currentTime;
    TimeSpan _currentTime;
    TimeSpan _shownPart;

    /// <summary>The time from which it counts, as the data has provided it.</summary>
    TimeSpan _elapsedTime;

    /// <summary>When the data has provided the time.</summary>
    DateTimeOffset timestamp;

    /// <summary>Null if the last seconds are not stretched.</summary>
    LastSecondsCorrection _correction;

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
        _correction = _isNeedLastSecondsCorrection ? new(seconds) : null;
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
        var span = _isNeedIncreaseTime
            ? _elapsedTime + passed
            : _elapsedTime - passed + (_correction?.Update(_currentTime) ?? TimeSpan.Zero);
        if (_minSecondsShow != 0 && span.TotalSeconds < _minSecondsShow)
            span = TimeSpan.FromSeconds(_minSecondsShow);

        // Seconds is 0 between 1 and -1, so a countdown ends one second late.
        if (span.Seconds == _currentTime.Seconds)
            return;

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
}
