/*
 * Wraps a request for a view as a named UIMessage; the constructors differ only in the name and
 * parameters they pass on.
 */
namespace Korvo.UI;

/// <summary>Carries a <see cref="CreateViewEvent"/> to the subscribers of <see cref="UIMessenger"/>.</summary>
public sealed class CreateViewEventDecorator : UIMessage
{
    public const string CreateViewMessageName = "CreateViewEvent";

    public CreateViewEventDecorator(CreateViewEvent viewEvent)
        : this(viewEvent, CreateViewMessageName) { }

    public CreateViewEventDecorator(CreateViewEvent viewEvent, string messageName)
        : base(messageName) => ViewEvent = viewEvent;

    public CreateViewEventDecorator(CreateViewEvent viewEvent, string messageName, string[] parameters)
        : base(messageName, parameters) => ViewEvent = viewEvent;

    /// <summary>
    /// The same instance that was passed in, so setting IsTaken through it marks the sender's own
    /// request.
    /// </summary>
    public CreateViewEvent ViewEvent { get; }
}
