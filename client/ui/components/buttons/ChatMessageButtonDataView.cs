namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Lets a button do what the bound line of a context menu does (<see cref="BaseButton.Self"/>).</summary>
public sealed class ChatMessageButtonDataView : AbstractDataView
{
    BaseButton _messageButton;

    protected override void Created()
    {
        base.Created();
        Get<Button>().Clicked += Click;
    }

    protected override void SetOutput(object obj) => _messageButton = obj as BaseButton ?? _messageButton;

    public void Click() => _messageButton?.OnClick?.Invoke();
}
