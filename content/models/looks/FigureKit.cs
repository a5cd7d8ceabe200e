namespace Korvo.ContentBuilder.Models;

using System.Numerics;

/// <summary>
/// What shapes are drawn with: a kit that also notes what morphs, what swings, where patterns go and what is hidden.
/// </summary>
public sealed class FigureKit : MeshKit
{
    /// <summary>The morph of a woman.</summary>
    public const string Woman = "f";

    /// <summary>The morph under a helmet.</summary>
    public const string UnderHelmet = "Helmet";

    /// <summary>The morph while the visor is open.</summary>
    public const string OpenVisor = "Visor";

    /// <summary>The morph with a cloak.</summary>
    public const string WithCloak = "Cloak";

    /// <summary>The morph without a cloak.</summary>
    public const string NoCloak = "NC";

    /// <summary>What a monster has in a battle while it is unhurt, and loses with its health.</summary>
    public const string Vigour = "Vigour";

    /// <summary>The string of a bow at the archer's cheek.</summary>
    public const string Drawn = "Drawn";

    /// <summary>A cloak's morphs over each <see cref="Fabric"/>.</summary>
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
    /// The icon shows the present frame, turned by these degrees, in place of the bone's frame from the usual side.
    /// </summary>
    public void ShowAsIcon(float yaw, float pitch = 8, float roll = 0)
    {
        Matrix4x4.Invert(Frame, out var local);
        IconView = local * Stills.View(yaw, pitch, roll);
    }

    /// <summary>Who wears this part shows nothing in those slots.</summary>
    public void Hide(params Slot[] slots) => Hidden.AddRange(slots.Select(slot => (slot, false)));

    /// <summary>The same, but only while the visor is shut.</summary>
    public void HideBehindVisor(params Slot[] slots) => Hidden.AddRange(slots.Select(slot => (slot, true)));

    /// <summary>
    /// With that morph, every point drawn until the scope ends goes to another place; both in the present frame.
    /// </summary>
    public IDisposable Morph(string name, Func<Vector3, Vector3> place)
    {
        var frame = Frame;
        Matrix4x4.Invert(frame, out var local);
        return Until(drawn =>
            Morphs.Add(new(name, drawn, point => Vector3.Transform(place(Vector3.Transform(point, local)), frame)))
        );
    }

    /// <summary>A morph that turns about x, like a visor on its hinge; negative degrees lift the front.</summary>
    public IDisposable MorphTurn(string name, Vector3 hinge, float degrees) =>
        Morph(
            name,
            point => Vector3.Transform(point, Matrix4x4.CreateRotationX(float.DegreesToRadians(degrees), hinge))
        );

    /// <summary>A morph that makes it vanish, like a bun under a helmet.</summary>
    public IDisposable MorphAway(string name) => Morph(name, _ => Vector3.Zero);

    /// <summary>
    /// What is drawn until the scope ends swings, bending at the joints; the last one is its free end. It stays on one
    /// bone.
    /// </summary>
    public IDisposable Swing(params Vector3[] joints)
    {
        var bone = Bone;
        var places = Array.ConvertAll(joints, InModel);
        return Until(drawn => Strands.Add(new(bone, drawn, places)));
    }

    /// <summary>
    /// The field of a shield: patterns cover this rectangle of the present frame, seen from +z, in the second colour.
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

    /// <summary>Gives the corners the shape of a morph.</summary>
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

    /// <summary>The same for good: the game cannot ask for these morphs any more.</summary>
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
