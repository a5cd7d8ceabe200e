namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Asks for confirmation before a button acts on many people at once, such as refusing all requests, because that
/// cannot be undone.
/// </summary>
public sealed class AsksFirst : Component
{
    [Authored("title"), RefersTo(RefersToAttribute.Text)]
    string _title;

    [Authored("then"), RefersTo(RefersToAttribute.Message)]
    string _message;

    protected override void Created() => GetComponent<Button>().Clicked += AskForConfirmation;

    void AskForConfirmation() =>
        DialogWindow.Instance.ShowDialogYesNo(
            _title,
            "message.all_at_once",
            onOk: () => GameEventMessage.SendEvent(_message, Object),
            onCancel: null
        );
}
