namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A required field of a form.</summary>
public sealed class InputItem
{
    [Authored("input")]
    public TextField InputField;

    /// <summary>Shown while the field is marked as missing.</summary>
    [Authored("warning")]
    public SceneObject WarningText;

    [Authored("style")]
    public Style DefaultSprite;

    [Authored("missing")]
    public Style WarningSprite;

    /// <summary>Called when the text changes, while the field is marked as missing.</summary>
    public Action<string> OnInputValueChanged;

    public bool IsEmpty => InputField.Text == "";

    public void Mark(bool isMissing)
    {
        WarningText.SetActive(isMissing);
        InputField.GetComponent<Box>().Style = isMissing ? WarningSprite : DefaultSprite;
    }
}
