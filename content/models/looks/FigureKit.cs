namespace Korvo.ContentBuilder.Models;

using System.Numerics;

/// <summary>
/// The kit that draws the shapes of figures. It also collects morphs, swinging chains, areas for patterns, and slots to
/// hide.
/// </summary>
public sealed class FigureKit : MeshKit
{
    /// <summary>The morph for women.</summary>
    public const string Woman = "f";

    /// <summary>The morph of hair under a helmet.</summary>
    public const string UnderHelmet = "Helmet";

    /// <summary>The morph while the visor is open.</summary>
    public const string OpenVisor = "Visor";

    /// <summary>The morph of armour and quivers while a cloak is worn.</summary>
    public const string WithCloak = "Cloak";

    /// <summary>The morph of armour and quivers while no cloak is worn.</summary>
    public const string NoCloak = "NC";

    /// <summary>The morph of a monster at full health. Its strength decreases with the monster's health.</summary>
    public const string FullHealth = "Vigour";

    /// <summary>The morph of a bow that is fully drawn.</summary>
    public const string DrawnBow = "Drawn";

    /// <summary>The morphs of a cloak over armour of each <see cref="Fabric"/>.</summary>
    public const string OverCloth = "c",
        OverLeather = "l",
        OverChain = "m",
        OverHeavy = "h";

    internal sealed record MorphTarget(string Name, Range Corners, Func<Vector3, Vector3> Place);

    internal sealed record SwingingChain(int Bone, Range Corners, Vector3[] Joints);

    internal List<MorphTarget> Morphs { get; } = [];
    internal List<SwingingChain> SwingingChains { get; } = [];
    internal List<(Slot Slot, bool OnlyWhenClosed)> Hidden { get; } = [];

    internal Matrix4x4? IconView { get; private set; }

    public Fabric Fabric { get; set; }

    /// <summary>
    /// Sets the view for the icon to the current transformation, rotated by these degrees. Without it, icons show the
    /// shape as it was drawn, from the usual angle.
    /// </summary>
    public void SetIconView(float yaw, float pitch = 8, float roll = 0)
    {
        Matrix4x4.Invert(Frame, out var local);
        IconView = local * LookPictures.CreateView(yaw, pitch, roll);
    }

    /// <summary>Hides these slots of the figure that wears the part.</summary>
    public void Hide(params Slot[] slots) => Hidden.AddRange(slots.Select(slot => (slot, false)));

    /// <summary>Hides these slots of the figure while its visor is closed.</summary>
    public void HideBehindVisor(params Slot[] slots) => Hidden.AddRange(slots.Select(slot => (slot, true)));

    /// <summary>
    /// Adds a morph that moves every point that is drawn until the scope ends. The function receives and returns points
    /// in the current transformation.
    /// </summary>
    public IDisposable Morph(string name, Func<Vector3, Vector3> movePoint)
    {
        var frame = Frame;
        Matrix4x4.Invert(frame, out var local);
        return TrackDrawnCorners(drawn =>
            Morphs.Add(new(name, drawn, point => Vector3.Transform(movePoint(Vector3.Transform(point, local)), frame)))
        );
    }

    /// <summary>Adds a morph that rotates around x, like a visor. Negative degrees lift the front.</summary>
    public IDisposable MorphByRotation(string name, Vector3 hinge, float degrees) =>
        Morph(
            name,
            point => Vector3.Transform(point, Matrix4x4.CreateRotationX(float.DegreesToRadians(degrees), hinge))
        );

    /// <summary>Adds a morph that hides something, like a bun under a helmet.</summary>
    public IDisposable HideInMorph(string name) => Morph(name, _ => Vector3.Zero);

    /// <summary>
    /// Lets everything that is drawn until the scope ends swing. It bends at the joints, and the last joint is the free
    /// end. All of it must be on one bone.
    /// </summary>
    public IDisposable SwingAtJoints(params Vector3[] joints)
    {
        var bone = Bone;
        var places = Array.ConvertAll(joints, ToModelSpace);
        return TrackDrawnCorners(drawn => SwingingChains.Add(new(bone, drawn, places)));
    }

    /// <summary>
    /// Shows patterns on everything that is drawn until the scope ends, such as the field of a shield. They fill this
    /// rectangle, seen from +z, in the second colour.
    /// </summary>
    public IDisposable EmblemArea(float centreX, float centreY, float width, float height)
    {
        Matrix4x4.Invert(Frame, out var local);
        return TrackDrawnCorners(drawn =>
        {
            foreach (ref var corner in Corners[drawn])
            {
                var at = Vector3.Transform(corner.Position, local);
                corner.Uv = new(0.5f + (at.X - centreX) / width, 0.5f + (at.Y - centreY) / height);
                corner.Pattern = PartModel.SecondTint;
            }
        });
    }

    /// <summary>Moves the corners to their positions in a morph.</summary>
    internal void ApplyMorph(string morph)
    {
        foreach (var mark in Morphs.Where(mark => mark.Name == morph))
        {
            var corners = Corners[mark.Corners];
            foreach (ref var corner in corners)
                corner.Position = mark.Place(corner.Position);
            for (int i = 0; i < corners.Length; i += 3)
            {
                var triangle = corners.Slice(i, 3);
                var normal = Vector3.Cross(
                    triangle[1].Position - triangle[0].Position,
                    triangle[2].Position - triangle[0].Position
                );
                if (normal.LengthSquared() > 1e-14f)
                    foreach (ref var corner in triangle)
                        corner.Normal = Vector3.Normalize(normal);
            }
        }
    }

    /// <summary>Applies morphs permanently. The game can no longer change them.</summary>
    internal void BakeMorphs(params string[] morphs)
    {
        foreach (string morph in morphs)
            ApplyMorph(morph);
        Morphs.RemoveAll(mark => morphs.Contains(mark.Name));
    }

    DisposeAction TrackDrawnCorners(Action<Range> onEnd)
    {
        int first = Corners.Length;
        return new(() => onEnd(first..Corners.Length));
    }

    sealed class DisposeAction(Action end) : IDisposable
    {
        public void Dispose() => end();
    }
}
