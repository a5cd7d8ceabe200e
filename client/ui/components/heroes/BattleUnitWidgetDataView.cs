/*
 * Shows one of two overlapping cards for a bound hero, or both while the hero is being revealed.
 * SetOutput ends any running animation, then calls RevealHero for a hero who has joined but whose
 * animation has not been played, and ShowCard otherwise. During the reveal, RevealCard moves the
 * border between the two masks; at the end, the hero is marked as played and ShowCard restores the
 * resting state.
 */
namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>
/// Shows the card of a hero, locked or unlocked. When the hero has just joined, a glowing line moves up the card and
/// reveals it.
/// </summary>
public sealed class BattleUnitWidgetDataView : ElementDataView
{
    const float LeadTime = 0.25f;
    const float SweepTime = 0.55f;
    const float EndTime = 0.125f;

    static int _idGenerator;

    /// <summary>
    /// Numbers the instances, so that each has its own UpdateName.
    /// </summary>
    readonly int _id = _idGenerator++;

    [Authored("locked")]
    RectMask _lockedContentMask;

    [Authored("unlocked")]
    RectMask _unlockedContentMask;

    [Authored("line"), Optional]
    RectTransform _glowLineTransform;

    [Authored("glow")]
    CanvasGroup _backgroundGlow;

    Sequence _animationSequence;

    protected override string UpdateName => nameof(BattleUnitWidgetDataView) + _id;

    protected override void SetOutput(object obj)
    {
        if (obj is not PlayerUnit hero)
            return;

        // An interrupted animation is treated as played.
        _animationSequence?.Kill();

        bool hasJoined = hero.GetRealAvailableStatus();
        if (hasJoined && !hero.IsAnimationPlayed())
        {
            RevealHero(hero);
            return;
        }

        ShowCard(isUnlocked: hasJoined);
        _glowLineTransform?.Object.SetActive(false);

        // An invitation requests the animation. The hero then glows until the player has left the list of heroes.
        bool wasInvited = hero.IsAnimationRequested();
        bool isNew = wasInvited && !hero.IsHeroViewed;
        _backgroundGlow.Object.SetActive(hasJoined && isNew);
        // A reveal may have left the glow partly transparent.
        _backgroundGlow.Alpha = 1;
    }

    void ShowCard(bool isUnlocked)
    {
        _lockedContentMask.Object.SetActive(!isUnlocked);
        _unlockedContentMask.Object.SetActive(isUnlocked);
        _unlockedContentMask.Enabled = false;
        _lockedContentMask.Enabled = false;
    }

    void RevealHero(PlayerUnit hero)
    {
        foreach (var mask in (RectMask[])[_lockedContentMask, _unlockedContentMask])
        {
            mask.Object.SetActive(true);
            mask.Enabled = true;
        }
        // Starts with only the locked card visible, because both are active from here on.
        RevealCard(0);
        _backgroundGlow.Object.SetActive(true);
        _backgroundGlow.Alpha = 0;

        // The glow starts at 0.25 + 0.75 * 0.55 = 0.6625 seconds and lasts 0.2625, so it is
        // complete at 0.925, together with the line's last step.
        _animationSequence = new Sequence()
            .Unscaled()
            .OwnedBy(this)
            .Insert(LeadTime, Tween.Animate(SweepTime, RevealCard, Ease.Linear))
            .Insert(LeadTime + 0.75f * SweepTime, _backgroundGlow.FadeTo(1, EndTime + 0.25f * SweepTime, Ease.InSine))
            .OnEnd(() =>
            {
                _animationSequence = null;
                hero.SetInviteAnimationPlayedStatus();
                // The hero's status is stored even if the view is gone, but its masks may only be
                // touched while it is alive.
                if (IsAlive)
                    ShowCard(isUnlocked: true);
            });

        if (_glowLineTransform is not { } line)
            return;
        line.Object.SetActive(true);
        line.AnchoredPosition = Vector2.Zero;
        line.LocalScale = new(0, 1, 1);
        _animationSequence
            .Insert(0, line.ScaleTo(Vector3.One, LeadTime, Ease.InSine))
            .Insert(LeadTime, line.SlideYTo(Object.Rect.Size.Y, SweepTime, Ease.Linear))
            .Insert(LeadTime + SweepTime, line.ScaleTo(new Vector3(0, 1, 1), EndTime, Ease.InCubic));
    }

    /// <summary>
    /// Insets the two masks from opposite sides. With a height of 200 and a progress of 0.25, the
    /// unlocked card loses its top 150 and the locked one its bottom 50, so they meet without
    /// overlapping. One height serves both, so the cards must be equally tall.
    /// </summary>
    void RevealCard(float progress)
    {
        float height = _unlockedContentMask.Object.Rect.Size.Y;
        _unlockedContentMask.Padding = _unlockedContentMask.Padding with { Top = height * (1 - progress) };
        _lockedContentMask.Padding = _lockedContentMask.Padding with { Bottom = height * progress };
    }
}
