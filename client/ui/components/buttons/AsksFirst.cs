namespace Korvo.UI;

using Korvo.Engine;

/// <summary>On a button that answers many people at once, which nobody can take back: only "yes" sends the message.</summary>
public sealed class AsksFirst : Component
{
    [Authored("title"), Names(NamesAttribute.Text)]
    string _title;

    [Authored("then"), Names(NamesAttribute.Message)]
    string _message;

    protected override void Created() => Get<Button>().Clicked += Ask;

    void Ask() =>
        DialogWindow.Instance.ShowDialogYesNo(
            _title,
            "message.all_at_once",
            () => GameEventMessage.SendEvent(_message, Object),
            null
        );
}
