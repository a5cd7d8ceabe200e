namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Rebuilds the layout of some rectangles. Several requests in one frame cause only one rebuild.</summary>
public sealed class LayoutChangeTracker : Component
{
    /// <summary>
    /// In the order of the rebuild. Inner rectangles must come before those that contain them, because their size
    /// matters there.
    /// </summary>
    public List<RectTransform> TransformsForRebuild = [];

    /// <summary>If true, the layout is rebuilt in the frame of the request, not in the next one.</summary>
    [Unused]
    public bool UpdateAtCurrentFrame;

    /// <summary>Called after each rebuild.</summary>
    [Unused]
    public Action LayoutChanged;

    bool isNeedRebuild;
    int _frameIndex;

    /// <summary>
    /// Requests a rebuild in the next frame. Do not call this in every frame, because each call postpones the rebuild.
    /// </summary>
    public void OnLayoutChange()
    {
        isNeedRebuild = true;
        _frameIndex = Clock.FrameCount;
    }

    public void InsertFirst(RectTransform trackedObject)
    {
        if (trackedObject && !TransformsForRebuild.Contains(trackedObject))
            TransformsForRebuild.Insert(0, trackedObject);
    }

    protected override void Frame()
    {
        // More requests may follow in the same frame.
        bool mayChangeAgain = _frameIndex == Clock.FrameCount && !UpdateAtCurrentFrame;
        if (!isNeedRebuild || mayChangeAgain)
            return;

        isNeedRebuild = false;
        foreach (var rect in TransformsForRebuild)
            UiLayout.RebuildNow(rect); // Ignores destroyed ones.
        LayoutChanged?.Invoke();
    }
}
