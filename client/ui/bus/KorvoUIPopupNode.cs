namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A popup. It opens over the current screen or popup without hiding it.</summary>
public sealed class KorvoUIPopupNode : KorvoUIScreenNode
{
    protected override bool IsPopup => true;

    internal override bool HasView(string view) =>
        base.HasView(view) || (Graph.FindPreviousNode(this) as KorvoUIScreenNode)?.HasView(view) == true;

    // A popup hides by itself when a screen is entered, but not when another popup is entered. So it is hidden here,
    // unless the other popup opens over it.
    public override void OnExit(Node nextActiveNode, Connection connection)
    {
        base.OnExit(nextActiveNode, connection);
        var below = Graph.FindPreviousNode(this) as KorvoUIPopupNode;
        var next = GetNextNode(nextActiveNode) as KorvoUIPopupNode;
        bool opensAnotherPopup = next != null && next != below;
        if (below == null || opensAnotherPopup)
            return;

        // Hides the views that the popup below does not use.
        PreHideViews(below);
        HideViews(below);
    }
}
