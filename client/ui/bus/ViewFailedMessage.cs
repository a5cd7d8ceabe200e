namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Sent when a view could not be created, so that its node no longer waits for it.</summary>
public sealed class ViewFailedMessage(string viewName) : ChannelMessage
{
    public string ViewName => viewName;
}
