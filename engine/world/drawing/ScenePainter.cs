namespace Korvo.Engine;

using System.Numerics;
using Raylib_cs;

/// <summary>Renders the view of one camera into a render target.</summary>
sealed partial class ScenePainter(GpuStore store) : IDisposable
{
    /// <summary>
    /// With software OpenGL, some processors draw this many triangles while another one processes the next. Each such
    /// batch costs as much as a few hundred triangles.
    /// </summary>
    const int TrianglesAtOnce = 8000;

    readonly GpuProgram _scenery = new("lit.vert", "lit.frag");
    readonly GpuProgram _figures = new("lit.vert", "lit.frag", "BONES");
    readonly GpuProgram _outline = new("outline.vert", "outline.frag");
    readonly GpuProgram _halo = new("halo.vert", "halo.frag");
    readonly GpuProgram _unlit = new("unlit.vert", "unlit.frag");

    /// <summary>For surfaces with a texture or a torch, by <see cref="TextureMapUse"/>. Created on first use.</summary>
    readonly GpuProgram[] _detailed = new GpuProgram[Enum.GetValues<MapUse>().Length];

    /// <summary>The programs that already have the uniforms for the camera and the light of this scene.</summary>
    readonly List<GpuProgram> _prepared = [];
    readonly ShadowPainter _shadows = new(store);
    Camera _camera;
    Mood _mood;
    Matrix4x4 _view;
    bool _isCutOut;
    bool _hasShadows;

    static float Time => (float)(Clock.Time % 3600);

    /// <param name="isFirst">True if the render target contains nothing that must be kept.</param>
    public void Draw(Camera camera, VisibleThings seen, GpuPicture picture, bool isFirst)
    {
        _camera = camera;
        _mood = camera.Light;
        _view = camera.View * camera.Projection;
        _isCutOut = camera.Target != null;
        _prepared.Clear();
        _hasShadows = _shadows.Draw(seen, _mood);

        Use(picture);
        _isStripDue = false;
        if (isFirst && !_isCutOut && (KeepsScenery || camera.IsVeiled))
            DrawOverKept(seen, picture);
        else
        {
            Clear(isFirst);
            Draw(seen, isStill: true);
            Draw(seen, isStill: false);
        }
    }

    void Use(GpuPicture picture)
    {
        picture.Use();
        Rlgl.EnableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(_shadows.TextureId);
    }

    /// <summary>
    /// Draws either everything that stands still or everything else. Behind an overlay, only selected objects move.
    /// </summary>
    void Draw(VisibleThings seen, bool isStill)
    {
        if (isStill)
            Draw(seen.Scenery);
        if (isStill == _camera.IsVeiled)
        {
            Draw(seen.Solid);
            Draw(seen.SeeThrough);
        }
        if (!isStill)
            Draw(seen.Front);
    }

    /// <summary>
    /// Clears the render target. For the window, its alpha contains the brightness, which the antialiasing needs. For a
    /// texture, the colours are premultiplied.
    /// </summary>
    void Clear(bool isFirst)
    {
        static byte Byte(float part) => (byte)Math.Clamp(part * 255 + 0.5f, 0, 255);
        bool clearsColor = _camera.Clear == ClearMode.Color || isFirst;
        if (!clearsColor && _camera.Clear == ClearMode.Nothing)
            return;
        var c = _isCutOut && _camera.Clear != ClearMode.Color ? default : _camera.Background;
        c = _isCutOut ? c * new Color(c.A, c.A, c.A) : c with { A = c.R * 0.3f + c.G * 0.6f + c.B * 0.1f };
        Rlgl.ClearColor(Byte(c.R), Byte(c.G), Byte(c.B), Byte(c.A));
        if (!clearsColor)
            Rlgl.ColorMask(false, false, false, false);
        Rlgl.ClearScreenBuffers();
        Rlgl.ColorMask(true, true, true, true);
    }

