namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Sent twice for each screen or popup: when it is entered, and when all its views are shown.</summary>
public sealed class EnterNodeMessage(bool isStarted, KorvoUIScreenNode previousNode, KorvoUIScreenNode node)
    : ChannelMessage
{
    /// <summary>True when the node is entered; false when all its views are shown.</summary>
    public bool isStarted { get; } = isStarted;
    public KorvoUIScreenNode PreviousNode => previousNode;
    public KorvoUIScreenNode Node => node;

    /// <summary>
    /// True for a screen, which replaces the previous windows; false for a popup, which opens over them.
    /// </summary>
    public bool IsScreenNode => node is not KorvoUIPopupNode;

    /// <summary>True if the player has gone back to this node; false if he has just opened it.</summary>
    public bool IsReturn { get; init; }

    /// <summary>
    /// True if a <see cref="ViewCreator"/> has received this message and will report the end of the transition. Between
    /// two scenes there is no ViewCreator, so the node has to continue by itself.
    /// </summary>
    public bool IsFollowed { get; set; }
}
