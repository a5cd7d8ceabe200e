namespace Korvo.UI;

using System.Globalization;
using System.Numerics;
using Korvo.Engine;

/// <summary>Shows the cooldown of a spell: a circular overlay, the remaining seconds, and a flash at the end.</summary>
public sealed class SpellTimerDataView : SpellSlotDataView
{
    [Authored("animator"), Optional]
    SpellUpdateAnimatorDataView _spellUpdateAnimator;

    float _startTime;
    float _currentTime;
    bool _isNeedUpdate;
    bool _softStop;

    public void Kill() => _animationSequence?.Kill();

    /// <summary>While this is enabled, the timer ignores new values.</summary>
    public void SoftStop(bool isOn) => _softStop = isOn;

    protected override void SetOutput(object obj)
    {
        bool isSlotFlashing = IsAnimating() || _spellUpdateAnimator && _spellUpdateAnimator.IsAnimating();
        if (obj == null || _softStop || isSlotFlashing)
            return;

        // An update of the window can repeat the first value, which must not restart the timer.
        float seconds = Convert.ToSingle(obj, CultureInfo.InvariantCulture);
        bool isStartRepeated = _isNeedUpdate && seconds == _startTime;
        if (isStartRepeated)
            return;

        // The server sends the remaining time ten times a second. The overlay shows it as a fraction of the whole
        // cooldown, which is the longest time received.
        _startTime = _isNeedUpdate ? Math.Max(seconds, _startTime) : seconds;
        _currentTime = seconds;
        _isNeedUpdate = seconds > 0;
        if (!_isNeedUpdate)
        {
            Hide();
            return;
        }

        Show(timer: true, border: true, activeBorder: false);
        _activeSelectionBorder.LocalScale = Vector3.One;
        UpdateLabel();
    }

    protected override void Frame()
    {
        if (!_isNeedUpdate)
            return;
        if (_currentTime >= 0)
        {
            _currentTime -= Clock.Delta;
        }
        else
        {
            _currentTime = 0;
            _isNeedUpdate = false;
            Show(timer: true, border: false, activeBorder: true);
            AppendFlash(new Sequence());
        }
        UpdateLabel();
    }

    void UpdateLabel()
    {
        _textComponent.SetText(Math.Max(0, _currentTime).ToString("F1", CultureInfo.InvariantCulture));
        _fillImage.FillAmount = _currentTime / _startTime;
    }
}
