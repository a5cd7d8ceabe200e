namespace Korvo.UI;

using Korvo.Engine;
using Korvo.UI.LocalizationCompoponents;

/// <summary>
/// Base class of the two views that animate a spell slot. They share an overlay with a text, two borders, and the flash
/// with which the overlay disappears.
/// </summary>
public abstract class SpellSlotDataView : AbstractDataView
{
    const float FlashTime = 0.15f;

    [Authored("timer")]
    protected SceneObject _timerObject;

    [Authored("text")]
    protected UniversalTextComponent _textComponent;

    /// <summary>Visible during a cooldown.</summary>
    [Authored("border")]
    protected RectTransform _selectionBorder;

    /// <summary>Flashes when the overlay disappears.</summary>
    [Authored("activeBorder")]
    protected RectTransform _activeSelectionBorder;

    [Authored("fill")]
    protected Image _fillImage;
    protected Sequence _animationSequence;

    public bool IsAnimating() => _animationSequence is { IsPlaying: true };

    protected void Show(bool timer, bool border, bool activeBorder)
    {
        _timerObject.SetActive(timer);
        _selectionBorder.Object.SetActive(border);
        _activeSelectionBorder.Object.SetActive(activeBorder);
    }

    /// <summary>
    /// Adds the flash to the end of a sequence, and remembers the sequence as the current animation. The border stays
    /// smaller until the next cooldown resets it.
    /// </summary>
    protected Sequence AppendFlash(Sequence sequence) =>
        _animationSequence = sequence
            .Append(_activeSelectionBorder.ScaleTo(1.15f, FlashTime, Ease.InSine))
            .Append(_activeSelectionBorder.ScaleTo(0.8f, FlashTime, Ease.OutSine))
            .AppendCallback(Hide);

    /// <summary>Hides the overlay, but does not stop an animation.</summary>
    protected void Hide()
    {
        _animationSequence = null;
        Show(timer: false, border: false, activeBorder: false);
    }

    protected override void Destroyed()
    {
        _animationSequence?.Kill();
        base.Destroyed();
    }
}
