namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Sent when a node is about to show a view.</summary>
public sealed class PrepareShowViewMessage(string viewName) : ChannelMessage
{
    public string ViewName => viewName;
}
