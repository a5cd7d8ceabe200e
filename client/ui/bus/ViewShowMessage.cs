namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A window begins to show itself, or is shown.</summary>
public sealed class ViewShowMessage(bool isStarted_, View view) : ChannelMessage
{
    public bool isStarted => isStarted_;
    public View View => view;
}
