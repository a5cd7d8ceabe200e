namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A popup. It opens over the current screen or popup without hiding it.</summary>
public sealed class KorvoUIPopupNode : KorvoUIScreenNode
{
    protected override bool IsPopup => true;

    internal override bool HasView(string view) =>
        base.HasView(view) || (Graph.FindPreviousNode(this) as KorvoUIScreenNode)?.HasView(view) == true;

    // A popup hides by itself when a screen is entered, but not when another popup is entered. So it is hidden here
    // when the player goes back to the popup below it.
    public override void OnExit(Node nextActiveNode, Connection connection)
    {
        base.OnExit(nextActiveNode, connection);
        if (
            Graph.FindPreviousNode(this) is not KorvoUIPopupNode below
            || GetNextNode(nextActiveNode) is KorvoUIPopupNode next && next != below
        )
            return;
        PreHideViews(below);
        HideViews(below);
    }
}
