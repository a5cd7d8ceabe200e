namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.UI.LocalizationCompoponents;

/// <summary>
/// Shows a value as text or, if it is a key, its translation. If there is no value, the data name is shown.
/// </summary>
[Binds(typeof(LocalizationTextComponent), "_key", FlagMember = nameof(_isLocalization))]
public class TextDataView : AbstractDataView
{
    /// <summary>By default the text on the same object.</summary>
    protected UniversalTextComponent _textComponent;

    [Authored("localized")]
    protected bool _isLocalization;

    protected override void Created()
    {
        _textComponent = _textComponent.OrNull() ?? Object.GetOrAddComponent<UniversalTextComponent>();
        base.Created();
    }

    protected override void SetOutput(object obj)
    {
        string text = obj == null ? DataName : PlainText(obj);
        if (_textComponent)
            _textComponent.SetText(_isLocalization ? Localization.Text(text) : text);
    }

    /// <exception cref="InvalidCastException">The value cannot be converted to a string.</exception>
    protected static string PlainText(object obj) => DataSubscriptions.GetText(obj, Localization.Culture);
}
