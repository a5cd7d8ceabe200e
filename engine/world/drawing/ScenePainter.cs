namespace Korvo.Engine;

using System.Numerics;
using Raylib_cs;

/// <summary>Renders the view of one camera into a render target.</summary>
sealed partial class ScenePainter(GpuResources store) : IDisposable
{
    /// <summary>
    /// The number of triangles after which OpenGL is told to start drawing. With software OpenGL, some processors then
    /// draw them while another one processes the next. Each start costs as much as a few hundred triangles.
    /// </summary>
    const int TrianglesPerFlush = 8000;

    readonly ShaderProgram _scenery = new("lit.vert", "lit.frag");
    readonly ShaderProgram _figures = new("lit.vert", "lit.frag", "BONES");
    readonly ShaderProgram _outline = new("outline.vert", "outline.frag");
    readonly ShaderProgram _halo = new("halo.vert", "halo.frag");
    readonly ShaderProgram _unlit = new("unlit.vert", "unlit.frag");

    /// <summary>For surfaces with a texture or a torch, by <see cref="TextureMapUse"/>. Created on first use.</summary>
    readonly ShaderProgram[] _detailedPrograms = new ShaderProgram[Enum.GetValues<TextureMapUse>().Length];

    /// <summary>The programs that already have the uniforms for the camera and the light of this scene.</summary>
    readonly List<ShaderProgram> _preparedPrograms = [];
    readonly ShadowPainter _shadows = new(store);
    Camera _camera;
    Lighting _lighting;
    Matrix4x4 _view;

    /// <summary>Whether the image is for a texture, which needs a real alpha, instead of for the window.</summary>
    bool _isForTexture;
    bool _hasShadows;

    static float Time => (float)(Clock.Time % 3600);

    /// <param name="overwrites">If false, the camera draws over what the target already contains.</param>
    public void Draw(Camera camera, VisibleObjects visible, RenderTarget target, bool overwrites)
    {
        _camera = camera;
        _lighting = camera.CurrentLighting;
        _view = camera.View * camera.Projection;
        _isForTexture = camera.TargetTexture != null;
        _preparedPrograms.Clear();
        _isStripDue = false; // DrawWithSceneryCache sets it, if it uses the cache.
        _hasShadows = _shadows.Draw(visible, _lighting);

        BindTarget(target);
        // Behind an overlay, the scenery stands still, so it is always cached then.
        bool usesCache = CachesScenery || camera.IsDimmed;
        if (overwrites && !_isForTexture && usesCache)
            DrawWithSceneryCache(visible, target);
        else
        {
            Clear(overwrites);
            Draw(visible, isStill: true);
            Draw(visible, isStill: false);
        }
    }

    void BindTarget(RenderTarget target)
    {
        target.Bind();
        Rlgl.EnableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(_shadows.TextureId);
    }

    /// <summary>
    /// Draws either everything that stands still or everything else. Behind an overlay, only selected objects move.
    /// </summary>
    void Draw(VisibleObjects visible, bool isStill)
    {
        if (isStill)
            Draw(visible.StillScenery);
        if (isStill == _camera.IsDimmed)
        {
            Draw(visible.Opaque);
            Draw(visible.Transparent);
        }
        if (!isStill)
            Draw(visible.FrontObjects);
    }

