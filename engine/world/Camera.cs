namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Sees the world along its object's forward direction. Points on the screen count in pixels from the lower left
/// corner, viewport points from 0 to 1; their third number is the distance in front of the camera.
/// </summary>
public sealed class Camera : Component
{
    internal static readonly List<Camera> Live = [];

    /// <summary>The first one tagged "MainCamera", else the first that draws into the window.</summary>
    public static Camera Main => Live.Find(c => c.Object.Tag == "MainCamera") ?? Live.Find(c => c.Target == null);

    /// <summary>Field of view in degrees, of the height.</summary>
    public float Fov { get; set; } = 60;

    /// <summary>
    /// Whatever the shape of the picture, it is as wide as it would be in one of <see cref="GateAspect"/>.
    /// </summary>
    public bool FitsWidth { get; set; }
    public float GateAspect { get; set; } = 1;

    /// <summary>How far from the middle it shows what lies straight ahead, in parts of the picture.</summary>
    public Vector2 Shift { get; set; }

    /// <summary>Height of what is seen without perspective; 0 for a perspective camera.</summary>
    public float FlatHeight { get; set; }
    public float Near { get; set; } = 0.3f;
    public float Far { get; set; } = 300;

    /// <summary>The layers that are seen, one bit for each.</summary>
    public int CullingMask { get; set; } = ~Names.Mask("Invisible");

    /// <summary>
    /// Layers that are drawn last, over what is see-through: something chosen before a darkened scene.
    /// </summary>
    public int FrontMask { get; set; } = Names.Mask("SelectedBuilding");
    public ClearMode Clear { get; set; }
    public Color Background { get; set; } = new(0.82f, 0.89f, 0.86f);

    /// <summary>Cameras draw in ascending order.</summary>
    public int Depth { get; set; }

    /// <summary>Whether anything may be done to the finished picture.</summary>
    public bool PostProcessing { get; set; } = true;

    /// <summary>Smooths its edges, if anything may be done to it.</summary>
    public bool Antialiasing { get; set; } = true;

    /// <summary>From 0, which smooths only the hardest edges, to 2.</summary>
    public int AntialiasingQuality { get; set; } = 2;

    /// <summary>The glow in the air around lamps and fires.</summary>
    public bool DrawsHalos { get; set; } = true;

    /// <summary>The picture to draw into; null for the window.</summary>
    public RenderTexture Target { get; set; }

    /// <summary>A light of its own, for figures in windows; null for the scene's.</summary>
    public Mood Mood { get; set; }

    /// <summary>Off: what it sees goes on moving behind windows that cover or dim it.</summary>
    public bool RestsWhenCovered { get; set; } = true;

    /// <summary>
    /// A veil in the world dims all but the layers of <see cref="FrontMask"/>: only they go on moving.
    /// </summary>
    public bool IsVeiled { get; set; }

    internal Mood Light => Mood ?? SceneLight.Current;

    /// <summary>The same number as long as it looks at things in the same way.</summary>
    internal int Fingerprint =>
        HashCode.Combine(
            View * Projection,
            Size,
            Light,
            CullingMask,
            Background,
            (PostProcessing, Antialiasing, DrawsHalos),
            AntialiasingQuality,
            Shadows.Shade(true)
        );

    public Vector2 Size => Target == null ? new(Device.Width, Device.Height) : new(Target.Width, Target.Height);

    protected override void OnEnabled() => Live.Add(this);

    protected override void OnDisabled() => Live.Remove(this);

    /// <summary>
    /// Draws what it sees now into its target, from where it can be read; the camera need not be enabled.
    /// </summary>
    public void Render()
    {
        if (Target == null)
            return;
        Target.Background = Background;
        WorldPainter.Current?.Photograph(this);
    }

    /// <summary>From the world to the camera: x to the right, y up, z towards the viewer.</summary>
    internal Matrix4x4 View
    {
        get
        {
            var position = Transform.Position;
            return Matrix4x4.CreateLookAt(position, position + Transform.Forward, Transform.Up);
        }
    }

