namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Plays an animation in a spell slot when a flag in the data is cleared, such as when the spell has been cast. It waits
/// for the cooldown's own flash if that is still playing.
/// </summary>
public sealed class SpellUpdateAnimatorDataView : SpellSlotDataView
{
    const float SweepTime = 0.3f;

    [Authored("cooldown")]
    SpellTimerDataView _spellTimer;

    /// <summary>The flag in the last data.</summary>
    bool _oldValue;

    /// <summary>Whether the animation waits for the cooldown's own flash.</summary>
    bool _waitCastAnimEnd;

    protected override void SetOutput(object obj)
    {
        if (obj is not bool flag)
            return;

        bool wasCleared = _oldValue && !flag;
        if (wasCleared)
        {
            if (_spellTimer.IsAnimating())
            {
                _waitCastAnimEnd = true;
                _spellTimer.SoftStop(isOn: true); // Makes it ignore new values until both animations have ended.
            }
            else
            {
                PlayUpdateAnimation();
            }
        }
        _oldValue = flag;
    }

    protected override void Frame()
    {
        if (!_waitCastAnimEnd || _spellTimer.IsAnimating())
            return;
        _waitCastAnimEnd = false;
        PlayUpdateAnimation();
    }

    void PlayUpdateAnimation()
    {
        _animationSequence?.Kill();
        Show(timer: true, border: false, activeBorder: true);
        _textComponent.SetText("");
        _fillImage.FillAmount = 1;
        var sweep = Tween.To(() => _fillImage.FillAmount, amount => _fillImage.FillAmount = amount, 0, SweepTime);
        AppendFlash(new Sequence().Append(sweep)).AppendCallback(() => _spellTimer.SoftStop(isOn: false));
    }
}
