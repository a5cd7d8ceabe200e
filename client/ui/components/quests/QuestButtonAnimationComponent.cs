namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;
using Korvo.Game.Quests;

/// <summary>Keeps the button of the quest book wobbling and glowing as long as there is something to collect.</summary>
public sealed class QuestButtonAnimationComponent : Component
{
    const float WobblePause = 2, GlowPeriod = 7.8f, Turn = 0.09375f;

    static readonly Color Red = new(1, 0.2117647f, 0.3176471f, 1), Blue = new(0.1764706f, 0.454902f, 0.9686275f, 1),
        Violet = new(0.5647059f, 0.2117647f, 0.8392157f, 1), Rest = new(0.3540565f, 0.1226414f, 1, 1);

    [Authored("icon")] RectTransform _iconTransform;
    [Authored("glow")] Image _glowImage;
    QuestNotificationSource _questNotificationSource;
    bool _isHaveNotifications;
    Sequence _animationSequence, _glowSequence;
    IDisposable _bounceTimer, _glowTimer;

    [Inject] public void Inject(QuestNotificationSource questNotificationSource) => _questNotificationSource = questNotificationSource;

    bool _isNeedAnimate => _isHaveNotifications && IsAlive && Object.ActiveInHierarchy;
    RectTransform _glowTransform => _glowImage.Object.Rect;

    protected override void OnEnabled()
    {
        _questNotificationSource.OnSourceUpdated += Follow;
        Follow();
    }

    protected override void OnDisabled()
    {
        _questNotificationSource.OnSourceUpdated -= Follow;
        StopAnimations();
    }

    void Follow()
    {
        _isHaveNotifications = _questNotificationSource.IsHaveNotifications;
        PlayAnimation();
    }

    void PlayAnimation()
    {
        if (!_isNeedAnimate) StopAnimations();
        else if (_glowSequence == null)
        {
            PlayBounceAnimation();
            PlayGlowAnimation();
        }
    }

    void PlayBounceAnimation()
    {
        _animationSequence?.Kill();
        _animationSequence = new Sequence()
            .Insert(0, Tilt(10, Turn, Ease.OutSine)).Insert(0, _iconTransform.ScaleTo(1.05f, 0.125f, Ease.OutCirc))
            .Insert(Turn, Tilt(-10, Turn, Ease.InSine)).Insert(0.125f, _iconTransform.ScaleTo(1, 0.25f, Ease.InSine))
            .Insert(2 * Turn, Tilt(6, Turn, Ease.OutSine)).Insert(3 * Turn, Tilt(0, Turn / 2, Ease.InSine))
            .OnEnd(() =>
            {
                _animationSequence = null;
                Wait(ref _bounceTimer, WobblePause, () =>
                {
                    _bounceTimer = null;
                    if (_isNeedAnimate) PlayBounceAnimation();
                });
            });
    }

    Tween Tilt(float degrees, float seconds, Ease ease) => _iconTransform.TurnTo(new Vector3(0, 0, degrees), seconds, ease);

    void PlayGlowAnimation()
    {
        Wait(ref _glowTimer, GlowPeriod, () =>
        {
            _glowTimer = null;
            if (_isNeedAnimate) PlayGlowAnimation();
        });
        _glowSequence?.Kill();
        _glowSequence = new Sequence();
        Shine(0, Red, 1.5f, 1.5f, Ease.OutSine);
        Shine(1.5f, Blue, 1.7f, 1.5f, Ease.InSine);
        Shine(3.2f, Red, 1, 1.3f, Ease.OutSine);
        Shine(4.2f, Violet, 2.5f, 1.5f, Ease.InSine);
        Shine(6.7f, Violet, 1, 1, Ease.OutSine);
        _glowSequence.OnEnd(() => _glowSequence = null);

        void Shine(float at, Color color, float seconds, float scale, Ease ease) => _glowSequence
            .Insert(at, _glowImage.TintTo(color, seconds, ease)).Insert(at, _glowTransform.ScaleTo(new Vector3(scale, scale, 1), seconds, ease));
    }

    void Wait(ref IDisposable timer, float seconds, Action then)
    {
        timer?.Dispose();
        timer = _isNeedAnimate ? Clock.After(seconds, then, this) : null;
    }

    void StopAnimations()
    {
        // First, so that what ends now does not begin anew.
        _isHaveNotifications = false;
        _animationSequence?.Kill();
        _glowSequence?.Kill();
        _bounceTimer?.Dispose();
        _glowTimer?.Dispose();
        (_bounceTimer, _glowTimer) = (null, null);
        (_glowImage.Color, _glowTransform.LocalScale) = (Rest, Vector3.One);
        (_iconTransform.LocalEuler, _iconTransform.LocalScale) = (default, Vector3.One);
    }
}
