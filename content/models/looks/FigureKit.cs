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
    public const string Vigour = "Vigour";

    /// <summary>The morph of a bow that is fully drawn.</summary>
    public const string Drawn = "Drawn";

    /// <summary>The morphs of a cloak over armour of each <see cref="Fabric"/>.</summary>
    public const string OverCloth = "c",
        OverLeather = "l",
        OverChain = "m",
        OverHeavy = "h";

    internal sealed record MorphMark(string Name, Range Corners, Func<Vector3, Vector3> Place);

    internal sealed record Strand(int Bone, Range Corners, Vector3[] Joints);

    internal List<MorphMark> Morphs { get; } = [];
    internal List<Strand> Strands { get; } = [];
    internal List<(Slot Slot, bool OnlyWhenClosed)> Hidden { get; } = [];

    internal Matrix4x4? IconView { get; private set; }

    public Fabric Fabric { get; set; }

    /// <summary>
    /// Sets the view for the icon to the current transformation, rotated by these degrees. Without it, icons show the
    /// shape as it was drawn, from the usual angle.
    /// </summary>
    public void ShowAsIcon(float yaw, float pitch = 8, float roll = 0)
    {
        Matrix4x4.Invert(Frame, out var local);
        IconView = local * Stills.View(yaw, pitch, roll);
    }

    /// <summary>Hides these slots of the figure that wears the part.</summary>
    public void Hide(params Slot[] slots) => Hidden.AddRange(slots.Select(slot => (slot, false)));

    /// <summary>Hides these slots of the figure while its visor is closed.</summary>
    public void HideBehindVisor(params Slot[] slots) => Hidden.AddRange(slots.Select(slot => (slot, true)));

    /// <summary>
    /// Adds a morph that moves every point that is drawn until the scope ends. The function receives and returns points
    /// in the current transformation.
    /// </summary>
    public IDisposable Morph(string name, Func<Vector3, Vector3> place)
    {
        var frame = Frame;
        Matrix4x4.Invert(frame, out var local);
        return Until(drawn =>
            Morphs.Add(new(name, drawn, point => Vector3.Transform(place(Vector3.Transform(point, local)), frame)))
        );
    }

    /// <summary>Adds a morph that rotates around x, like a visor. Negative degrees lift the front.</summary>
    public IDisposable MorphTurn(string name, Vector3 hinge, float degrees) =>
        Morph(
            name,
            point => Vector3.Transform(point, Matrix4x4.CreateRotationX(float.DegreesToRadians(degrees), hinge))
        );

    /// <summary>Adds a morph that hides something, like a bun under a helmet.</summary>
    public IDisposable MorphAway(string name) => Morph(name, _ => Vector3.Zero);

    /// <summary>
    /// Lets everything that is drawn until the scope ends swing. It bends at the joints, and the last joint is the free
    /// end. All of it must be on one bone.
    /// </summary>
    public IDisposable Swing(params Vector3[] joints)
    {
        var bone = Bone;
        var places = Array.ConvertAll(joints, InModel);
        return Until(drawn => Strands.Add(new(bone, drawn, places)));
    }

    /// <summary>
    /// Shows patterns on everything that is drawn until the scope ends, such as the field of a shield. They fill this
    /// rectangle, seen from +z, in the second colour.
    /// </summary>
    public IDisposable Emblem(float centreX, float centreY, float width, float height)
    {
        Matrix4x4.Invert(Frame, out var local);
        return Until(drawn =>
        {
            foreach (ref var corner in Corners[drawn])
            {
                var at = Vector3.Transform(corner.At, local);
                corner.Uv = new(0.5f + (at.X - centreX) / width, 0.5f + (at.Y - centreY) / height);
                corner.Pattern = PartMesh.SecondTint;
            }
        });
    }

    /// <summary>Moves the corners to their positions in a morph.</summary>
    internal void Bend(string morph)
    {
        foreach (var mark in Morphs.Where(mark => mark.Name == morph))
        {
            var corners = Corners[mark.Corners];
            foreach (ref var corner in corners)
                corner.At = mark.Place(corner.At);
            for (int i = 0; i < corners.Length; i += 3)
            {
                var triangle = corners.Slice(i, 3);
                var normal = Vector3.Cross(triangle[1].At - triangle[0].At, triangle[2].At - triangle[0].At);
                if (normal.LengthSquared() > 1e-14f)
                    foreach (ref var corner in triangle)
                        corner.Normal = Vector3.Normalize(normal);
            }
        }
    }

    /// <summary>Applies morphs permanently. The game can no longer change them.</summary>
    internal void Settle(params string[] morphs)
    {
        foreach (string morph in morphs)
            Bend(morph);
        Morphs.RemoveAll(mark => morphs.Contains(mark.Name));
    }

    Ending Until(Action<Range> end)
    {
        int first = Corners.Length;
        return new(() => end(first..Corners.Length));
    }

    sealed class Ending(Action end) : IDisposable
    {
        public void Dispose() => end();
    }
}
