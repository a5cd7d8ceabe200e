namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Sent when a node is about to hide a view.</summary>
public sealed class PrepareHideViewMessage(string viewName) : ChannelMessage
{
    public string ViewName => viewName;
}
