namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Shows models inside a window. What hangs below it without a rectangle stands in a world of its own, in metres around
/// the origin, and is seen from the front (from +z), on any layer but "Invisible". It is drawn when it changes, and
/// only as large as it is seen.
/// </summary>
public sealed class ModelView : RawImage
{
    /// <summary>Bright and without shadows, with the outline that figures have close up.</summary>
    public static readonly Mood Studio = Mood.Day with
    {
        ShadowSpan = 0,
        Outline = 0.012f,
        Sky = new(0.5f, 0.52f, 0.7f),
        FogStart = 500,
        FogEnd = 1000,
    };

    readonly List<Renderer> _renderers = [];

    /// <summary>How many metres fit into its height, at the point that is looked at.</summary>
    public float Seen { get; set; } = 2.2f;
    public Vector3 LookAt { get; set; } = new(0, 0.9f, 0);

    /// <summary>From how far above, in degrees.</summary>
    public float Pitch { get; set; } = 6;
    public float Fov { get; set; } = 24;
    public Mood Mood { get; set; } = Studio;

    /// <summary>Never enabled: the painter asks for it.</summary>
    Camera _camera;

    internal bool HasPicture => _camera.Target != null;

    protected override void Created()
    {
        Transform.HoldWorld();
        _camera = new SceneObject("Camera", Transform).Add<Camera>();
        _camera.Enabled = false;
        _camera.Background = default;
    }

    protected override void LateFrame()
    {
        Object.GetDown(_renderers, inactive: false);
        SortLike(_renderers.Count > 0 ? _renderers[0] : null);
        _renderers.Clear();
    }

    /// <summary>The camera, in its place and with a texture of as many pixels as the window has for it.</summary>
    internal Camera Aim()
    {
        int width = BoxPainter.PixelsOf(Object.Rect.Width, UiSpace.Scale);
        int height = BoxPainter.PixelsOf(Object.Rect.Height, UiSpace.Scale);
        if (_camera.Target?.Width != width || _camera.Target.Height != height)
        {
            _camera.Target?.Dispose();
            _camera.Target = new(width, height);
            Texture = _camera.Target;
        }
        float distance = Seen / 2 / MathF.Tan(float.DegreesToRadians(Fov) / 2);
        var (up, back) = MathF.SinCos(float.DegreesToRadians(Pitch));
        _camera.Fov = Fov;
        _camera.Mood = Mood;
        _camera.Near = distance / 10;
        _camera.Far = distance * 10;
        _camera.Transform.Position = LookAt + new Vector3(0, up, back) * distance;
        _camera.Transform.LookAt(LookAt);
        return _camera;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _camera.Target?.Dispose();
        _camera.Target = null;
        Texture = null;
    }
}
