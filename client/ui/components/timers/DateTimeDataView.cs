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

    [Authored("least")]
    int _minSecondsShow;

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
    protected TimeSpan Remaining => _currentTime;

    DateTimeOffset timestamp;
    TimeSpan _elapsedTime;
    TimeSpan _currentTime;
    TimeSpan _correctionTime;
    TimeSpan _shownPart;
    float _specialLongSecondsCorrection;
    bool _isNeedUpdateContext;

    protected override void Created()
    {
        base.Created();
        if (_textComponent.GetTextComponent() is { } label)
            label.IsClock = _isNeedUpdateEverySecond;
    }

    protected override void SetOutput(object obj)
    {
        if (obj == null)
            return;
        long seconds = Math.Max(0, Convert.ToInt64(obj, CultureInfo.InvariantCulture));
        _elapsedTime = TimeSpan.FromSeconds(seconds);
        _currentTime = _elapsedTime;
        timestamp = Clock.WallClock.GetUtcNow();
        ShowTime(_elapsedTime);
        _isNeedUpdateContext = _updateContext && seconds > 0;
        _specialLongSecondsCorrection = 1f / Math.Clamp(seconds, 1, 10);
        _correctionTime = TimeSpan.Zero;
    }

    protected override void Frame()
    {
        if (!_isNeedUpdateEverySecond)
            return;
        if (_elapsedTime > TimeSpan.Zero && _currentTime > TimeSpan.Zero)
        {
            Count();
        }
        else if (_isNeedUpdateContext)
        {
            _isNeedUpdateContext = false;
            _updateContext.ExecuteUpdate();
        }
    }

    void Count()
    {
        var passed = Clock.WallClock.GetUtcNow() - timestamp;
        var span = _isNeedIncreaseTime ? _elapsedTime + passed : _elapsedTime - passed + GetCorrection();
        if (_minSecondsShow != 0 && span.TotalSeconds < _minSecondsShow)
            span = TimeSpan.FromSeconds(_minSecondsShow);
        if (span.Seconds == _currentTime.Seconds)
            return;
        var whole = TimeSpan.FromSeconds(Math.Max(1, Math.Round(span.TotalSeconds)));
        if (GetShownPart(whole) != _shownPart)
            ShowTime(whole);
        _currentTime = span;
    }

    void ShowTime(TimeSpan span)
    {
        base.SetOutput(span);
        _shownPart = GetShownPart(span);
    }

    TimeSpan GetCorrection()
    {
        if (!_isNeedLastSecondsCorrection || _currentTime >= LastSeconds)
            return _correctionTime;
        _correctionTime += TimeSpan.FromSeconds(_specialLongSecondsCorrection * Clock.Delta);
        _correctionTime = _correctionTime < Second ? _correctionTime : Second;
        return _correctionTime;
    }
}
