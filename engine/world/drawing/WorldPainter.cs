namespace Korvo.Engine;

using Raylib_cs;

/// <summary>
/// Renders what the cameras see, but only if the player can see a change. Needs an open window. The interface is drawn
/// over the world afterwards.
/// </summary>
/// <remarks>
/// <para>While windows cover or dim the world, its whole image is paused, unless a camera forbids it.</para>
/// <para>While an overlay in the world dims the scenery, only the objects in front of it are updated.</para>
/// <para>A texture is only rendered again if its camera sees a change.</para>
/// </remarks>
public sealed unsafe class WorldPainter : IRenderer, IDisposable
{
    readonly GpuResources _resources = new();
    readonly ScenePainter _scenePainter;
    readonly ShaderProgram _antialiasing = new("screen.vert", "smooth.frag");
    readonly ShaderProgram _antialiasingWithAlpha = new("screen.vert", "smooth.frag", "CUT_OUT");
    readonly ShaderProgram _downsampling = new("screen.vert", "shrink.frag");
    readonly uint _emptyVertexArray = Rlgl.LoadVertexArray();
    readonly List<Camera> _cameras = [];
    readonly VisibleObjects _visible = new();
    readonly WorldVisibility _visibility = new();

    /// <summary>The last image of the world, without antialiasing.</summary>
    (RenderTarget Target, int Hash, long Frame) _world;

    /// <summary>The image of the paused world, with antialiasing.</summary>
    RenderTarget _pausedWorld;

    /// <summary>
    /// A hash of the cameras and the scenery in the paused image; null while the world is not paused.
    /// </summary>
    int? _pausedHash;

    public WorldPainter()
    {
        // Scenery is only cached with software OpenGL (llvmpipe). A graphics card draws it as fast as a cached copy.
        _scenePainter = new(_resources) { CachesScenery = Device.GraphicsCardName.Contains("llvmpipe") };
        Current = this;
    }

    /// <summary>Null without a window.</summary>
    internal static WorldPainter Current { get; private set; }

    /// <summary>In the last frame, for measurements.</summary>
    public int DrawCalls => _resources.DrawCalls;
    public int Triangles => _resources.Triangles;

    /// <summary>If false, the world is also rendered behind windows. For measurements.</summary>
    internal bool PausesWhenCovered { get; set; } = true;

    /// <summary>
    /// If false, the scenery is only cached while an overlay dims it. For measurements and comparisons.
    /// </summary>
    internal bool CachesScenery
    {
        get => _scenePainter.CachesScenery;
        set => _scenePainter.CachesScenery = value;
    }

    /// <summary>Renders all enabled cameras: first those that render into textures, then those of the window.</summary>
    public void Draw()
    {
        GlState.RestoreDefaults();
        _resources.BeginFrame();
        _visibility.Update();

        var nextView = NextUndrawnView; // Only this one: as soon as it is drawn, the property returns the next.
        foreach (var view in _visibility.Views)
            if (view.HasTargetTexture || view == nextView)
                DrawToTexture(view.UpdateCamera(), supersample: false);

        _cameras.AddRange(Camera.AllEnabled);
        _cameras.Sort(static (a, b) => a.Depth.CompareTo(b.Depth));
        foreach (var camera in _cameras)
            if (camera.TargetTexture != null)
                DrawToTexture(camera, supersample: false);
        _cameras.RemoveAll(static camera => camera.TargetTexture != null);

        if (_cameras.Count == 0)
        {
            _pausedHash = null;
            BindWindow();
            Rlgl.ClearColor(0, 0, 0, 255);
            Rlgl.ClearScreenBuffers();
        }
        else if (
            PausesWhenCovered
            && _visibility.HidesWorld
            && _cameras.TrueForAll(static camera => camera.PausesWhenCovered)
        )
            ShowPausedWorld();
        else
        {
            _pausedHash = null;
            DrawWorld();
            ShowWorld(target: null);
            // Redraws the strip last: with software OpenGL, this thread can work on it while other processors are still
            // busy with the antialiasing.
            _scenePainter.RedrawNextStrip();
        }
        _cameras.Clear();
        ResetDrawingState();
    }

    /// <summary>
    /// The next model view that was never rendered. The first time takes so long that only one such view is rendered
    /// per frame when a window opens.
    /// </summary>
    ModelView NextUndrawnView => _visibility.Views.Find(static view => !view.HasTargetTexture);

    /// <summary>
    /// Only renders the next model view that was never rendered. For the frames before a screenshot, which are not
    /// shown.
    /// </summary>
    public void DrawNextModelView()
    {
        _visibility.Update();
        if (NextUndrawnView is not { } nextView)
            return;

        GlState.RestoreDefaults();
        _resources.BeginFrame();
        var camera = nextView.UpdateCamera();
        DrawToTexture(camera, supersample: false);
        ResetDrawingState();
    }

    /// <summary>
    /// Shows the image of the paused world. People stand still in it, but it is rendered again when the camera, the
    /// light or the buildings change.
    /// </summary>
    void ShowPausedWorld()
    {
        int hash = 0;
        foreach (var camera in _cameras)
            hash = CollectAndHash(camera, hash);
        if (_pausedHash != hash)
        {
            // Uses the image of the last frame if possible, so that the window that opens gets more time.
            if (_world.Hash != hash || _world.Frame != Clock.FrameCount - 1)
                DrawWorld();
            FitToWindow(ref _pausedWorld);
            ShowWorld(_pausedWorld);
        }
        _pausedHash = hash;
        Gl.CopyColors(_pausedWorld, to: null);
    }

