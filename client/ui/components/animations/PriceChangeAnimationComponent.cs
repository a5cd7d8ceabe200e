/*
 * Writes the signed difference into a text, then runs one sequence that moves and fades this text
 * while the price swells and shrinks back. The text is transparent until the first call and again
 * after each full run.
 */
namespace Korvo.UI;

using Korvo.Engine;
using Korvo.UI.LocalizationCompoponents;

/// <summary>
/// Animates the change of a price: the difference floats away from the price, which grows for a moment.
/// </summary>
public sealed class PriceChangeAnimationComponent : Component
{
    const float FloatTime = 0.75f;
    const float SwellTime = 0.25f;
    const float StartY = -35;
    const float EndY = -45;

    [Authored]
    Color _positiveColor;

    [Authored]
    Color _negativeColor;

    [Authored]
    UniversalTextComponent textComponent;

    [Authored("price")]
    RectTransform _mainTextTransform;
    Sequence _animationSequence;

    protected override void Created() => textComponent.SetColor(Color.White.WithAlpha(0));

    protected override void Destroyed() => _animationSequence?.Kill();

    public void PlayChangeAnimation(long changeValue)
    {
        // Zero gets no plus sign and, below, the negative colour.
        string sign = changeValue > 0 ? "+" : "";
        textComponent.SetText(sign + FormattedTextDataView.ConvertToShortDigits(changeValue));
        // Must precede the new assignment, because the old sequence's OnEnd sets the field to null
        // and could otherwise clear the new reference.
        _animationSequence?.Kill();

        var label = textComponent.GetTextComponent();
        label.Object.Rect.AnchoredPosition = new(0, StartY);
        // Also makes the text visible again.
        textComponent.SetColor(changeValue > 0 ? _positiveColor : _negativeColor);

        // The price reaches 1.25 after 0.25 seconds and 1 after 0.5, while the text fades until
        // 0.75.
        _animationSequence = new Sequence()
            .Unscaled()
            .OnEnd(() => _animationSequence = null)
            .Insert(0, label.FadeTo(0, FloatTime, Ease.InSine))
            .Insert(0, label.Object.Rect.SlideTo(new(0, EndY), FloatTime, Ease.InSine))
            .Insert(0, _mainTextTransform.ScaleTo(1.25f, SwellTime, Ease.OutSine))
            .Insert(SwellTime, _mainTextTransform.ScaleTo(1, SwellTime, Ease.InSine));
    }
}
