namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A screen or popup is entered, or all its views are shown.</summary>
public sealed class EnterNodeMessage(bool isStarted_, KorvoUIScreenNode previousNode, KorvoUIScreenNode node) : ChannelMessage
{
    public bool isStarted => isStarted_;
    public KorvoUIScreenNode PreviousNode => previousNode;
    public KorvoUIScreenNode Node => node;
    /// <summary>Not a popup: the windows of the screen before have to go.</summary>
    public bool IsScreenNode => node is not KorvoUIPopupNode;
}
