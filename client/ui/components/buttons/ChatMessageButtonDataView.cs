namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Makes a button run the action of an entry of a context menu. The entry is bound with <see cref="BaseButton.Self"/>.
/// </summary>
public sealed class ChatMessageButtonDataView : AbstractDataView
{
    BaseButton _messageButton;

    protected override void Created()
    {
        base.Created();
        GetComponent<Button>().Clicked += Click;
    }

    protected override void SetOutput(object obj) => _messageButton = obj as BaseButton ?? _messageButton;

    public void Click() => _messageButton?.OnClick?.Invoke();
}
