namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Shows 3D models inside a window. Children without a rectangle are placed in a separate world, in metres around the
/// origin, and seen from the front (+z). Those on the layer "Invisible" are hidden. The view is only rendered when it
/// has changed, with as many pixels as it takes up in the window.
/// </summary>
public sealed class ModelView : RawImage
{
    /// <summary>Bright light without shadows, and the outline for models that are seen close up.</summary>
    public static readonly Lighting StudioLighting = Lighting.Day with
    {
        ShadowSpan = 0,
        Outline = 0.012f,
        Sky = new(0.5f, 0.52f, 0.7f),
        FogStart = 500,
        FogEnd = 1000,
    };

    readonly List<Renderer> _renderers = [];

    /// <summary>The visible height at the point that the camera looks at, in metres.</summary>
    [Authored("seen")]
    public float VisibleHeight { get; set; } = 2.2f;
    public Vector3 LookAt { get; set; } = new(0, 0.9f, 0);

    /// <summary>The angle at which the camera looks down, in degrees.</summary>
    public float Pitch { get; set; } = 6;
    public float Fov { get; set; } = 24;

    [Authored("Mood")]
    public Lighting Lighting { get; set; } = StudioLighting;

    Camera _camera;

    internal bool HasTargetTexture => _camera.TargetTexture != null;

    protected override void Created()
    {
        Transform.MakeWorldRoot(); // Gives the models below this object a separate world.
        _camera = new SceneObject("Camera", Transform).AddComponent<Camera>();
        _camera.Enabled = false; // WorldPainter renders it on request.
        _camera.Background = default;
    }

    protected override void LateFrame()
    {
        // The view is drawn in front of or behind other graphics, as the first model in it requests.
        Object.GetComponentsInChildren(_renderers, includeInactive: false);
        UseSortingOf(_renderers.FirstOrDefault());
        _renderers.Clear();
    }

    /// <summary>
    /// Places the camera, and gives it a render target with as many pixels as the view takes up in the window.
    /// </summary>
    internal Camera UpdateCamera()
    {
        int width = ImagePainter.ToPixels(Object.Rect.Width, UiSpace.Scale);
        int height = ImagePainter.ToPixels(Object.Rect.Height, UiSpace.Scale);
        if (_camera.TargetTexture?.Width != width || _camera.TargetTexture.Height != height)
        {
            _camera.TargetTexture?.Dispose();
            _camera.TargetTexture = new(width, height);
            Texture = _camera.TargetTexture;
        }

        // At this distance, the field of view is just as high as the visible height.
        float distance = VisibleHeight / 2 / MathF.Tan(float.DegreesToRadians(Fov) / 2);
        var (up, back) = MathF.SinCos(float.DegreesToRadians(Pitch));
        _camera.Fov = Fov;
        _camera.Lighting = Lighting;
        _camera.Near = distance / 10;
        _camera.Far = distance * 10;
        _camera.Transform.Position = LookAt + new Vector3(0, up, back) * distance;
        _camera.Transform.LookAt(LookAt);
        return _camera;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _camera.TargetTexture?.Dispose();
        _camera.TargetTexture = null;
        Texture = null;
    }
}
