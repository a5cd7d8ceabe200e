namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Lays out some rectangles again, the inner ones first, and says when that is done. All wishes of a frame become one.
/// </summary>
public sealed class LayoutChangeTracker : Component
{
    public List<RectTransform> TransformsForRebuild = [];

    /// <summary>Whether the layout is renewed already in the frame of the wish.</summary>
    [Unused]
    public bool UpdateAtCurrentFrame;

    [Unused]
    public Action LayoutChanged;

    bool isNeedRebuild;
    int _frameIndex;

    public void OnLayoutChange()
    {
        isNeedRebuild = true;
        _frameIndex = Clock.Frame;
    }

    public void InsertFirst(RectTransform trackedObject)
    {
        if (trackedObject && !TransformsForRebuild.Contains(trackedObject))
            TransformsForRebuild.Insert(0, trackedObject);
    }

    protected override void Frame()
    {
        if (!isNeedRebuild || _frameIndex == Clock.Frame && !UpdateAtCurrentFrame)
            return;
        isNeedRebuild = false;
        foreach (var rect in TransformsForRebuild)
            UiLayout.RebuildNow(rect);
        LayoutChanged?.Invoke();
    }
}