    void Draw(List<DrawGroup> groups)
    {
        if (groups.Count == 0)
            return;
        Rlgl.EnableDepthMask();
        Rlgl.DisableColorBlend(); // Blending is slow, and opaque objects do not need it.
        int begun = store.Triangles;
        foreach (var group in groups)
        {
            if (group.Mesh.IsHalo || group.Surface.IsTransparent)
                continue;
            DrawLit(group);
            if (!KeepsScenery || store.Triangles < begun + TrianglesAtOnce)
                continue;
            Gl.Flush();
            begun = store.Triangles;
        }
        Rlgl.SetCullFace(0);
        foreach (var group in groups)
            if (group.Mesh.HasOutline && !group.Surface.IsTransparent)
                DrawOutline(group);
        Rlgl.SetCullFace(1);

        Rlgl.DisableDepthMask();
        Rlgl.EnableColorBlend();
        Gl.BlendAdd();
        foreach (var group in groups)
            if (group.Mesh.IsHalo)
                DrawHalo(group);
        Gl.BlendOver(_isCutOut);
        foreach (var group in groups)
        {
            if (group.Mesh.IsHalo || !group.Surface.IsTransparent)
                continue;
            if (group.Surface.IsUnlit)
                DrawUnlit(group);
            else
                DrawLit(group);
        }
    }

    /// <returns>True if the program does not have the uniforms of this scene yet.</returns>
    bool Use(GpuProgram program, DrawGroup group)
    {
        program.Use();
        program.Set("uBones", group.Rows);
        if (_prepared.Contains(program))
            return false;
        _prepared.Add(program);
        program.Set("uView", _view);
        return true;
    }

    GpuProgram ProgramFor(DrawGroup group)
    {
        ref var surface = ref group.Surface;
        if (surface.IsDetailed)
            return _detailed[(int)surface.Use] ??= new("lit.vert", "lit.frag", $"BONES DETAIL MAP_{surface.Use}");
        return group.IsScenery && group.Tints.Length == 1 && surface == Surface.Plain ? _scenery : _figures;
    }

    void DrawLit(DrawGroup group)
    {
        ref var surface = ref group.Surface;
        if (surface.Torch.W > 0 && IsBeyond(surface.Torch, group))
            surface.Torch = default;
        var program = ProgramFor(group);
        if (Use(program, group))
            SetLight(program);
        program.Set("uShade", _hasShadows ? Shadows.Shade(group.Mesh.HasOutline, _mood.ShadowStrength) : default);
        program.Set(
            "uLamps",
            group.Mesh.HasOutline ? 0 : _mood.Lamps + 0.12f * MathF.Sin(Time * 9) * MathF.Sin(Time * 5.3f)
        );
        program.Set("uAlpha", surface.Color.W);
        if (program != _scenery)
        {
            program.Set("uTints", group.Tints);
            program.Set("uColor", surface.Color);
            program.Set("uGlow", surface.Glow);
            program.Set("uRimLight", surface.Rim);
            program.Set("uSnow", surface.Snow);
            program.Set("uStuff", surface.Stuff);
            program.Set("uWobble", surface.Wobble);
        }
        if (surface.IsDetailed)
        {
            program.Set("uTorch", surface.Torch);
            program.Set("uTorchColor", _mood.Torch);
            SetMaps(program, surface, repeats: true);
        }
        bool isMirrored = group.IsMirrored;
        if (isMirrored)
            Rlgl.SetCullFace(0);
        store.Draw(group);
        if (isMirrored)
            Rlgl.SetCullFace(1);
    }

    /// <summary>
    /// Whether the light of a torch does not reach an object. This saves time, because most of a large scene is dark.
    /// </summary>
    static bool IsBeyond(Vector4 torch, DrawGroup group) =>
        group.Ball is var (centre, radius)
        && Vector3.Distance(centre, torch.AsVector3() + Vector3.UnitY) > radius + torch.W;

