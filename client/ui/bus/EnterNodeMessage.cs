namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A screen or popup is entered, or all its views are shown.</summary>
public sealed class EnterNodeMessage(bool isStarted_, KorvoUIScreenNode previousNode, KorvoUIScreenNode node)
    : ChannelMessage
{
    public bool isStarted => isStarted_;
    public KorvoUIScreenNode PreviousNode => previousNode;
    public KorvoUIScreenNode Node => node;

    /// <summary>True for a screen, whose windows take the place of those before; a popup opens over them.</summary>
    public bool IsScreenNode => node is not KorvoUIPopupNode;

    /// <summary>The player has come back to it, and did not open it anew.</summary>
    public bool IsReturn { get; init; }

    /// <summary>
    /// Some canvas announces the end of the change. Between two scenes there is none, and the node has to go on by
    /// itself.
    /// </summary>
    public bool IsFollowed { get; set; }
}
