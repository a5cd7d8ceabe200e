namespace Korvo.Battle.UI;

using Korvo.Engine;
using Korvo.Extensions;
using Korvo.UI;

/// <summary>The icon of an aura, with a ring that fills while the aura runs out.</summary>
public sealed class StateIcon : Component
{
    /// <summary>How long the ring of a new icon stays empty, in unscaled seconds.</summary>
    const float PROGRESS_COOLDOWN = 0.3f;
    const float SecondsUntilPulse = 0.2f;

    [Authored]
    RectTransform _icon;

    [Authored]
    Image _progress;

    [Authored]
    ImageComponent _activeImage;

    [Authored]
    ImageComponent _cooldownImage;
    float _animateTimeToLarge = 0.3f;
    float _animateTimeToNormal = 0.2f;
    double _createdAt;

    /// <summary>The progress at the first update; null before that.</summary>
    float? _progressIndent;

    protected override void Created()
    {
        _createdAt = Clock.UnscaledTime;
        _activeImage.OnLoaded += _ =>
            new Sequence()
                .Insert(SecondsUntilPulse, _icon.ScaleTo(2, _animateTimeToLarge))
                .Append(_icon.ScaleTo(1, _animateTimeToNormal))
                .OwnedBy(this);
    }

    public void LoadIcon(ContentReference icon, ContentReference cooldownIcon)
    {
        if (icon.IsContentReferenceCorrect())
            _activeImage.SetOutput(icon);
        if (cooldownIcon.IsContentReferenceCorrect())
            _cooldownImage.SetOutput(cooldownIcon);
    }

    /// <summary>
    /// Fills the ring: it shows the progress within the part that was still empty at the first update. With a first
    /// progress of 0.2, it goes from 0.36 to 1.
    /// </summary>
    public void SetProgress(float progress)
    {
        bool isJustCreated = Clock.UnscaledTime - _createdAt < PROGRESS_COOLDOWN;
        if (isJustCreated)
            return;

        _progressIndent ??= progress;
        _progress.FillAmount = float.Lerp(_progressIndent.Value, 1, Math.Clamp(progress, 0, 1));
    }
}
