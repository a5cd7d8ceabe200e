namespace Korvo.UI.Window;

using Korvo.Battle;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.UI.LocalizationCompoponents;

/// <summary>Shown when a battle has moved the player to another league, or has given him his first one.</summary>
public sealed class PvPTierChangeScreenView : BaseWindow
{
    const string TIER_UP_REWARD_ANIM = "TierUpReward";
    const string TIER_UP_ANIM = "TierUp";
    const string TIER_DOWN_ANIM = "TierDown";
    const string CALIBRATION_END_ANIM = "CalibrationEnd";

    [Authored("show")]
    ClipPlayer _animation;

    [Authored("rating")]
    UniversalTextComponent _ratingText;

    [Authored("sparks")]
    ParticleSystem _sparks;

    [Authored("riseSound")]
    EventReference _riseSound;

    [Authored("fallSound")]
    EventReference _fallSound;
    BattleEnd _battleEnd;
    string _currentAnimation;

    /// <summary>Never reset, because the animation plays only once after a battle.</summary>
    bool _isAnimationStart;

    [Inject]
    void Construct(BattleEnd battleEnd) => _battleEnd = battleEnd;

    public override void PrepareShow()
    {
        base.PrepareShow();
        _currentAnimation = GetAnimationName();
        WriteRating(_battleEnd.RatingStart);
    }

    string GetAnimationName()
    {
        if (_battleEnd.IsCalibrationEnd)
            return CALIBRATION_END_ANIM;
        if (!_battleEnd.IsTierUp)
            return TIER_DOWN_ANIM;
        return _battleEnd.ChangeTierReward.Count > 0 ? TIER_UP_REWARD_ANIM : TIER_UP_ANIM;
    }

    protected override void Frame()
    {
        if (_isAnimationStart || _currentAnimation == null || !_animation.Object.ActiveInHierarchy)
            return;
        _isAnimationStart = true;
        _animation.Play(_currentAnimation);
    }

    /// <summary>Counts the displayed rating from the old to the new value.</summary>
    /// <param name="time">Seconds.</param>
    public void UpdateRating(float time) =>
        Tween.To(() => _battleEnd.RatingStart, WriteRating, _battleEnd.RatingEnd, time).Unscaled().OwnedBy(this);

    void WriteRating(int rating) => _ratingText.SetText($"{rating}");

    public void GoToAnimationEnd() => _animation.NormalizedTime = 1;

    /// <summary>Called by the animation clips, like <see cref="Fall"/>.</summary>
    void Rise()
    {
        _sparks.Play();
        _gameMessenger.RaiseEvent(new PlayAudioEventSignal(_riseSound, out _));
    }

    void Fall() => _gameMessenger.RaiseEvent(new PlayAudioEventSignal(_fallSound, out _));
}