    void SetLight(GpuProgram program)
    {
        program.Set("uShadow", 0);
        program.Set("uSharpness", Shadows.Sharpness);
        program.Set("uSunView", _shadows.View);
        program.Set("uEye", _camera.Transform.Position);
        program.Set("uToSun", Vector3.Normalize(_mood.ToSun));
        program.Set("uSun", _mood.Sun);
        program.Set("uSky", _mood.Sky);
        program.Set("uGround", _mood.Ground);
        program.Set("uRim", _mood.Rim);
        program.Set("uFogColor", _mood.Fog);
        program.Set("uFog", new Vector2(_mood.FogStart, _mood.FogEnd));
        program.Set("uSolid", _isCutOut ? 1f : 0f);
        program.Set("uTime", Time);
        program.Set(
            "uClouds",
            Material.GetGlobalVector("_CloudTexture_ST") with
            {
                Z = Time * Material.GetGlobalFloat("_CloudSpeed"),
                W = _isCutOut ? 0 : Material.GetGlobalFloat("_ShadowStrength"),
            }
        );
    }

    void SetMaps(GpuProgram program, in Surface surface, bool repeats)
    {
        var first = surface.Map;
        var second = surface.SecondMap;
        program.Set("uMap", 1);
        program.Set("uSecondMap", 2);
        program.Set("uMapPlaces", [first.Place, second.Place]);
        program.Set(
            "uMapUse",
            new Vector4(Bind(1, first), Bind(2, second), first.IsInverted ? 1 : 0, second.IsInverted ? 1 : 0)
        );
        Rlgl.ActiveTextureSlot(0);

        float Bind(int slot, Map map)
        {
            Rlgl.ActiveTextureSlot(slot); // First, because creating a texture binds it.
            uint id = store.IdOf(map.Texture, repeats);
            Rlgl.EnableTexture(id);
            return id == 0 ? 0 : 1;
        }
    }

    void DrawUnlit(DrawGroup group)
    {
        Use(_unlit, group);
        _unlit.Set("uTints", group.Tints);
        _unlit.Set("uColor", group.Surface.Color);
        SetMaps(
            _unlit,
            group.Surface,
            repeats: group.Mesh != Mesh.Quad || group.Surface.Map.Place != new Vector4(1, 1, 0, 0)
        );
        Rlgl.DisableBackfaceCulling();
        store.Draw(group);
        Rlgl.EnableBackfaceCulling();
    }

    /// <summary>Draws an outline if the scene's lighting has one for all models, or if the material has one.</summary>
    void DrawOutline(DrawGroup group)
    {
        const float leastWidth = 0.008f;
        var color = group.Surface.Outline;
        float width = color.W > 0 ? Math.Max(_mood.Outline, leastWidth) * color.W : _mood.Outline;
        if (width <= 0)
            return;
        if (Use(_outline, group))
            _outline.Set("uSolid", _isCutOut ? 1f : 0.02f);
        _outline.Set("uTints", group.Tints);
        _outline.Set("uOutline", color with { W = color.W > 0 ? 1 : 0 });
        _outline.Set("uWidth", width);
        _outline.Set("uPush", DepthOf(color.W > 0 ? 0.3f : 0.06f)); // A highlighted model has no lines inside.
        store.Draw(group);
    }

    /// <summary>
    /// Converts a distance to an offset in the depth buffer, which the shader divides by the distance of the vertex.
    /// </summary>
    float DepthOf(float metres) =>
        2 * metres * (_camera.FlatHeight > 0 ? 1 : _camera.Near * _camera.Far) / (_camera.Far - _camera.Near);

    void DrawHalo(DrawGroup group)
    {
        if (Use(_halo, group))
        {
            _halo.Set("uEye", _camera.Transform.Position);
            _halo.Set("uRight", _camera.Transform.Right);
            _halo.Set("uUp", _camera.Transform.Up);
            _halo.Set("uLamps", _mood.Lamps);
        }
        store.Draw(group);
    }

    public void Dispose()
    {
        _kept?.Free();
        _strips.Dispose();
        _shadows.Dispose();
    }
}
