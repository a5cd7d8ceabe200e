namespace Korvo.Engine;

/// <summary>
/// A button that can send events to the navigation, when it is clicked or already when it is pressed.
/// </summary>
public sealed class NavButton : Button
{
    [Authored("send"), Names(NamesAttribute.Message)]
    public List<string> ClickEvents { get; set; } = [];

    [Authored("sendPress"), Names(NamesAttribute.Message)]
    public List<string> PressEvents { get; set; } = [];

    private protected override bool IsDeed => HasMoreThan(SendClick) || !OnlyLeads;

    /// <summary>Every message of its click is one for which the navigation has a way.</summary>
    bool OnlyLeads => ClickEvents.TrueForAll(name => WayQuestion.Ask(name));

    private protected override void Tap()
    {
        if (IsInteractable)
            Channel.Send(new ButtonClickMessage(this));
        base.Tap();
    }

    // After what the template has authored: a click first stores what the next screen needs, then leads there.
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
