namespace Korvo.Engine;

using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

/// <summary>
/// Draws what the cameras see with OpenGL. Needs an open window; the interface is drawn over it afterwards.
/// </summary>
public sealed unsafe class WorldPainter : IRenderer, IDisposable
{
    const int ShadowSize = 1536, SmallShadowSize = 512, FramesUntilForgotten = 600;
    static readonly Vector4[] InPlace = [Vector4.UnitX, Vector4.UnitY, Vector4.UnitZ];

    readonly GpuProgram _scenery = new("lit.vert", "lit.frag"), _figures = new("lit.vert", "lit.frag", "BONES");
    readonly GpuProgram _sceneryDepth = new("depth.vert", "depth.frag"), _figuresDepth = new("depth.vert", "depth.frag", "BONES");
    readonly GpuProgram _outline = new("outline.vert", "outline.frag"), _halo = new("halo.vert", "halo.frag");
    readonly GpuProgram _smooth = new("screen.vert", "smooth.frag"), _shrink = new("screen.vert", "shrink.frag");
    readonly GpuPicture _shadow = new(ShadowSize, ShadowSize, true), _stillShadow = new(ShadowSize, ShadowSize, true);
    readonly GpuPicture _smallShadow = new(SmallShadowSize, SmallShadowSize, true);
    readonly uint _nothing = Rlgl.LoadVertexArray();
    readonly Dictionary<Mesh, GpuMesh> _meshes = [];
    readonly Dictionary<RenderTexture, GpuPicture> _textures = [];
    readonly List<Camera> _cameras = [];
    readonly VisibleThings _seen = new();
    GpuPicture _window, _large;
    Vector3 _eye;
    int _frame, _stillVersion = -1;
    Mood _stillMood;

    public WorldPainter()
    {
        KeepMemory();
        Camera.Painter = Draw;
    }

