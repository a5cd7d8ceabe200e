namespace Korvo.UI.LocalizationCompoponents;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>The one way in which the interface writes into its labels.</summary>
public class UniversalTextComponent : Component
{
    Label _text;
    Label _richText;
    ActionList _actionAfterSet;

    public Label Text => _text;
    public Label RichText => _richText;

    protected override void Created()
    {
        if (!_text && !_richText) _richText = Get<Label>();
    }

    public virtual void SetText(string value)
    {
        if (!_text && !_richText)
        {
            VantorLog.LogError(LogCategory.UI, $"Both text component is null. Object name {Name}.");
            return;
        }
        if (_text) _text.Text = value;
        if (_richText) _richText.Text = value;
        _actionAfterSet?.Invoke();
    }

    public string GetText() => GetTextComponent()?.Text ?? "";
    public Label GetTextComponent() => _richText.OrNull() ?? _text.OrNull();

    public void SetColor(Color color)
    {
        if (_text) _text.Color = color;
        if (_richText) _richText.Color = color;
    }
}
