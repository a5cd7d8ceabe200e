namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A view that the player has left already has nothing more to show: no way back should lead to it.</summary>
public sealed class ViewDoneMessage(string viewName) : ChannelMessage
{
    public string ViewName => viewName;
}
