namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A popup: it opens above the screen or popup of now without hiding it.</summary>
public sealed class KorvoUIPopupNode : KorvoUIScreenNode
{
    protected override bool IsPopup => true;

    internal override bool IsSeenWith(string view) =>
        base.IsSeenWith(view) || (Graph.Below(this) as KorvoUIScreenNode)?.IsSeenWith(view) == true;

    // The screen that a popup leads to makes it hide. A popup does not: so this one must go by itself
    // when the navigation returns to the popup below.
    public override void OnExit(Node nextActiveNode, Connection connection)
    {
        base.OnExit(nextActiveNode, connection);
        if (
            Graph.Below(this) is not KorvoUIPopupNode below
            || GetNextNode(nextActiveNode) is KorvoUIPopupNode next && next != below
        )
            return;
        PreHideViews(below);
        HideViews(below);
    }
}