    /// <summary>
    /// OpenGL in software takes megabytes anew for each frame. The C library would hand them back to the system every time,
    /// and frames would take up to twice as long.
    /// </summary>
    static void KeepMemory()
    {
        const int trimThreshold = -1, topPad = -2, mapThreshold = -3;
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            mallopt(trimThreshold, 1 << 30);
            mallopt(topPad, 64 << 20);
            mallopt(mapThreshold, 32 << 20);
        }
        catch (EntryPointNotFoundException) { } // another C library, with other habits
    }

    [DllImport("libc")] static extern int mallopt(int what, int value);

    /// <summary>Of the last frame, for measuring.</summary>
    public int DrawCalls { get; private set; }
    public int Triangles { get; private set; }

    /// <summary>Draws all enabled cameras: first those that fill textures, then those of the window.</summary>
    public void Draw()
    {
        int width = Device.Width, height = Device.Height;
        _frame++;
        DrawCalls = Triangles = 0;
        GlState.Restore();
        _cameras.AddRange(Camera.Live);
        _cameras.Sort(static (a, b) => a.Depth.CompareTo(b.Depth));
        foreach (var camera in _cameras)
            if (camera.Target != null) DrawTexture(camera);

        if (_window == null || _window.Width != width || _window.Height != height)
        {
            _window?.Free();
            _window = new(width, height);
        }
        bool isFirst = true;
        int smoothing = -1;
        foreach (var camera in _cameras)
        {
            if (camera.Target != null) continue;
            if (camera.PostProcessing) smoothing = Math.Max(smoothing, camera.AntialiasingQuality);
            DrawScene(camera, _window, isFirst, false);
            isFirst = false;
        }
        Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, width, height);
        if (isFirst)
        {
            Rlgl.ClearColor(0, 0, 0, 255);
            Rlgl.ClearScreenBuffers();
        }
        else if (smoothing >= 0) Smooth(smoothing);
        else Gl.CopyToWindow(_window);
        _cameras.Clear();
        ForgetUnused();
        Finish();
    }

    /// <summary>Shows the finished picture. The better the quality, the fainter the edges that are still smoothed.</summary>
    void Smooth(int quality)
    {
        _smooth.Use();
        _smooth.Set("uLeastContrast", quality switch { 0 => 0.1f, 1 => 0.07f, _ => 0.05f });
        Copy(_window, _smooth);
    }

    /// <summary>Draws one camera into its texture at once.</summary>
    void Draw(Camera camera)
    {
        if (camera.Target == null) return;
        GlState.Restore();
        DrawTexture(camera);
        Finish();
    }

    /// <summary>Leaves OpenGL as raylib expects it.</summary>
    static void Finish()
    {
        Rlgl.DisableFramebuffer();
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.DisableTexture();
        Rlgl.DisableDepthTest();
        Rlgl.EnableColorBlend();
        Gl.BlendOver(true);
    }

    // ---- textures ----

    void DrawTexture(Camera camera)
    {
        var target = camera.Target;
        if (target.IsDisposed) return;
        if (!_textures.TryGetValue(target, out var picture)) _textures[target] = picture = new(target.Width, target.Height);
        int width = target.Width * 2, height = target.Height * 2;
        if (_large == null || _large.Width != width || _large.Height != height)
        {
            _large?.Free();
            _large = new(width, height);
        }
        DrawScene(camera, _large, true, true);
        picture.Use();
        Copy(_large, _shrink);
        target.TextureId = picture.TextureId;
        target.Version++;
    }

    void Copy(GpuPicture from, GpuProgram with)
    {
        Rlgl.DisableDepthTest();
        Rlgl.DisableColorBlend();
        with.Use();
        with.Set("uPicture", 0);
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(from.TextureId);
        Rlgl.EnableVertexArray(_nothing);
        Rlgl.DrawVertexArray(0, 3);
        DrawCalls++;
    }

    void ForgetUnused()
    {
        if (_frame % FramesUntilForgotten != 0) return;
        foreach (var (mesh, gpu) in _meshes)
            if (gpu.LastUse < _frame - FramesUntilForgotten)
            {
                gpu.Free();
                _meshes.Remove(mesh);
            }
        foreach (var (texture, picture) in _textures)
            if (texture.IsDisposed)
            {
                picture.Free();
                _textures.Remove(texture);
            }
    }

    GpuMesh Load(Mesh mesh)
    {
        if (!_meshes.TryGetValue(mesh, out var gpu)) _meshes[mesh] = gpu = new(mesh);
        gpu.LastUse = _frame;
        return gpu;
    }

    // ---- a scene ----

    void DrawScene(Camera camera, GpuPicture picture, bool isFirst, bool isCutOut)
    {
        var mood = camera.Mood ?? SceneLight.Current;
        _eye = camera.Transform.Position;
        _seen.Collect(camera);
        // a figure in a window has no scenery around it
        var shadow = _seen.Scenery.Count == 0 ? _smallShadow : _shadow;
        var sunView = DrawShadows(mood, shadow);

        picture.Use();
        Clear(camera, isFirst, isCutOut);
        Rlgl.EnableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.DisableColorBlend(); // opaque things must not pay for it
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(shadow.TextureId);
        var view = camera.View * camera.Projection;
        foreach (var program in (ReadOnlySpan<GpuProgram>)[_scenery, _figures])
        {
            program.Use();
            program.Set("uShadow", 0);
            program.Set("uShade", Shadows.Shade(isCharacter: false));
            program.Set("uSharpness", Shadows.Sharpness);
            program.Set("uView", view);
            program.Set("uSunView", sunView);
            program.Set("uEye", _eye);
            program.Set("uToSun", Vector3.Normalize(mood.ToSun));
            program.Set("uSun", mood.Sun);
            program.Set("uSky", mood.Sky);
            program.Set("uGround", mood.Ground);
            program.Set("uRim", mood.Rim);
            program.Set("uFogColor", mood.Fog);
            program.Set("uFog", new Vector2(mood.FogStart, mood.FogEnd));
            program.Set("uAlpha", 1f);
            program.Set("uSolid", isCutOut ? 1f : 0f);
        }
        DrawFigures(_seen.Solid);
        DrawScenery(mood);
        DrawOutlines(_seen.Solid, view, camera, mood, isCutOut);

        Rlgl.EnableColorBlend();
        Rlgl.DisableDepthMask();
        DrawHalos(camera, view, mood);
        Gl.BlendOver(isCutOut);
        DrawFigures(_seen.SeeThrough);
        Rlgl.EnableDepthMask();
        if (_seen.Front.Count > 0)
        {
            DrawFigures(_seen.Front);
            Rlgl.DisableColorBlend();
            DrawOutlines(_seen.Front, view, camera, mood, isCutOut);
        }
    }

    void Clear(Camera camera, bool isFirst, bool isCutOut)
    {
        bool clearsColor = camera.Clear == ClearMode.Color || isFirst;
        if (!clearsColor && camera.Clear == ClearMode.Nothing) return;
        var c = isCutOut && camera.Clear != ClearMode.Color ? default : camera.Background;
        if (isCutOut && c.A == 0) c = default;
        Rlgl.ClearColor(Byte(c.R), Byte(c.G), Byte(c.B), Byte(isCutOut ? c.A : c.R * 0.3f + c.G * 0.6f + c.B * 0.1f));
        if (!clearsColor) Rlgl.ColorMask(false, false, false, false);
        Rlgl.ClearScreenBuffers();
        Rlgl.ColorMask(true, true, true, true);
    }

    static byte Byte(float part) => (byte)Math.Clamp(part * 255 + 0.5f, 0, 255);

    /// <summary>What stands still casts its shadows once; each frame starts from a copy of that and adds what moves.</summary>
    Matrix4x4 DrawShadows(Mood mood, GpuPicture shadow)
    {
        if (!Shadows.AreDrawn) return default;
        float span = mood.ShadowSpan / 2;
        var toSun = Vector3.Normalize(mood.ToSun);
        var view = Matrix4x4.CreateLookAt(mood.Focus + toSun * 60, mood.Focus, Vector3.UnitY)
            * new Matrix4x4(1 / span, 0, 0, 0, 0, 1 / span, 0, 0, 0, 0, -2 / 120f, 0, 0, 0, -1, 1);
        Rlgl.EnableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.DisableColorBlend();
        if (_seen.Scenery.Count > 0 && mood.ShadowSpan > 0)
        {
            DrawStillShadows(mood, view);
            Gl.CopyDepth(_stillShadow, shadow);
            shadow.Use();
        }
        else
        {
            shadow.Use();
            Rlgl.ClearScreenBuffers();
            if (mood.ShadowSpan <= 0) return Matrix4x4.CreateScale(0); // the sun reaches everything
        }
        _figuresDepth.Use();
        _figuresDepth.Set("uView", view);
        foreach (var group in _seen.Solid) Cast(group);
        foreach (var group in _seen.Front) Cast(group);
        return view;
    }

    void DrawStillShadows(Mood mood, Matrix4x4 view)
    {
        int version = 0;
        foreach (var batch in _seen.Scenery) version = HashCode.Combine(version, batch, batch.Version);
        if (version == _stillVersion && mood == _stillMood) return;
        (_stillVersion, _stillMood) = (version, mood);
        _stillShadow.Use();
        Rlgl.ClearScreenBuffers();
        _sceneryDepth.Use();
        _sceneryDepth.Set("uView", view);
        foreach (var batch in _seen.Scenery)
            foreach (var mesh in batch.Solids) Count(Load(mesh).Draw(true));
    }

    void Cast(DrawGroup group)
    {
        if (!group.CastsShadows || group.Mesh.IsHalo) return;
        _figuresDepth.Set("uBones", group.Rows);
        Count(Load(group.Mesh).Draw(true));
    }

    void DrawScenery(Mood mood)
    {
        _scenery.Use();
        float time = (float)(Clock.Time % 3600);
        _scenery.Set("uTime", time);
        _scenery.Set("uLamps", Flicker(mood, time));
        foreach (var batch in _seen.Scenery)
            foreach (var mesh in batch.Solids) Count(Load(mesh).Draw());
    }

    static float Flicker(Mood mood, float time) => mood.Lamps + 0.12f * MathF.Sin(time * 9) * MathF.Sin(time * 5.3f);

    void DrawFigures(List<DrawGroup> groups)
    {
        if (groups.Count == 0) return;
        _figures.Use();
        var (onCharacters, onThings) = (Shadows.Shade(isCharacter: true), Shadows.Shade(isCharacter: false));
        foreach (var group in groups)
        {
            if (group.Mesh.IsHalo) continue;
            var surface = group.Surface;
            _figures.Set("uBones", group.Rows);
            _figures.Set("uTints", group.Tints);
            _figures.Set("uColor", surface.Color);
            _figures.Set("uAlpha", surface.Color.W);
            _figures.Set("uGlow", surface.Glow);
            _figures.Set("uRimLight", surface.Rim);
            _figures.Set("uSnow", surface.Snow);
            _figures.Set("uShade", group.Mesh.HasOutline ? onCharacters : onThings);
            _figures.Set("uLamps", group.Mesh.HasOutline ? 0f : 1f);
            Count(Load(group.Mesh).Draw());
        }
    }

    /// <summary>Around all figures if the scene's light asks for it, and around whatever a material marks.</summary>
    void DrawOutlines(List<DrawGroup> groups, Matrix4x4 view, Camera camera, Mood mood, bool isCutOut)
    {
        const float leastWidth = 0.008f;
        bool isOn = false;
        foreach (var group in groups)
        {
            var color = group.Surface.Outline;
            float width = color.W > 0 ? Math.Max(mood.Outline, leastWidth) * color.W : mood.Outline;
            if (width <= 0 || !group.Mesh.HasOutline) continue;
            if (!isOn)
            {
                isOn = true;
                Rlgl.SetCullFace(0);
                _outline.Use();
                _outline.Set("uView", view);
                _outline.Set("uSolid", isCutOut ? 1f : 0.02f);
            }
            _outline.Set("uBones", group.Rows);
            _outline.Set("uTints", group.Tints);
            _outline.Set("uOutline", color with { W = color.W > 0 ? 1 : 0 });
            _outline.Set("uWidth", width);
            _outline.Set("uPush", DepthOf(color.W > 0 ? 0.3f : 0.06f, camera)); // a chosen figure has no lines inside
            Count(Load(group.Mesh).Draw());
        }
        if (isOn) Rlgl.SetCullFace(1);
    }

    /// <summary>A distance as the depth buffer counts it, before the shader divides it by that of the point.</summary>
    static float DepthOf(float metres, Camera camera) =>
        2 * metres * (camera.FlatHeight > 0 ? 1 : camera.Near * camera.Far) / (camera.Far - camera.Near);

    void DrawHalos(Camera camera, Matrix4x4 view, Mood mood)
    {
        Gl.BlendAdd();
        _halo.Use();
        _halo.Set("uView", view);
        _halo.Set("uEye", _eye);
        _halo.Set("uRight", camera.Transform.Right);
        _halo.Set("uUp", camera.Transform.Up);
        _halo.Set("uLamps", mood.Lamps);
        _halo.Set("uPlace", InPlace);
        foreach (var batch in _seen.Scenery)
            foreach (var mesh in batch.Halos) Count(Load(mesh).Draw());
        foreach (var group in _seen.Solid)
            if (group.Mesh.IsHalo)
            {
                _halo.Set("uPlace", group.Rows);
                Count(Load(group.Mesh).Draw());
            }
    }

    void Count(int triangles)
    {
        DrawCalls++;
        Triangles += triangles;
    }

    public void Dispose()
    {
        Camera.Painter = null;
        foreach (var gpu in _meshes.Values) gpu.Free();
        foreach (var picture in _textures.Values) picture.Free();
        foreach (var picture in new[] { _window, _large, _shadow, _stillShadow, _smallShadow }) picture?.Free();
        _meshes.Clear();
        _textures.Clear();
    }
}
