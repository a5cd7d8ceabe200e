namespace Korvo.Engine;

/// <summary>A button is clicked, and has not done yet what it does.</summary>
public sealed class ButtonClickMessage(NavButton button) : ChannelMessage
{
    public NavButton Button => button;
}
