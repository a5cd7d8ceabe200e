namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Looks along the forward direction of its object. Points on the screen are in pixels from the lower left corner,
/// viewport points are from 0 to 1. Their third number is the distance in front of the camera.
/// </summary>
public sealed class Camera : Component
{
    internal static readonly List<Camera> AllEnabled = [];

    /// <summary>
    /// The first camera with the tag "MainCamera", or else the first one that renders into the window.
    /// </summary>
    public static Camera Main =>
        AllEnabled.Find(c => c.Object.Tag == "MainCamera") ?? AllEnabled.Find(c => c.TargetTexture == null);

    /// <summary>The vertical field of view, in degrees.</summary>
    public float Fov { get; set; } = 60;

    /// <summary>
    /// If true, a perspective camera shows the same width in every window: as much as with the aspect ratio
    /// <see cref="GateAspect"/>.
    /// </summary>
    public bool FitsWidth { get; set; }
    public float GateAspect { get; set; } = 1;

    /// <summary>
    /// How far the point straight ahead is from the centre of the view, as a fraction of the view's size.
    /// </summary>
    public Vector2 LensShift { get; set; }

    /// <summary>The visible height of an orthographic camera, in metres; 0 for a perspective camera.</summary>
    public float OrthographicHeight { get; set; }
    internal bool IsOrthographic => OrthographicHeight > 0;
    public float Near { get; set; } = 0.3f;
    public float Far { get; set; } = 300;

    /// <summary>A bit mask of the visible layers.</summary>
    public int CullingMask { get; set; } = ~LayerNames.GetMask("Invisible");

    /// <summary>
    /// A bit mask of the layers that are drawn last, over transparent objects, such as a selected building in a
    /// darkened scene.
    /// </summary>
    public int FrontMask { get; set; }
    public ClearMode Clear { get; set; }
    public Color Background { get; set; } = new(0.82f, 0.89f, 0.86f);

    /// <summary>Cameras are drawn in ascending order of this value.</summary>
    public int Depth { get; set; }

    /// <summary>
    /// If false, <see cref="Antialiasing"/> has no effect in the window. These are two properties, because two settings
    /// of the game decide about them.
    /// </summary>
    public bool PostProcessing { get; set; } = true;

    /// <summary>Smooths the edges in the rendered image.</summary>
    public bool Antialiasing { get; set; } = true;

    /// <summary>From 0 (only edges with a high contrast are smoothed) to 2.</summary>
    public int AntialiasingQuality { get; set; } = 2;

    /// <summary>If true, the glow around lamps and fires is drawn.</summary>
    public bool DrawsHalos { get; set; } = true;

    /// <summary>The texture to render into; null for the window.</summary>
    public RenderTexture TargetTexture { get; set; }

    /// <summary>
    /// The lighting for this camera, such as for models in the interface; null to use the lighting of the scene.
    /// </summary>
    [Authored("Mood")]
    public Lighting Lighting { get; set; }

    /// <summary>If false, the view is also updated while windows cover or dim it.</summary>
    [Authored("restsWhenCovered")]
    public bool PausesWhenCovered { get; set; } = true;

    /// <summary>
    /// Tells the camera that an overlay in the world dims everything except the layers of <see cref="FrontMask"/>. Then
    /// it only updates these layers.
    /// </summary>
    public bool IsDimmed { get; set; }

    internal Lighting CurrentLighting => Lighting ?? SceneLight.Current;

    /// <summary>
    /// A hash of all settings that affect the rendered image: those of the camera and of the shadows.
    /// </summary>
    internal int RenderHash =>
        HashCode.Combine(
            View * Projection,
            PixelSize,
            CurrentLighting,
            (CullingMask, FrontMask),
            (Clear, Background),
            (PostProcessing, Antialiasing, DrawsHalos),
            AntialiasingQuality,
            Shadows.GetShaderParameters(isCharacter: true) // In all scenes, the scenery has the same parameters.
        );

    public Vector2 PixelSize =>
        TargetTexture == null ? new(Device.Width, Device.Height) : new(TargetTexture.Width, TargetTexture.Height);

    protected override void OnEnabled() => AllEnabled.Add(this);

    protected override void OnDisabled() => AllEnabled.Remove(this);

    /// <summary>
    /// Renders the current view into <see cref="TargetTexture"/> immediately and in high quality. The camera need not
    /// be enabled.
    /// </summary>
    public void Render()
    {
        if (TargetTexture == null)
            return;
        TargetTexture.Background = Background; // Without a window, copies of the texture only show this colour.
        WorldPainter.Current?.RenderInHighQuality(this);
    }

