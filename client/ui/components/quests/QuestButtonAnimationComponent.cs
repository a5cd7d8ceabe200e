/*
 * Runs two repeating sequences, a wobble of the icon and a cycle of colour and scale on the glow,
 * while the notification source reports something. PlayAnimation runs on enabling and on each
 * source update, and either starts both or stops both. Each sequence is kept in a field and
 * restarts itself through its completion callback. StopAnimations also puts the icon and glow back
 * to their resting look.
 */
namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;
using Korvo.Game.Quests;

/// <summary>Makes the button of the quest book wobble and glow while there is a reward to collect.</summary>
public sealed class QuestButtonAnimationComponent : Component
{
    const float WobblePause = 2;
    const float GlowPause = 0.1f;
    /// <summary>
    /// Seconds for one tilt. Four of them make 0.375, the moment at which the icon's scale is back
    /// at 1 (0.125 + 0.25).
    /// </summary>
    const float Turn = 0.09375f;

    static readonly Color Red = new(1, 0.2117647f, 0.3176471f, 1);
    static readonly Color Blue = new(0.1764706f, 0.454902f, 0.9686275f, 1);
    static readonly Color Violet = new(0.5647059f, 0.2117647f, 0.8392157f, 1);
    static readonly Color DefaultColor = new(0.3540565f, 0.1226414f, 1, 1);

    [Authored("icon")]
    RectTransform _iconTransform;

    [Authored("glow")]
    Image _glowImage;
    QuestNotificationSource _questNotificationSource;
    Sequence _animationSequence;
    Sequence _glowSequence;

    [Inject]
    public void Inject(QuestNotificationSource questNotificationSource) =>
        _questNotificationSource = questNotificationSource;

    RectTransform _glowTransform => _glowImage.Object.Rect;

    protected override void OnEnabled()
    {
        _questNotificationSource.OnSourceUpdated += PlayAnimation;
        // The source may already have notifications, and the subscription only reports later
        // updates.
        PlayAnimation();
    }

    protected override void OnDisabled()
    {
        _questNotificationSource.OnSourceUpdated -= PlayAnimation;
        StopAnimations();
    }

    void PlayAnimation()
    {
        if (!_questNotificationSource.IsHaveNotifications)
        {
            StopAnimations();
        }
        else if (_glowSequence is not { IsPlaying: true })
        {
            // The glow's state stands for both sequences. Further updates while it plays leave
            // them running, so the button does not jump back to the start.
            PlayBounceAnimation();
            PlayGlowAnimation();
        }
    }

    void PlayBounceAnimation()
    {
        _animationSequence ??= new Sequence()
            .Insert(0, Tilt(10, Turn, Ease.OutSine))
            .Insert(0, _iconTransform.ScaleTo(1.05f, 0.125f, Ease.OutCirc))
            .Insert(Turn, Tilt(-10, Turn, Ease.InSine))
            .Insert(0.125f, _iconTransform.ScaleTo(1, 0.25f, Ease.InSine))
            .Insert(2 * Turn, Tilt(6, Turn, Ease.OutSine))
            .Insert(3 * Turn, Tilt(0, Turn / 2, Ease.InSine))
            .AppendDelay(WobblePause)
            .OnComplete(PlayBounceAnimation);
        _animationSequence.Restart();
    }

    Tween Tilt(float degrees, float seconds, Ease ease) =>
        _iconTransform.RotateTo(new Vector3(0, 0, degrees), seconds, ease);

    void PlayGlowAnimation()
    {
        _glowSequence ??= CreateGlowSequence();
        _glowSequence.Restart();
    }

    Sequence CreateGlowSequence()
    {
        var glow = new Sequence();
        // Each step starts where the one before ends: 1.5, then 1.5 + 1.7 = 3.2, then 4.2 and 6.7,
        // with the end at 7.7. If a duration changes, the later start times must move with it.
        Shine(0, Red, 1.5f, 1.5f, Ease.OutSine);
        Shine(1.5f, Blue, 1.7f, 1.5f, Ease.InSine);
        Shine(3.2f, Red, 1, 1.3f, Ease.OutSine);
        Shine(4.2f, Violet, 2.5f, 1.5f, Ease.InSine);
        // The glow is violet already, so this step only shrinks it from 1.5 to 1 before the next
        // round.
        Shine(6.7f, Violet, 1, 1, Ease.OutSine);
        return glow.AppendDelay(GlowPause).OnComplete(PlayGlowAnimation);

        void Shine(float at, Color color, float seconds, float scale, Ease ease) =>
            glow.Insert(at, _glowImage.TintTo(color, seconds, ease))
                .Insert(at, _glowTransform.ScaleTo(new Vector3(scale, scale, 1), seconds, ease));
    }

    void StopAnimations()
    {
        // The sequences must stop before the resets below, or a running tween could overwrite the
        // resting values.
        _animationSequence?.Kill();
        _glowSequence?.Kill();
        _glowImage.Color = DefaultColor;
        _glowTransform.LocalScale = Vector3.One;
        _iconTransform.LocalEuler = default;
        _iconTransform.LocalScale = Vector3.One;
    }
}
