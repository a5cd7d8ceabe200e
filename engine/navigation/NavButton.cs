namespace Korvo.Engine;

/// <summary>A button that can send events to the navigation, either on a click or as soon as it is pressed.</summary>
public sealed class NavButton : Button
{
    [Authored("send"), Names(NamesAttribute.Message)]
    public List<string> ClickEvents { get; set; } = [];

    [Authored("sendPress"), Names(NamesAttribute.Message)]
    public List<string> PressEvents { get; set; } = [];

    private protected override bool IsDeed => HasMoreThan(SendClick) || !OnlyLeads;

    /// <summary>Whether the navigation has a route for each event that a click sends.</summary>
    bool OnlyLeads => ClickEvents.TrueForAll(name => WayQuestion.Ask(name));

    private protected override void Tap()
    {
        if (IsInteractable)
            Channel.Send(new ButtonClickMessage(this));
        base.Tap();
    }

    // Added after the handlers from the template, because they store data that the next screen needs.
    protected override void Created() => Clicked += SendClick;

    void SendClick() => Send(ClickEvents);

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        if (IsInteractable)
            Send(PressEvents);
    }

    void Send(List<string> events)
    {
        foreach (string name in events.ToArray())
            GameEventMessage.SendEvent(name, Object);
    }
}
