namespace Korvo.Engine;

using Raylib_cs;

/// <summary>
/// Renders what the cameras see, but only if the player can see a change. The world is paused while the interface
/// covers or dims it, and a texture is not rendered again while its camera sees the same. Needs an open window. The
/// interface is drawn over the world afterwards.
/// </summary>
public sealed unsafe class WorldPainter : IRenderer, IDisposable
{
    readonly GpuStore _store = new();
    readonly ScenePainter _scene;
    readonly GpuProgram _smooth = new("screen.vert", "smooth.frag");
    readonly GpuProgram _smoothCutOut = new("screen.vert", "smooth.frag", "CUT_OUT");
    readonly GpuProgram _shrink = new("screen.vert", "shrink.frag");
    readonly uint _nothing = Rlgl.LoadVertexArray();
    readonly List<Camera> _cameras = [];
    readonly VisibleThings _seen = new();
    readonly Cover _cover = new();

    /// <summary>The last image of the world, without antialiasing.</summary>
    (GpuPicture Picture, int Shows, long Frame) _world;
    GpuPicture _kept;

    /// <summary>
    /// A hash of the cameras and the scenery in the paused image; null while the world is not paused.
    /// </summary>
    int? _keptShows;

    public WorldPainter()
    {
        // Only for software OpenGL (llvmpipe). A graphics card draws scenery as fast as it copies it.
        _scene = new(_store) { KeepsScenery = Device.Graphics.Contains("llvmpipe") };
        Current = this;
    }

    /// <summary>Null without a window.</summary>
    internal static WorldPainter Current { get; private set; }

    /// <summary>In the last frame, for measurements.</summary>
    public int DrawCalls => _store.DrawCalls;
    public int Triangles => _store.Triangles;

    /// <summary>If false, the world is also rendered behind windows. For measurements.</summary>
    internal bool MayRest { get; set; } = true;

    /// <summary>If false, all scenery is drawn in every frame. For measurements and comparisons.</summary>
    internal bool KeepsScenery
    {
        get => _scene.KeepsScenery;
        set => _scene.KeepsScenery = value;
    }

    /// <summary>Renders all enabled cameras: first those that render into textures, then those of the window.</summary>
    public void Draw()
    {
        GlState.Restore();
        _store.BeginFrame();
        _cover.Look();
        var begins = NextFigure;
        foreach (var view in _cover.Views)
            if (view.HasPicture || view == begins)
                DrawTexture(view.Aim(), twiceAsLarge: false);
        _cameras.AddRange(Camera.Live);
        _cameras.Sort(static (a, b) => a.Depth.CompareTo(b.Depth));
        foreach (var camera in _cameras)
            if (camera.Target != null)
                DrawTexture(camera, twiceAsLarge: false);
        _cameras.RemoveAll(static camera => camera.Target != null);

        if (_cameras.Count == 0)
        {
            UseWindow();
            Rlgl.ClearColor(0, 0, 0, 255);
            Rlgl.ClearScreenBuffers();
        }
        else if (MayRest && _cover.HidesWorld && _cameras.TrueForAll(static camera => camera.RestsWhenCovered))
            ShowKept();
        else
        {
            _keptShows = null;
            DrawWorld();
            Show(null);
            // This is last because with software OpenGL, other processors are still busy with the antialiasing.
            _scene.RenewStrip();
        }
        _cameras.Clear();
        Finish();
    }

    /// <summary>
    /// The next model view that was never rendered. The first time takes so long that only one such view is rendered
    /// per frame when a window opens.
    /// </summary>
    ModelView NextFigure => _cover.Views.Find(static view => !view.HasPicture);

    /// <summary>Only renders the next new model view. For hidden frames before a screenshot.</summary>
    public void Prepare()
    {
        _cover.Look();
        if (NextFigure is not { } begins)
            return;
        GlState.Restore();
        _store.BeginFrame();
        DrawTexture(begins.Aim(), twiceAsLarge: false);
        Finish();
    }

    /// <summary>
    /// Shows the image of the paused world. People stand still in it, but it is rendered again when the camera, the
    /// light or the buildings change.
    /// </summary>
    void ShowKept()
    {
        int shows = 0;
        foreach (var camera in _cameras)
            shows = Look(camera, shows);
        if (_keptShows != shows)
        {
            // Uses the image of the last frame if possible, so that the window that opens gets more time.
            if (_world.Shows != shows || _world.Frame != Clock.Frame - 1)
                DrawWorld();
            Show(Fit(ref _kept));
        }
        _keptShows = shows;
        Gl.CopyColors(_kept, null);
    }