    /// <summary>
    /// Clears the render target completely if it is overwritten, otherwise as <see cref="Camera.Clear"/> says. For the
    /// window, its alpha contains the brightness, which the antialiasing needs. For a texture, the colours are
    /// premultiplied.
    /// </summary>
    void Clear(bool overwrites)
    {
        static byte Byte(float part) => (byte)Math.Clamp(part * 255 + 0.5f, 0, 255);
        bool clearsColor = _camera.Clear == ClearMode.Color || overwrites;
        if (!clearsColor && _camera.Clear == ClearMode.Nothing)
            return;
        var c = _isForTexture && _camera.Clear != ClearMode.Color ? default : _camera.Background;
        c = _isForTexture ? c * new Color(c.A, c.A, c.A) : c with { A = c.R * 0.3f + c.G * 0.6f + c.B * 0.1f };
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

        int trianglesBefore = store.Triangles;
        foreach (var group in groups)
        {
            if (group.Mesh.IsHalo || group.Surface.IsTransparent)
                continue;
            DrawLit(group);
            if (!CachesScenery || store.Triangles < trianglesBefore + TrianglesPerFlush)
                continue;
            Gl.Flush();
            trianglesBefore = store.Triangles;
        }

        Rlgl.SetCullFace(0);
        foreach (var group in groups)
            if (group.Mesh.HasOutline && !group.Surface.IsTransparent)
                DrawOutline(group);
        Rlgl.SetCullFace(1);

        Rlgl.DisableDepthMask();
        Rlgl.EnableColorBlend();
        Gl.SetAdditiveBlendFunction();
        foreach (var group in groups)
            if (group.Mesh.IsHalo)
                DrawHalo(group);

        Gl.SetAlphaBlendFunction(_isForTexture);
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
    bool UseProgram(ShaderProgram program, DrawGroup group)
    {
        program.Use();
        program.SetUniform("uBones", group.Matrices.Rows);
        if (_preparedPrograms.Contains(program))
            return false;
        _preparedPrograms.Add(program);
        program.SetUniform("uView", _view);
        return true;
    }

    ShaderProgram SelectProgram(DrawGroup group)
    {
        ref var surface = ref group.Surface;
        if (surface.IsDetailed)
            return _detailedPrograms[(int)surface.MapUse] ??= new(
                "lit.vert",
                "lit.frag",
                $"BONES DETAIL MAP_{surface.MapUse}"
            );
        return group.IsScenery && group.Tints.Length == 1 && surface == Surface.Default ? _scenery : _figures;
    }

    void DrawLit(DrawGroup group)
    {
        ref var surface = ref group.Surface;
        if (surface.Torch.W > 0 && IsOutOfReach(surface.Torch, group))
            surface.Torch = default;

        var program = SelectProgram(group);
        if (UseProgram(program, group))
            SetLightUniforms(program);

        program.SetUniform(
            "uShade",
            _hasShadows ? Shadows.GetShaderParameters(group.Mesh.HasOutline, _lighting.ShadowStrength) : default
        );
        program.SetUniform(
            "uLamps",
            group.Mesh.HasOutline ? 0 : _lighting.Lamps + 0.12f * MathF.Sin(Time * 9) * MathF.Sin(Time * 5.3f)
        );
        program.SetUniform("uAlpha", surface.Color.W);
        if (program != _scenery)
        {
            program.SetUniform("uTints", group.Tints);
            program.SetUniform("uColor", surface.Color);
            program.SetUniform("uGlow", surface.Glow);
            program.SetUniform("uRimLight", surface.Rim);
            program.SetUniform("uSnow", surface.Snow);
            program.SetUniform("uStuff", surface.Coating);
            program.SetUniform("uWobble", surface.Wobble);
        }

        if (surface.IsDetailed)
        {
            program.SetUniform("uTorch", surface.Torch);
            program.SetUniform("uTorchColor", _lighting.Torch);
            SetTextureUniforms(program, surface, repeats: true);
        }

        bool isMirrored = group.IsMirrored;
        if (isMirrored)
            Rlgl.SetCullFace(0);
        store.Draw(group);
        if (isMirrored)
            Rlgl.SetCullFace(1);
    }

    /// <summary>
    /// True if the light of a torch does not reach an object. The torch is then ignored, which saves time, because most
    /// of a large scene is dark.
    /// </summary>
    static bool IsOutOfReach(Vector4 torch, DrawGroup group) =>
        group.BoundingSphere is var (centre, radius)
        && Vector3.Distance(centre, torch.AsVector3() + Vector3.UnitY) > radius + torch.W;

    void SetLightUniforms(ShaderProgram program)
    {
        program.SetUniform("uShadow", 0);
        program.SetUniform("uSharpness", Shadows.Sharpness);
        program.SetUniform("uSunView", _shadows.View);
        program.SetUniform("uEye", _camera.Transform.Position);
        program.SetUniform("uToSun", Vector3.Normalize(_lighting.ToSun));
        program.SetUniform("uSun", _lighting.Sun);
        program.SetUniform("uSky", _lighting.Sky);
        program.SetUniform("uGround", _lighting.Ground);
        program.SetUniform("uRim", _lighting.Rim);
        program.SetUniform("uFogColor", _lighting.Fog);
        program.SetUniform("uFog", new Vector2(_lighting.FogStart, _lighting.FogEnd));
        program.SetUniform("uSolid", _isForTexture ? 1f : 0f);
        program.SetUniform("uTime", Time);
        program.SetUniform(
            "uClouds",
            Material.GetGlobalVector("_CloudTexture_ST") with
            {
                Z = Time * Material.GetGlobalFloat("_CloudSpeed"),
                W = _isForTexture ? 0 : Material.GetGlobalFloat("_ShadowStrength"),
            }
        );
    }

    void SetTextureUniforms(ShaderProgram program, in Surface surface, bool repeats)
    {
        var first = surface.Map;
        var second = surface.SecondMap;
        program.SetUniform("uMap", 1);
        program.SetUniform("uSecondMap", 2);
        program.SetUniform("uMapPlaces", [first.Place, second.Place]);
        program.SetUniform(
            "uMapUse",
            new Vector4(Bind(1, first), Bind(2, second), first.IsInverted ? 1 : 0, second.IsInverted ? 1 : 0)
        );
        Rlgl.ActiveTextureSlot(0);

        float Bind(int slot, TextureMap map)
        {
            Rlgl.ActiveTextureSlot(slot); // Selects the slot first, because creating a texture binds it.
            uint id = store.GetTextureId(map.Texture, repeats);
            Rlgl.EnableTexture(id);
            return id == 0 ? 0 : 1;
        }
    }

    void DrawUnlit(DrawGroup group)
    {
        UseProgram(_unlit, group);
        _unlit.SetUniform("uTints", group.Tints);
        _unlit.SetUniform("uColor", group.Surface.Color);
        SetTextureUniforms(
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
        const float minWidth = 0.008f;
        var color = group.Surface.Outline;
        float width = color.W > 0 ? Math.Max(_lighting.Outline, minWidth) * color.W : _lighting.Outline;
        if (width <= 0)
            return;
        if (UseProgram(_outline, group))
            _outline.SetUniform("uSolid", _isForTexture ? 1f : 0.02f);
        _outline.SetUniform("uTints", group.Tints);
        _outline.SetUniform("uOutline", color with { W = color.W > 0 ? 1 : 0 });
        _outline.SetUniform("uWidth", width);
        _outline.SetUniform("uPush", ToDepthOffset(color.W > 0 ? 0.3f : 0.06f)); // A highlighted model has no lines inside.
        store.Draw(group);
    }

    /// <summary>
    /// Converts a distance to an offset in the depth buffer, which the shader divides by the distance of the vertex.
    /// </summary>
    float ToDepthOffset(float metres) =>
        2 * metres * (_camera.IsOrthographic ? 1 : _camera.Near * _camera.Far) / (_camera.Far - _camera.Near);

    void DrawHalo(DrawGroup group)
    {
        if (UseProgram(_halo, group))
        {
            _halo.SetUniform("uEye", _camera.Transform.Position);
            _halo.SetUniform("uRight", _camera.Transform.Right);
            _halo.SetUniform("uUp", _camera.Transform.Up);
            _halo.SetUniform("uLamps", _lighting.Lamps);
        }
        store.Draw(group);
    }

    public void Dispose()
    {
        _sceneryCache?.Free();
        _strips.Dispose();
        _shadows.Dispose();
    }
}
