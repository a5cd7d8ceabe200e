namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A node begins to hide its views, or has hidden them all.</summary>
public sealed class HideNodeViews(bool isStarted) : ChannelMessage
{
    public bool IsStarted => isStarted;
}