    /// <summary>
    /// Half the width and half the height of what is seen, one metre away; or, without perspective, anywhere.
    /// </summary>
    Vector2 HalfExtent
    {
        get
        {
            float aspect = Size.X / Size.Y;
            if (FlatHeight > 0)
                return new(FlatHeight / 2 * aspect, FlatHeight / 2);
            float half = MathF.Tan(Fov * MathF.PI / 360);
            return FitsWidth ? new Vector2(half, half / aspect) * GateAspect : new(half * aspect, half);
        }
    }

    /// <summary>From the camera to OpenGL's clip space, where depth runs from -1 to 1.</summary>
    internal Matrix4x4 Projection
    {
        get
        {
            var half = HalfExtent;
            float depth = Far - Near;
            var lens = new Matrix4x4
            {
                M11 = 1 / half.X,
                M22 = 1 / half.Y,
                M31 = -2 * Shift.X,
                M32 = -2 * Shift.Y,
            };
            if (FlatHeight > 0)
            {
                lens.M33 = -2 / depth;
                lens.M43 = -(Far + Near) / depth;
                lens.M44 = 1;
            }
            else
            {
                lens.M33 = -(Far + Near) / depth;
                lens.M34 = -1;
                lens.M43 = -2 * Far * Near / depth;
            }
            return lens;
        }
    }

    public Vector3 WorldToViewport(Vector3 world)
    {
        var seen = Vector3.Transform(world, View);
        var half = HalfExtent;
        float distance = -seen.Z;
        float spread = FlatHeight > 0 ? 1 : distance;
        return new(
            0.5f + Shift.X + seen.X / (2 * half.X * spread),
            0.5f + Shift.Y + seen.Y / (2 * half.Y * spread),
            distance
        );
    }

    public Vector3 ViewportToWorld(Vector3 viewport)
    {
        var half = HalfExtent * (FlatHeight > 0 ? 1 : viewport.Z);
        var middle = new Vector2(0.5f) + Shift;
        Matrix4x4.Invert(View, out var toWorld);
        return Vector3.Transform(
            new Vector3((viewport.X - middle.X) * 2 * half.X, (viewport.Y - middle.Y) * 2 * half.Y, -viewport.Z),
            toWorld
        );
    }

    public Vector3 WorldToScreen(Vector3 world) => WorldToViewport(world) * new Vector3(Size, 1);

    /// <summary>Where the interface lies over it, in reference units from the window's lower left corner.</summary>
    public Vector2 WorldToUnits(Vector3 world) => WorldToViewport(world).AsVector2() * UiSpace.Size;

    public Vector3 ScreenToWorld(Vector3 screen) => ViewportToWorld(screen / new Vector3(Size, 1));

    /// <summary>From the camera through a point of the screen; its direction is one unit long.</summary>
    public Ray ScreenRay(Vector2 screen)
    {
        Vector3 near = ScreenToWorld(new(screen, Near));
        Vector3 far = ScreenToWorld(new(screen, Far));
        return new(near, Vector3.Normalize(far - near));
    }

    public bool Sees(int layer) => (CullingMask >> layer & 1) != 0;

    /// <summary>Whether any of a ball may be in the picture.</summary>
    internal bool Sees(Vector3 centre, float radius)
    {
        var seen = Vector3.Transform(centre, View);
        float distance = -seen.Z;
        if (distance + radius < Near || distance - radius > Far)
            return false;
        var half = HalfExtent;
        if (FlatHeight > 0)
            return MathF.Abs(seen.X) - radius < half.X && MathF.Abs(seen.Y) - radius < half.Y;
        // the sides of the picture lean outwards
        return MathF.Abs(seen.X) - radius * MathF.Sqrt(1 + half.X * half.X) < distance * half.X
            && MathF.Abs(seen.Y) - radius * MathF.Sqrt(1 + half.Y * half.Y) < distance * half.Y;
    }
}
