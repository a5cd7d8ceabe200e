namespace Korvo.Engine;

/// <summary>Sent when a button is clicked, before its click handlers are called.</summary>
public sealed class ButtonClickMessage(NavButton button) : ChannelMessage
{
    public NavButton Button => button;
}
