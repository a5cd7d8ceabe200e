namespace Korvo.UI;

using System.Collections;
using System.Globalization;
using Korvo.Engine;

/// <summary>
/// A progress bar that advances by itself. The data contains two numbers: the seconds that are left, and the total.
/// </summary>
public sealed class ListProgressDataView : AbstractDataView
{
    /// <summary>If true, the bar empties instead of filling.</summary>
    [Authored("inverse")]
    bool _inverseProgress;

    [Optional, Authored("slider")]
    Slider _slider;

    [Optional, Authored("fill")]
    Image _imageFill;

    int _currentSeconds;
    int _totalSeconds;
    IDisposable _ticker;

    protected override void SetOutput(object obj)
    {
        if (
            obj is not IList { Count: >= 2 } list
            || !IsInteger(list[0], out int current)
            || !IsInteger(list[1], out int total)
        )
            return;
        _currentSeconds = current;
        _totalSeconds = total;
        UpdateBar(); // Also stops the ticker if no time is left.
        if (_currentSeconds <= 0)
            return;

        _ticker?.Dispose();
        _ticker = Clock.Every(
            1,
            () =>
            {
                _currentSeconds--;
                UpdateBar();
            },
            this,
            unscaled: true
        );
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        _ticker?.Dispose();
    }

    void UpdateBar()
    {
        if (_currentSeconds < 1)
        {
            _currentSeconds = 0;
            _ticker?.Dispose();
        }
        float left = _totalSeconds == 0 ? 1 : (float)_currentSeconds / _totalSeconds;
        float value = _inverseProgress ? left : 1 - left;
        _slider?.Value = value;
        _imageFill?.FillAmount = value;
    }

    static bool IsInteger(object value, out int number) =>
        int.TryParse(Convert.ToString(value, CultureInfo.InvariantCulture), CultureInfo.InvariantCulture, out number);
}