    /// <summary>The matrix from world space to the camera: x points right, y up, and z towards the viewer.</summary>
    internal Matrix4x4 View
    {
        get
        {
            var position = Transform.Position;
            return Matrix4x4.CreateLookAt(position, position + Transform.Forward, Transform.Up);
        }
    }

    /// <summary>
    /// Half the visible width and height, at a distance of 1 metre. For an orthographic camera, the distance has no
    /// effect.
    /// </summary>
    Vector2 HalfExtent
    {
        get
        {
            float aspect = PixelSize.X / PixelSize.Y;
            if (IsOrthographic)
                return new(OrthographicHeight / 2 * aspect, OrthographicHeight / 2);
            float half = MathF.Tan(Fov * MathF.PI / 360);
            return FitsWidth ? new Vector2(half, half / aspect) * GateAspect : new(half * aspect, half);
        }
    }

    /// <summary>The matrix from the camera to OpenGL's clip space, where the depth is from -1 to 1.</summary>
    internal Matrix4x4 Projection
    {
        get
        {
            var half = HalfExtent;
            float depth = Far - Near;
            var shift = 2 * LensShift; // In clip space, the view is 2 wide and 2 high.
            var lens = new Matrix4x4 { M11 = 1 / half.X, M22 = 1 / half.Y };
            if (IsOrthographic)
            {
                lens.M33 = -2 / depth;
                lens.M41 = shift.X;
                lens.M42 = shift.Y;
                lens.M43 = -(Far + Near) / depth;
                lens.M44 = 1;
            }
            else
            {
                lens.M31 = -shift.X;
                lens.M32 = -shift.Y;
                lens.M33 = -(Far + Near) / depth;
                lens.M34 = -1;
                lens.M43 = -2 * Far * Near / depth;
            }
            return lens;
        }
    }

    public Vector3 WorldToViewport(Vector3 world)
    {
        var viewPoint = Vector3.Transform(world, View);
        var half = HalfExtent;
        float distance = -viewPoint.Z;
        float spread = IsOrthographic ? 1 : distance;
        return new(
            0.5f + LensShift.X + viewPoint.X / (2 * half.X * spread),
            0.5f + LensShift.Y + viewPoint.Y / (2 * half.Y * spread),
            distance
        );
    }

    public Vector3 ViewportToWorld(Vector3 viewport)
    {
        var half = HalfExtent * (IsOrthographic ? 1 : viewport.Z);
        var middle = new Vector2(0.5f) + LensShift;
        Matrix4x4.Invert(View, out var toWorld);
        return Vector3.Transform(
            new Vector3((viewport.X - middle.X) * 2 * half.X, (viewport.Y - middle.Y) * 2 * half.Y, -viewport.Z),
            toWorld
        );
    }

    public Vector3 WorldToScreen(Vector3 world) => WorldToViewport(world) * new Vector3(PixelSize, 1);

    /// <summary>
    /// Converts a point in the world to reference units from the window's lower left corner, for the interface.
    /// </summary>
    public Vector2 WorldToUnits(Vector3 world) => WorldToViewport(world).AsVector2() * UiSpace.WindowSize;

    public Vector3 ScreenToWorld(Vector3 screen) => ViewportToWorld(screen / new Vector3(PixelSize, 1));

    /// <summary>
    /// A ray through a point of the screen. It starts at the near plane, and its direction is normalised.
    /// </summary>
    public Ray ScreenPointToRay(Vector2 screenPoint)
    {
        Vector3 near = ScreenToWorld(new(screenPoint, Near));
        Vector3 far = ScreenToWorld(new(screenPoint, Far));
        return new(near, Vector3.Normalize(far - near));
    }

    public bool CanSee(int layer) => (CullingMask >> layer & 1) != 0;

    /// <summary>Whether a part of a sphere may be inside the view frustum.</summary>
    internal bool CanSee(Vector3 centre, float radius)
    {
        var viewPoint = Vector3.Transform(centre, View);
        float distance = -viewPoint.Z;
        if (distance + radius < Near || distance - radius > Far)
            return false;

        var half = HalfExtent;
        var reach = new Vector2(radius);
        if (!IsOrthographic)
        {
            // The sides of the frustum are slanted. A sphere therefore touches them when they are still further away
            // than its radius, measured horizontally or vertically. A shifted lens makes one side steeper, whose slope
            // is used for both.
            var slope = half * (Vector2.One + 2 * Vector2.Abs(LensShift));
            reach *= Vector2.SquareRoot(Vector2.One + slope * slope);
            half *= distance;
        }
        var middle = -2 * LensShift * half;
        var gap = Vector2.Abs(viewPoint.AsVector2() - middle) - reach;
        return gap.X < half.X && gap.Y < half.Y;
    }
}
