namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Sent when a view has nothing more to show after the player has left it. The back button then skips it.
/// </summary>
public sealed class ViewDoneMessage(string viewName) : ChannelMessage
{
    public string ViewName => viewName;
}
