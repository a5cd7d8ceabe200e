namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Lets a button raise a message that has the bound value as its parameter.</summary>
public sealed class ClickMessageDataView : AbstractDataView
{
    [Authored("message"), Names(NamesAttribute.Message)] string _message;

    UIMessenger _uiMessenger;
    string _parameter;

    [Inject] void Construct(UIMessenger uiMessenger) => _uiMessenger = uiMessenger;

    protected override void Created()
    {
        base.Created();
        Get<Button>().Clicked += () => _uiMessenger.RaiseEvent(new UIMessage(_message, _parameter));
    }

    protected override void SetOutput(object obj) => _parameter = GetStringFromData(obj);
}
