namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Sent when a window is about to hide, and again when it is hidden.</summary>
public sealed class ViewHideMessage(bool isStarted, View view) : ChannelMessage
{
    public bool isStarted { get; } = isStarted;
    public View View => view;
}
