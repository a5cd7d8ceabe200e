namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Sent when a window starts to appear, and again when it is fully shown.</summary>
public sealed class ViewShowMessage(bool isStarted, View view) : ChannelMessage
{
    public bool isStarted { get; } = isStarted;
    public View View => view;
}
