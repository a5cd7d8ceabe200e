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
    readonly List<DrawGroup> _inStrip = [];
    GpuPicture _kept;
    int? _keptShows;

    /// <summary>The view of the window's camera in the last frame.</summary>
    Matrix4x4 _lastView;

    /// <summary>The last frame in which the cache or a strip of it was drawn.</summary>
    long _renewedIn;
    int _strip;
    bool _isStripDue;

    /// <summary>If false, the scenery is only cached while an overlay dims the world.</summary>
    public bool KeepsScenery { get; set; }

    /// <summary>
    /// Uses the cached scenery until the camera, the light or the buildings change. The cache is also outdated if no
    /// strip was redrawn in the last frame, because it contains the old shadows of people.
    /// </summary>
    void DrawOverKept(VisibleThings seen, GpuPicture picture)
    {
        bool isVeiled = _camera.IsVeiled;
        int shows = HashCode.Combine(
            _camera.Fingerprint,
            seen.StillVersion,
            seen.SceneryVersion,
            picture.Width,
            picture.Height,
            isVeiled
        );
        if (shows == _keptShows && (isVeiled || _renewedIn == Clock.Frame - 1))
        {
            Copy(_kept, picture);
            _isStripDue = !isVeiled;
        }
        else
        {
            Clear(true);
            Draw(seen, isStill: true);
            _keptShows = null;
            if (_view == _lastView) // A moving camera needs another image in the next frame.
                Keep(picture, seen, shows);
        }
        _lastView = _view;
        Use(picture);
        Draw(seen, isStill: false);
    }

    void Keep(GpuPicture picture, VisibleThings seen, int shows)
    {
        if (_kept == null || _kept.Width != picture.Width || _kept.Height != picture.Height)
        {
            _kept?.Free();
            _kept = new(picture.Width, picture.Height);
        }
        Copy(picture, _kept);
        _keptShows = shows;
        _renewedIn = Clock.Frame;
        if (!_camera.IsVeiled)
            _strips.Sort(seen.Scenery, _view, _kept.Height);
    }

    static void Copy(GpuPicture from, GpuPicture to)
    {
        Gl.CopyColors(from, to);
        Gl.CopyDepth(from, to);
    }

    /// <summary>
    /// Redraws the next strip of the cached scenery, because it sways in the wind and the shadows of people move over
    /// it.
    /// </summary>
    public void RenewStrip()
    {
        if (!_isStripDue)
            return;
        _strip = (_strip + 1) % SceneryStrips.Count;
        int bottom = SceneryStrips.Bottom(_strip, _kept.Height);
        _strips.Take(_strip, _inStrip);
        Use(_kept);
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(0, bottom, _kept.Width, SceneryStrips.Bottom(_strip + 1, _kept.Height) - bottom);
        Clear(true);
        Draw(_inStrip);
        Rlgl.DisableScissorTest();
        foreach (var group in _inStrip)
            group.Part = null;
        _inStrip.Clear();
        _renewedIn = Clock.Frame;
    }
}
