namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.UI;

/// <summary>Sends a UI message, "NAME" or "NAME@ONE;TWO". It can open a screen.</summary>
public sealed class SendUIMessage : TutorialUnit
{
    [RefersTo(RefersToAttribute.Message)]
    ValueInput<string> Message;
    UIMessenger _uiMessenger;

    [Inject]
    void Construct(UIMessenger uiMessenger) => _uiMessenger = uiMessenger;

    protected override void Definition()
    {
        base.Definition();
        Message = ValueInput(nameof(Message), "");
    }

    protected override void InnerAction() => _uiMessenger.Raise(_flow.GetValue(Message));
}
