namespace Korvo.Engine;

/// <summary>
/// A button that can send messages to the navigation graph, where they are called events. It sends them either on a
/// click or as soon as it is pressed.
/// </summary>
public sealed class NavButton : Button
{
    [Authored("send"), RefersTo(RefersToAttribute.Message)]
    public List<string> ClickEvents { get; set; } = [];

    [Authored("sendPress"), RefersTo(RefersToAttribute.Message)]
    public List<string> PressEvents { get; set; } = [];

    // A careful button ignores taps until the player can have read it. One that only navigates need not be careful,
    // because he can go back.
    private protected override bool IsCarefulByDefault => HasOtherClickHandlers(SendClickEvents) || !OnlyNavigates;

    /// <summary>Whether the navigation has a route for each event that a click sends.</summary>
    bool OnlyNavigates => ClickEvents.TrueForAll(name => RouteQuery.HasRoute(name));

    public override void OnPointerClick(PointerEvent e)
    {
        if (IsInteractable)
            Channel.Send(new ButtonClickMessage(this)); // Sent first, so that the click is logged before its results.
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
        // A copy, because a handler can change the events of the button.
        foreach (string name in events.ToArray())
            GameEventMessage.SendEvent(name, Object);
    }
}
