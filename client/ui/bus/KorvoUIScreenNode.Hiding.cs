namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Logging;

// Hides the views when another screen is entered. See steps 2, 4 and 5 of the transition at the top of
// KorvoUIScreenNode.cs. If the next screen covers the whole window, only the "safe" views hide at once, which the graph
// marks with "early:". The others stay until that screen is complete.
public partial class KorvoUIScreenNode
{
    /// <summary>The views that are being hidden.</summary>
    readonly List<string> _viewsToHide = [];

    /// <summary>True from the entry until all views are requested to hide.</summary>
    bool isEntered;

    void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        var next = message.Node;
        if (!isEntered || !message.IsScreenNode || next.Name == Name)
            return;

        bool coversWindow = next.IsNeedHideMainCamera;
        if (message.isStarted)
        {
            PreHideViews(next);
            if (coversWindow)
                HideSafeViews(next);
            else
                HideViews(next);
        }
        else if (coversWindow)
        {
            // A popup is in front of the new screen, so its animation is still visible.
            if (this is KorvoUIPopupNode)
                HideViews(next);
            else
                InstantHideUnsafeViews(next);
            // The safe views may all have been reported as hidden already.
            Channel.Send(new HideNodeViews(isStarted: _viewsToHide.Count > 0));
        }
    }

    /// <summary>
    /// Notifies the windows that will be hidden. All windows ignore the player's input until that has happened.
    /// </summary>
    /// <param name="uINode">The node that is shown next. Its windows stay.</param>
    protected virtual void PreHideViews(KorvoUIScreenNode uINode)
    {
        foreach (var view in ExcludeViewsOf(uINode, m_usedViews))
            Channel.Send(new PrepareHideViewMessage(view.Name));

        // Only windows that are visible now have to be waited for.
        if (GetPotentialViewsForHide(uINode).Count > 0)
            Channel.Send(new HideNodeViews(isStarted: true));
    }

    List<ViewRef> GetPotentialViewsForHide(KorvoUIScreenNode uINode) =>
        ExcludeViewsOf(uINode, m_usedViews).FindAll(v => IsViewShown(v.Name));

    protected virtual void HideSafeViews(KorvoUIScreenNode uINode) => Hide(ExcludeViewsOf(uINode, GetSafeViews()));

    protected virtual void HideViews(KorvoUIScreenNode uINode)
    {
        isEntered = false;
        Hide(ExcludeViewsOf(uINode, m_usedViews));
    }

    void InstantHideUnsafeViews(KorvoUIScreenNode uINode)
    {
        isEntered = false;
        Hide(ExcludeViewsOf(uINode, GetUnsafeViews()), instant: true);
    }

    List<ViewRef> GetSafeViews() => m_usedViews.FindAll(v => v.SafetyHide);

    List<ViewRef> GetUnsafeViews() => m_usedViews.FindAll(v => !v.SafetyHide);

    static List<ViewRef> ExcludeViewsOf(KorvoUIScreenNode node, List<ViewRef> views) =>
        views.FindAll(v => !node.HasView(v.Name));

    /// <summary>Whether a window belongs to this node or, for a popup, to the screen or a popup below it.</summary>
    internal virtual bool HasView(string view) => m_usedViews.Exists(v => v.Name == view);

    static bool IsViewShown(string view) => View.Find(view) is { IsHidden: false };

    void Hide(List<ViewRef> views, bool instant = false)
    {
        AddHideView(views);
        if (_viewsToHide.Count > 0)
            LimitWaitForViews();
        foreach (var view in views)
            View.RequestHide(view.Name, instant);
    }

    void AddHideView(List<ViewRef> views)
    {
        foreach (var view in views)
            if (IsViewShown(view.Name) && !_viewsToHide.Contains(view.Name))
                _viewsToHide.Add(view.Name);
    }

    void OnViewHideMessageReceive(ViewHideMessage message)
    {
        if (message.isStarted || !_viewsToHide.Contains(message.View.ViewName))
            return;
        VantorLog.PrecreatedLogs.SendViewHidedLog(message.View.ViewName);
        RemoveHidingView(message.View.ViewName);
    }

    void RemoveHidingView(string view)
    {
        bool wasHiding = _viewsToHide.Remove(view);
        if (wasHiding && _viewsToHide.Count == 0)
            AllViewHided();
    }

    /// <summary>Called twice if the safe views were hidden before the others.</summary>
    void AllViewHided()
    {
        Channel.Send(new HideNodeViews(isStarted: false));
        VantorLog.PrecreatedLogs.SendExitNodeLog(Name);
    }

    /// <summary>
    /// Reports that all views are hidden, because the graph was stopped during a transition. Otherwise the windows of
    /// the next graph would stay blocked.
    /// </summary>
    void StopHiding()
    {
        if (_viewsToHide.Count == 0)
            return;
        _viewsToHide.Clear();
        Channel.Send(new HideNodeViews(isStarted: false));
    }
}