    void DrawWorld()
    {
        _world.Hash = 0;
        _world.Frame = Clock.FrameCount;
        FitToWindow(ref _world.Target);
        foreach (var camera in _cameras)
        {
            _world.Hash = CollectAndHash(camera, _world.Hash);
            _scenePainter.Draw(camera, _visible, _world.Target, overwrites: camera == _cameras[0]);
        }
    }

    /// <summary>
    /// Collects what the camera sees, and adds to the hash what must not change while the world is paused: the view,
    /// the scenery, and whether a building is selected.
    /// </summary>
    int CollectAndHash(Camera camera, int hash)
    {
        _visible.Collect(camera);
        return HashCode.Combine(
            hash,
            camera.RenderHash,
            _visible.AllStillSceneryHash,
            _visible.FrontObjects.Count,
            Device.Width,
            Device.Height
        );
    }

    /// <param name="target">Null for the window.</param>
    void ShowWorld(RenderTarget target)
    {
        int smoothing = -1;
        foreach (var camera in _cameras)
            if (camera.PostProcessing && camera.Antialiasing)
                smoothing = Math.Max(smoothing, camera.AntialiasingQuality);
        if (smoothing < 0)
            Gl.CopyColors(_world.Target, target);
        else
            SmoothEdges(_world.Target, target, _antialiasing, smoothing);
    }

    /// <summary>Replaces the render target if the window has another size.</summary>
    static void FitToWindow(ref RenderTarget target)
    {
        if (target?.Width == Device.Width && target.Height == Device.Height)
            return;
        target?.Free();
        target = new(Device.Width, Device.Height);
    }

    /// <summary>
    /// Renders a camera into its texture immediately and in the best quality, because such images are stored.
    /// </summary>
    internal void RenderInHighQuality(Camera camera)
    {
        GlState.RestoreDefaults();
        DrawToTexture(camera, supersample: true);
        ResetDrawingState();
    }

    void DrawToTexture(Camera camera, bool supersample)
    {
        var texture = camera.TargetTexture;
        if (texture.IsDisposed)
            return;

        _visible.Collect(camera);
        int hash = HashCode.Combine(camera.RenderHash, _visible.ComputeHash(), supersample);
        if (texture.TextureId != 0 && texture.RenderedHash == hash)
            return;
        texture.RenderedHash = hash;

        int times = supersample ? 2 : 1;
        var source = _resources.GetTemporaryTarget(texture.Width * times, texture.Height * times);
        _scenePainter.Draw(camera, _visible, source, overwrites: true);
        var target = _resources.GetOrCreateRenderTarget(texture);
        if (supersample)
            DrawFullScreen(source, target, _downsampling);
        else
            SmoothEdges(source, target, _antialiasingWithAlpha, camera.AntialiasingQuality);
        texture.Version++;
    }

    /// <summary>Null if nothing was rendered into the texture.</summary>
    internal Sprite ReadSprite(RenderTexture texture, string name)
    {
        if (texture.TextureId == 0)
            return null;

        GlState.RestoreDefaults(); // The interface may have been drawn since then.
        void* pixels = Rlgl.ReadTexturePixels(
            texture.TextureId,
            texture.Width,
            texture.Height,
            PixelFormat.UncompressedR8G8B8A8
        );
        try
        {
            return Sprite.FromBottomUpPixels(
                name,
                texture.Width,
                texture.Height,
                new(pixels, texture.Width * texture.Height * 4)
            );
        }
        finally
        {
            Raylib.MemFree(pixels);
        }
    }

    /// <summary>A higher quality also smooths edges with less contrast.</summary>
    void SmoothEdges(RenderTarget source, RenderTarget target, ShaderProgram program, int quality)
    {
        program.Use(); // for the uniform
        program.SetUniform(
            "uLeastContrast",
            quality switch
            {
                0 => 0.1f,
                1 => 0.07f,
                _ => 0.05f,
            }
        );
        DrawFullScreen(source, target, program);
    }

    void DrawFullScreen(RenderTarget source, RenderTarget target, ShaderProgram program)
    {
        if (target == null)
            BindWindow();
        else
            target.Bind();

        Rlgl.DisableDepthTest();
        Rlgl.DisableColorBlend();
        program.Use();
        program.SetUniform("uPicture", 0);
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(source.TextureId);
        Rlgl.EnableVertexArray(_emptyVertexArray);
        Rlgl.DrawVertexArray(offset: 0, count: 3); // The shader computes a triangle that covers the whole target.
        _resources.DrawCalls++;
    }

    static void BindWindow()
    {
        Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, Device.Width, Device.Height);
    }

    /// <summary>
    /// Resets what this class has changed for drawing. <see cref="GlState.RestoreDefaults"/> resets what the interface
    /// has changed.
    /// </summary>
    static void ResetDrawingState()
    {
        BindWindow();
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.DisableTexture();
        Rlgl.DisableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.EnableColorBlend();
        Gl.SetAlphaBlendFunction(writeAlpha: true);
    }

    public void Dispose()
    {
        Current = null;
        // The shaders and the vertex array are freed together with the window.
        _world.Target?.Free();
        _pausedWorld?.Free();
        _scenePainter.Dispose();
        _resources.Dispose();
    }
}
