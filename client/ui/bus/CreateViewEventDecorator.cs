namespace Korvo.UI;

/// <summary>Brings a node's wish for a view to the subscribers of the UI bus.</summary>
public sealed class CreateViewEventDecorator : UIMessage
{
    public const string CreateViewMessageName = "CreateViewEvent";

    public CreateViewEventDecorator(CreateViewEvent viewEvent)
        : this(viewEvent, CreateViewMessageName) { }

    public CreateViewEventDecorator(CreateViewEvent viewEvent, string messageName)
        : base(messageName) => ViewEvent = viewEvent;

    public CreateViewEventDecorator(CreateViewEvent viewEvent, string messageName, string[] parameters)
        : base(messageName, parameters) => ViewEvent = viewEvent;

    public CreateViewEvent ViewEvent { get; }
}
