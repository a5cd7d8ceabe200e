namespace Korvo.DevTools;

using Korvo.Engine;

/// <summary>Shows a message, or asks the tester to confirm an action.</summary>
public sealed class CheatUIDialogBox : Component
{
    [Authored("words")]
    Label _messageText;

    [Authored("okText")]
    Label _okButtonText;

    [Authored("cancel")]
    SceneObject _cancelButton;

    [Authored("cancelText")]
    Label _cancelButtonText;
    Action _onOkClick;

    /// <param name="onOk">
    /// Called if the tester confirms. If it is null, only a message is shown, without a cancel button.
    /// </param>
    public void Show(string message, Action onOk, string okText, string cancelText)
    {
        _messageText.Text = message;
        _okButtonText.Text = okText;
        _cancelButtonText.Text = cancelText;
        _onOkClick = onOk;
        _cancelButton.SetActive(onOk != null);
        Object.SetActive(true);
    }

    public void OnOkClick()
    {
        _onOkClick?.Invoke();
        Hide();
    }

    public void Hide() => Object.SetActive(false);
}
