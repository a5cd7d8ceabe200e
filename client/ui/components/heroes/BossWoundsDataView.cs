/*
 * Writes a bound integer to a text component: at once if it is zero, negative or unchanged,
 * otherwise at the peak of a pulse, 0.2 s after the pulse starts.
 */
namespace Korvo.UI;

using Korvo.Engine;
using Korvo.UI.LocalizationCompoponents;

/// <summary>A counter that pulses when its number changes.</summary>
public sealed class BossWoundsDataView : AbstractDataView
{
    [Authored("writes")]
    UniversalTextComponent _textComponent;

    int _oldValue;
    /// <summary>
    /// Kept in a field because ChangeText also runs later, as a callback without arguments; it
    /// writes whatever number was bound last, not the one that started the pulse.
    /// </summary>
    string _value = "";
    Sequence _animationSequence;

    protected override void SetOutput(object obj)
    {
        if (obj is not int number)
            return;

        _value = number.ToString();
        bool hasNewWounds = number > 0 && number != _oldValue;
        if (!hasNewWounds)
        {
            ChangeText();
        }
        else
        {
            // The number shrinks again before it has reached its full size.
            _animationSequence?.Kill();
            _animationSequence = new Sequence()
                .Unscaled()
                .OwnedBy(this)
                .Insert(0, _textComponent.Transform.ScaleTo(1.3f, 0.2f, Ease.OutQuad).OnComplete(ChangeText))
                .Insert(0.1, _textComponent.Transform.ScaleTo(1, 0.3f));
        }
        _oldValue = number;
    }

    public void ChangeText() => _textComponent.SetText(_value);

    protected override void OnDisabled() => _animationSequence?.Kill();
}
