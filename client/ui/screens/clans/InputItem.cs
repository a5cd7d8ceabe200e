namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A field of a form that must not stay empty.</summary>
public sealed class InputItem
{
    [Authored("input")]
    public TextField InputField;

    /// <summary>Seen as long as it is missing.</summary>
    [Authored("warning")]
    public SceneObject WarningText;

    [Authored("style")]
    public Style DefaultSprite;

    [Authored("missing")]
    public Style WarningSprite;

    /// <summary>Heard while it is missing.</summary>
    public Action<string> OnInputValueChanged;

    public bool IsEmpty => InputField.Text == "";

    public void Mark(bool isMissing)
    {
        WarningText.SetActive(isMissing);
        InputField.Get<Box>().Style = isMissing ? WarningSprite : DefaultSprite;
    }
}
