namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A window is going to hide itself, or is hidden.</summary>
public sealed class ViewHideMessage(bool isStarted_, View view) : ChannelMessage
{
    public bool isStarted => isStarted_;
    public View View => view;
}
