namespace Korvo.UI.LocalizationCompoponents;

using Korvo.Core;

/// <summary>A heading. Its text comes from a key or is set directly. Setting an empty text changes nothing.</summary>
public sealed class HeaderTextComponent : LocalizationTextComponent
{
    protected override void SetLocalization()
    {
        if (string.IsNullOrEmpty(_key))
            return;
        string text = Localization.Text(_key, showUnfoundKey: true);
        SetText(text == "" ? _key : text); // The text can exist and be empty.
    }

    public void SetText(string value)
    {
        if (!string.IsNullOrEmpty(value))
            _textComponent.SetText(value);
    }
}
