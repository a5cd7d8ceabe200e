namespace Korvo.Engine;

using System.Numerics;
using Raylib_cs;

/// <summary>
/// Draws the shadow map of the sun. The shadows of objects that never move are drawn once. Each frame starts with a
/// copy of these and adds the moving objects.
/// </summary>
sealed class ShadowPainter(GpuResources store) : IDisposable
{
    const int Size = 1536;
    const int SmallSize = 512;

    readonly ShaderProgram _depth = new("depth.vert", "depth.frag");
    readonly RenderTarget _allShadows = new(Size, Size, onlyDepth: true);
    readonly RenderTarget _stillShadows = new(Size, Size, onlyDepth: true);
    readonly RenderTarget _smallShadows = new(SmallSize, SmallSize, onlyDepth: true);
    (int SceneryHash, Matrix4x4 View) _stillKey;

    /// <summary>The areas that the last frame has drawn over the still shadows, in pixels.</summary>
    readonly List<(int Left, int Bottom, int Right, int Top)> _changedAreas = [];
    long _changedPixels;

    /// <summary>The shadow map that was drawn last.</summary>
    public uint TextureId { get; private set; }

    /// <summary>The matrix from world space to the shadow map.</summary>
    public Matrix4x4 View { get; private set; }

    /// <returns>False if there are no shadows.</returns>
    public bool Draw(VisibleObjects visible, Lighting lighting)
    {
        // A single model does not need a large shadow map.
        var map = visible.AllStillScenery.Count > 0 ? _allShadows : _smallShadows;
        TextureId = map.TextureId;
        if (!Shadows.AreDrawn || lighting.ShadowSpan <= 0)
            return false;

        const float depth = 120; // In metres, with the focus in the middle.
        var sun = lighting.Focus + Vector3.Normalize(lighting.ShadowsFrom) * (depth / 2);
        var sunView = Matrix4x4.CreateLookAt(sun, lighting.Focus, Vector3.UnitY);
        // An orthographic projection for OpenGL, where the depth is from -1 to 1. That of .NET begins at 0.
        float scale = 1 / (lighting.ShadowSpan / 2);
        View = sunView * new Matrix4x4(scale, 0, 0, 0, 0, scale, 0, 0, 0, 0, -2 / depth, 0, 0, 0, -1, 1);

        Rlgl.EnableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.DisableColorBlend();
        _depth.Use();
        _depth.SetUniform("uView", View);
        if (map == _allShadows)
        {
            RestoreStillShadows(visible);
            map.Bind();
        }
        else
        {
            map.Bind();
            Rlgl.ClearScreenBuffers();
        }
        DrawShadows(visible.Opaque, still: false);
        DrawShadows(visible.FrontObjects, still: false);
        return true;
    }

    /// <summary>
    /// Only restores the areas that were drawn over. With software OpenGL, copying the whole map takes a tenth of the
    /// town's frame time.
    /// </summary>
    void RestoreStillShadows(VisibleObjects visible)
    {
        bool isNew = _stillKey != (visible.AllStillSceneryHash, View);
        if (isNew)
        {
            _stillKey = (visible.AllStillSceneryHash, View);
            _stillShadows.Bind();
            Rlgl.ClearScreenBuffers();
            DrawShadows(visible.AllStillScenery, still: true);
        }

        if (isNew || _changedPixels > Size * Size)
            Gl.CopyDepth(_stillShadows, _allShadows);
        else
            foreach (var (left, bottom, right, top) in _changedAreas)
                Gl.CopyDepth(_stillShadows, _allShadows, left, bottom, right, top);
        _changedAreas.Clear();
        _changedPixels = 0;
    }

    void DrawShadows(List<DrawGroup> groups, bool still)
    {
        foreach (var group in groups)
        {
            if (group.IsStill != still || !group.CastsShadows)
                continue;
            _depth.SetUniform("uBones", group.Matrices.Rows);
            store.Draw(group, includeHidden: true);
            if (!still && TextureId == _allShadows.TextureId)
                MarkChangedArea(group);
        }
    }

    void MarkChangedArea(DrawGroup group)
    {
        var (centre, radius) = group.BoundingSphere;
        var middle = Vector3.Transform(centre, View);
        float reach = radius * new Vector3(View.M11, View.M21, View.M31).Length();
        int left = Pixel(middle.X - reach);
        int right = Pixel(middle.X + reach) + 1;
        int bottom = Pixel(middle.Y - reach);
        int top = Pixel(middle.Y + reach) + 1;
        _changedAreas.Add((left, bottom, right, top));
        _changedPixels += (right - left) * (top - bottom);

        static int Pixel(float place) => (int)Math.Clamp((place + 1) / 2 * Size, 0, Size - 1);
    }

    public void Dispose()
    {
        _allShadows.Free();
        _stillShadows.Free();
        _smallShadows.Free();
    }
}