    void DrawWorld()
    {
        _world.Shows = 0;
        _world.Frame = Clock.Frame;
        var picture = Fit(ref _world.Picture);
        foreach (var camera in _cameras)
        {
            _world.Shows = Look(camera, _world.Shows);
            _scene.Draw(camera, _seen, picture, isFirst: camera == _cameras[0]);
        }
    }

    /// <summary>Collects what the camera sees, and adds everything that stands still to the hash.</summary>
    int Look(Camera camera, int sum)
    {
        _seen.Collect(camera);
        return HashCode.Combine(
            sum,
            camera.Fingerprint,
            _seen.StillVersion,
            _seen.Front.Count,
            Device.Width,
            Device.Height
        );
    }

    /// <param name="target">Null for the window.</param>
    void Show(GpuPicture to)
    {
        int smoothing = -1;
        foreach (var camera in _cameras)
            if (camera.PostProcessing && camera.Antialiasing)
                smoothing = Math.Max(smoothing, camera.AntialiasingQuality);
        if (smoothing < 0)
            Gl.CopyColors(_world.Picture, to);
        else
            Smooth(_world.Picture, to, _smooth, smoothing);
    }

    static GpuPicture Fit(ref GpuPicture picture)
    {
        if (picture?.Width == Device.Width && picture.Height == Device.Height)
            return picture;
        picture?.Free();
        return picture = new(Device.Width, Device.Height);
    }

    /// <summary>
    /// Renders a camera into its texture immediately and in the best quality, because such images are stored.
    /// </summary>
    internal void Photograph(Camera camera)
    {
        GlState.Restore();
        DrawTexture(camera, twiceAsLarge: true);
        Finish();
    }

    void DrawTexture(Camera camera, bool twiceAsLarge)
    {
        var target = camera.Target;
        if (target.IsDisposed)
            return;
        _seen.Collect(camera);
        int fingerprint = HashCode.Combine(camera.Fingerprint, _seen.Fingerprint(), twiceAsLarge);
        if (target.TextureId != 0 && target.Fingerprint == fingerprint)
            return;
        target.Fingerprint = fingerprint;
        int times = twiceAsLarge ? 2 : 1;
        var picture = _store.Scratch(target.Width * times, target.Height * times);
        _scene.Draw(camera, _seen, picture, isFirst: true);
        if (twiceAsLarge)
            Copy(picture, _store.PictureOf(target), _shrink);
        else
            Smooth(picture, _store.PictureOf(target), _smoothCutOut, camera.AntialiasingQuality);
        target.Version++;
    }

    /// <summary>Null if nothing was rendered into the texture.</summary>
    internal Sprite Read(RenderTexture texture, string name)
    {
        if (texture.TextureId == 0)
            return null;
        GlState.Restore();
        void* pixels = Rlgl.ReadTexturePixels(
            texture.TextureId,
            texture.Width,
            texture.Height,
            PixelFormat.UncompressedR8G8B8A8
        );
        try
        {
            return Sprite.FromRowsFromBelow(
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
    void Smooth(GpuPicture from, GpuPicture to, GpuProgram with, int quality)
    {
        with.Use();
        with.Set(
            "uLeastContrast",
            quality switch
            {
                0 => 0.1f,
                1 => 0.07f,
                _ => 0.05f,
            }
        );
        Copy(from, to, with);
    }

    void Copy(GpuPicture from, GpuPicture to, GpuProgram with)
    {
        if (to == null)
            UseWindow();
        else
            to.Use();
        Rlgl.DisableDepthTest();
        Rlgl.DisableColorBlend();
        with.Use();
        with.Set("uPicture", 0);
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(from.TextureId);
        Rlgl.EnableVertexArray(_nothing);
        Rlgl.DrawVertexArray(0, 3);
        _store.DrawCalls++;
    }

    static void UseWindow()
    {
        Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, Device.Width, Device.Height);
    }

    /// <summary>Restores the OpenGL state that raylib expects.</summary>
    static void Finish()
    {
        UseWindow();
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.DisableTexture();
        Rlgl.DisableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.EnableColorBlend();
        Gl.BlendOver(true);
    }

    public void Dispose()
    {
        Current = null;
        _world.Picture?.Free();
        _kept?.Free();
        _scene.Dispose();
        _store.Dispose();
    }
}
