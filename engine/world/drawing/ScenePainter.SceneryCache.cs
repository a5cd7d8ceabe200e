namespace Korvo.Engine;

using System.Numerics;
using Raylib_cs;

/// <summary>
/// While the camera does not move, the scenery is drawn once and cached with its depth. In each frame, the rest is
/// drawn over a copy of the cache.
/// </summary>
sealed partial class ScenePainter
{
    readonly SceneryStrips _strips = new();
    readonly List<DrawGroup> _stripGroups = [];
    RenderTarget _sceneryCache;
    int? _sceneryCacheHash;

    /// <summary>The view of the window's camera in the last frame.</summary>
    Matrix4x4 _lastView;

    /// <summary>The last frame in which the cache or a strip of it was drawn.</summary>
    long _lastUpdateFrame;
    int _strip;

    /// <summary>
    /// Whether a strip of the cache must be redrawn at the end of the frame. Each camera decides this anew, because the
    /// strip is drawn with the view and the light of the camera that was drawn last.
    /// </summary>
    bool _isStripDue;

    /// <summary>
    /// If false, the scenery is only cached while an overlay dims it (<see cref="Camera.IsDimmed"/>).
    /// </summary>
    public bool CachesScenery { get; set; }

    /// <summary>
    /// Uses the cached scenery until the camera, the light or the buildings change. The cache is also outdated if no
    /// strip was redrawn in the last frame, because it contains the old shadows of people.
    /// </summary>
    /// <param name="target">Must already be bound.</param>
    void DrawWithSceneryCache(VisibleObjects visible, RenderTarget target)
    {
        bool isDimmed = _camera.IsDimmed;
        int hash = HashCode.Combine(
            _camera.RenderHash,
            visible.AllStillSceneryHash,
            visible.StillSceneryHash,
            target.Width,
            target.Height,
            isDimmed
        );
        bool isUpToDate = isDimmed || _lastUpdateFrame == Clock.FrameCount - 1;
        if (hash == _sceneryCacheHash && isUpToDate)
        {
            Copy(_sceneryCache, target);
            _isStripDue = !isDimmed; // Behind an overlay, the scenery stands still.
        }
        else
        {
            Clear(overwrites: true);
            Draw(visible, isStill: true);
            _sceneryCacheHash = null;
            if (_view == _lastView) // A moving camera needs another image in the next frame.
                CacheScenery(target, visible, hash);
        }

        _lastView = _view;
        BindTarget(target); // again, because copying and caching have bound others
        Draw(visible, isStill: false);
    }

    void CacheScenery(RenderTarget target, VisibleObjects visible, int hash)
    {
        if (_sceneryCache == null || _sceneryCache.Width != target.Width || _sceneryCache.Height != target.Height)
        {
            _sceneryCache?.Free();
            _sceneryCache = new(target.Width, target.Height);
        }
        Copy(target, _sceneryCache);
        _sceneryCacheHash = hash;
        _lastUpdateFrame = Clock.FrameCount;
        if (!_camera.IsDimmed)
            _strips.SortTriangles(visible.StillScenery, _view, _sceneryCache.Height);
    }

    static void Copy(RenderTarget from, RenderTarget to)
    {
        Gl.CopyColors(from, to);
        Gl.CopyDepth(from, to);
    }

    /// <summary>
    /// Redraws the next strip of the cached scenery, because it sways in the wind and the shadows of people move over
    /// it.
    /// </summary>
    public void RedrawNextStrip()
    {
        if (!_isStripDue)
            return;

        _strip = (_strip + 1) % SceneryStrips.Count;
        int bottom = SceneryStrips.GetBottomPixelRow(_strip, _sceneryCache.Height);
        int top = SceneryStrips.GetBottomPixelRow(_strip + 1, _sceneryCache.Height);
        _strips.CollectGroupsInStrip(_strip, _stripGroups);

        BindTarget(_sceneryCache);
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(0, bottom, _sceneryCache.Width, top - bottom);
        Clear(overwrites: true);
        Draw(_stripGroups);
        Rlgl.DisableScissorTest();

        foreach (var group in _stripGroups)
            group.Part = null; // CollectGroupsInStrip has limited the group to its triangles in the strip.
        _stripGroups.Clear();
        _lastUpdateFrame = Clock.FrameCount;
    }
}
