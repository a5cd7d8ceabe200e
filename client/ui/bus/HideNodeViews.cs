namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Sent when a node starts to hide its views, and again when all of them are hidden.</summary>
public sealed class HideNodeViews(bool isStarted) : ChannelMessage
{
    public bool IsStarted => isStarted;
}
