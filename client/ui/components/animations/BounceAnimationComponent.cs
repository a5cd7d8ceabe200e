namespace Korvo.UI;

using Korvo.Engine;
using Random = Korvo.Tools.Random;

/// <summary>Draws attention to an object: it bounces three times, pauses, and starts again.</summary>
public class BounceAnimationComponent : Component
{
    /// <summary>The object that bounces; by default the one of this component.</summary>
    [Unused, Optional]
    RectTransform _mainTransform;

    /// <summary>Seconds between two runs of the animation.</summary>
    float _bigPause = 4;

    /// <summary>The longest random addition to the pause, in seconds.</summary>
    float _randomInterval = 2;

    /// <summary>Seconds from one bounce to the next.</summary>
    float _innerPause = 0.6f;

    /// <summary>Multiplies the duration of each bounce, so a higher value is slower.</summary>
    float _speedMultiplier = 1;
    Sequence _animationSequence;

    /// <summary>Seconds until the next run.</summary>
    float _pause;

    protected override void OnEnabled()
    {
        if (_pause <= 0)
            PlayShowAnimation();
    }

    protected override void OnDisabled()
    {
        _pause = 0;
        _animationSequence?.Kill();
    }

    protected override void Frame()
    {
        if (_pause <= 0)
            return;
        _pause -= Clock.UnscaledDelta;
        if (_pause <= 0)
            PlayShowAnimation();
    }

    public void PlayShowAnimation()
    {
        if (_animationSequence is { IsPlaying: true })
            return;
        if (!Object.ActiveInHierarchy)
            ScheduleNextRun();
        else if (_animationSequence == null)
            StartAnimation();
        else
            _animationSequence.Restart();
    }

    void StartAnimation()
    {
        _animationSequence = new Sequence().Unscaled().OnComplete(ScheduleNextRun);
        for (int i = 0; i < 3; i++)
        {
            AddPulse(i * _innerPause, 1.1f);
            AddPulse(i * _innerPause + 0.2f * _speedMultiplier, 1.2f);
        }
    }

    void AddPulse(float time, float scale)
    {
        var target = _mainTransform ? _mainTransform : Transform;
        _animationSequence
            .Insert(time, target.ScaleTo(scale, 0.1f * _speedMultiplier, Ease.OutSine))
            .Insert(time + 0.1f * _speedMultiplier, target.ScaleTo(1, 0.08f * _speedMultiplier, Ease.InSine));
    }

    void ScheduleNextRun() => _pause = _bigPause + Random.Range(0f, 1f) * _randomInterval;
}
