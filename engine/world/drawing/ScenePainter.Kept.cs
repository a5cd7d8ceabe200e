namespace Korvo.Engine;

using System.Numerics;
using Raylib_cs;

/// <summary>
/// While the camera stands, what stands still is drawn once and kept with its depth, and the rest is drawn over a copy.
/// </summary>
sealed partial class ScenePainter
{
    /// <summary>
    /// In so many frames all of the kept scenery is drawn anew. The strips lie flat like rivers, whose waves would show a
    /// seam between upright ones.
    /// </summary>
    const int Strips = 4;

    readonly List<DrawGroup> _inStrip = [];
    GpuPicture _kept;
    int? _keptShows;

    /// <summary>Where the window's camera looked in the last frame.</summary>
    Matrix4x4 _lastView;

    /// <summary>What <see cref="DrawAhead"/> has to renew; null if there is nothing.</summary>
    VisibleThings _ahead;

    /// <summary>The frame for which a strip was renewed last.</summary>
    long _aheadOf;
    int _strip;

    /// <summary>Off, only what lies behind a veil is kept.</summary>
    public bool KeepsScenery { get; set; }

    /// <summary>
    /// Until the camera, the light or the buildings change. Scenery that was not renewed since the last frame is out of
    /// date: people have left their shadows on it.
    /// </summary>
    void DrawOverKept(VisibleThings seen, GpuPicture picture)
    {
        bool isVeiled = _camera.IsVeiled;
        int shows = HashCode.Combine(_camera.Fingerprint, seen.StillVersion, picture.Width, picture.Height, isVeiled);
        if (shows == _keptShows && (isVeiled || _aheadOf == Clock.Frame))
            Copy(_kept, picture);
        else
        {
            Clear(true);
            Draw(seen, isStill: true);
            _keptShows = null;
            if (_view == _lastView) // A camera on its way sees something else in the next frame.
                Keep(picture, shows);
        }
        _lastView = _view;
        Use(picture);
        Draw(seen, isStill: false);
        if (_keptShows != null && !isVeiled)
            _ahead = seen;
    }

    void Keep(GpuPicture picture, int shows)
    {
        if (_kept == null || _kept.Width != picture.Width || _kept.Height != picture.Height)
        {
            _kept?.Free();
            _kept = new(picture.Width, picture.Height);
        }
        Copy(picture, _kept);
        _keptShows = shows;
    }

    static void Copy(GpuPicture from, GpuPicture to)
    {
        Gl.CopyColors(from, to);
        Gl.CopyDepth(from, to);
    }

    /// <summary>
    /// Draws the next strip of the kept scenery anew, because it sways and people's shadows pass over it.
    /// </summary>
    public void DrawAhead()
    {
        if (_ahead == null)
            return;
        _strip = (_strip + 1) % Strips;
        int height = (_kept.Height + Strips - 1) / Strips;
        int bottom = _strip * height;
        foreach (var group in _ahead.Scenery)
            if (IsBetween(group, 2f * bottom / _kept.Height - 1, 2f * (bottom + height) / _kept.Height - 1))
                _inStrip.Add(group);
        Use(_kept);
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(0, bottom, _kept.Width, height);
        Clear(true);
        Draw(_inStrip);
        Rlgl.DisableScissorTest();
        _inStrip.Clear();
        _ahead = null;
        _aheadOf = Clock.Frame + 1;
    }

    /// <summary>Whether some of it may be seen between two levels of the picture, which is 2 high.</summary>
    bool IsBetween(DrawGroup group, float bottom, float top)
    {
        const float wind = 0.2f; // may bend it so far out of its box
        var middle = new Vector4((group.Mesh.Min + group.Mesh.Max) / 2, 1);
        var half = (group.Mesh.Max - group.Mesh.Min) / 2 + new Vector3(wind);
        var aboveBottom = Above(bottom);
        var aboveTop = Above(top);
        return Vector4.Dot(aboveBottom, middle) > -Reach(aboveBottom)
            && Vector4.Dot(aboveTop, middle) < Reach(aboveTop);

        // the plane that looks like that level, in the space of the mesh: what is seen above it counts above zero
        Vector4 Above(float level)
        {
            var plane =
                new Vector4(_view.M12, _view.M22, _view.M32, _view.M42)
                - level * new Vector4(_view.M14, _view.M24, _view.M34, _view.M44);
            return plane.X * group.Rows[0]
                + plane.Y * group.Rows[1]
                + plane.Z * group.Rows[2]
                + plane.W * Vector4.UnitW;
        }

        float Reach(Vector4 plane) => Vector3.Dot(Vector3.Abs(plane.AsVector3()), half);
    }
}
