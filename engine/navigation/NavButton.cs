namespace Korvo.Engine;

/// <summary>A button that can send events to the navigation, either on a click or as soon as it is pressed.</summary>
public sealed class NavButton : Button
{
    [Authored("send"), RefersTo(RefersToAttribute.Message)]
    public List<string> ClickEvents { get; set; } = [];

    [Authored("sendPress"), RefersTo(RefersToAttribute.Message)]
    public List<string> PressEvents { get; set; } = [];

    private protected override bool IsCarefulByDefault => HasOtherClickHandlers(SendClickEvents) || !OnlyNavigates;

    /// <summary>Whether the navigation has a route for each event that a click sends.</summary>
    bool OnlyNavigates => ClickEvents.TrueForAll(name => RouteQuery.HasRoute(name));

    public override void OnPointerClick(PointerEvent e)
    {
        if (IsInteractable)
            Channel.Send(new ButtonClickMessage(this));
        base.OnPointerClick(e);
    }

    // Added after the handlers from the template, because they store data that the next screen needs.
    protected override void Created() => Clicked += SendClickEvents;

    void SendClickEvents() => SendEvents(ClickEvents);

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        if (IsInteractable)
            SendEvents(PressEvents);
    }

    void SendEvents(List<string> events)
    {
        foreach (string name in events.ToArray())
            GameEventMessage.SendEvent(name, Object);
    }
}
