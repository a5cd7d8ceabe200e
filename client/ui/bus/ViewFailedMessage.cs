namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A view that a node asked for could not be made; nobody needs to wait for it.</summary>
public sealed class ViewFailedMessage(string viewName) : ChannelMessage
{
    public string ViewName => viewName;
}
