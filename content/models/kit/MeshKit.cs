namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using System.Runtime.InteropServices;
using static System.MathF;

/// <summary>
/// Collects coloured, flat-shaded triangles. <see cref="Solids"/> and <see cref="Roofs"/> draw solids with it. The
/// position of a solid is its bottom centre unless stated otherwise.
/// </summary>
public class MeshKit
{
    /// <summary>A corner of a triangle, before it becomes a vertex of a mesh.</summary>
    public struct Corner
    {
        public Vector3 Position;
        public Vector3 Normal;
        public Vector3 BakedLight;
        public Paint Paint;

        /// <summary>The index of the corner's part in <see cref="Parts"/>.</summary>
        public int Part;

        /// <summary>The index of the bone that moves the corner.</summary>
        public int Bone;

        public float Motion;
        public bool IsSmooth;

        /// <summary>The size of the halo that the corner belongs to; 0 for solid objects.</summary>
        public float HaloSize;

        /// <summary>The position of the corner on a pattern.</summary>
        public Vector2 Uv;

        /// <summary>The number of the tint in which the pattern is drawn; 0 for no pattern.</summary>
        public byte Pattern;
    }

    /// <summary>Triangles that become a separate node of the model.</summary>
    /// <param name="IsRotating">True if the part rotates about its z axis, so that all its sides become visible.</param>
    public readonly record struct Part(string Name, Matrix4x4 Frame, bool IsRotating = false);

    /// <summary>A named point, for effects and for objects that are attached later.</summary>
    public readonly record struct Mark(string Name, int Part, Vector3 At);

    readonly List<Corner> _corners = [];
    readonly List<Mark> _marks = [];
    readonly List<Part> _parts = [new("", Matrix4x4.Identity)];
    readonly Random _random = new(7);
    Matrix4x4 _frame = Matrix4x4.Identity;
    int _part;

    /// <summary>The index of the bone that moves the next triangles.</summary>
    public int Bone { get; set; }

    /// <summary>The movement of the next triangles: 0 for none, above 0 for wind, below 0 for water.</summary>
    public float Motion { get; set; }

    /// <summary>Whether the next triangles have smooth normals instead of flat facets, as skin does.</summary>
    public bool IsSmooth { get; set; }

    /// <summary>The level of detail. Below 1, for distant objects, solids have fewer sides and bevels.</summary>
    public float Detail { get; init; } = 1;

    /// <summary>The random difference in brightness between solids, for a hand-made look.</summary>
    public float BrightnessVariation { get; set; } = 0.05f;

    protected Matrix4x4 Frame => _frame;
    public IReadOnlyList<Part> Parts => _parts;
    public IReadOnlyList<Mark> Marks => _marks;
    public Span<Corner> Corners => CollectionsMarshal.AsSpan(_corners);

    /// <summary>Restores the previous transformation and part when it is disposed.</summary>
    public readonly struct Scope(MeshKit kit, Matrix4x4 frame, int part) : IDisposable
    {
        public void Dispose()
        {
            kit._frame = frame;
            kit._part = part;
        }
    }

    /// <summary>Moves, rotates (in degrees) and scales everything that is drawn until the scope ends.</summary>
    public Scope Transform(
        float x,
        float y,
        float z,
        float yaw = 0,
        float scale = 1,
        float pitch = 0,
        float roll = 0
    ) =>
        Transform(
            Matrix4x4.CreateScale(scale)
                * Matrix4x4.CreateFromYawPitchRoll(yaw * PI / 180, pitch * PI / 180, roll * PI / 180)
                * Matrix4x4.CreateTranslation(x, y, z)
        );

    public Scope Stretch(float x, float y, float z) => Transform(Matrix4x4.CreateScale(x, y, z));

    Scope Transform(Matrix4x4 local)
    {
        var before = new Scope(this, _frame, _part);
        _frame = local * _frame;
        return before;
    }

    /// <summary>
    /// Moves the origin, and makes a separate node of everything that is drawn until the scope ends, so that the game
    /// can find and replace it.
    /// </summary>
    public Scope NewPart(string name, float x, float z, float yaw = 0)
    {
        var before = Transform(x, 0, z, yaw);
        _part = _parts.Count;
        _parts.Add(new(name, _frame));
        return before;
    }

    /// <summary>Makes a separate node for a wheel. In the town, the clip of the same name rotates it.</summary>
    public Scope NewRotatingPart(string name, float x, float y, float z, float scale = 1, float pitch = 0)
    {
        var before = Transform(x, y, z, 0, scale, pitch);
        _part = _parts.Count;
        _parts.Add(new(name, _frame, IsRotating: true));
        return before;
    }

    /// <summary>Converts a point from the current transformation to the coordinates of the whole model.</summary>
    public Vector3 ToModelSpace(Vector3 point) => Vector3.Transform(point, _frame);

    public float GetRandom(float min, float max) => min + (max - min) * _random.NextSingle();

    /// <summary>Reduces a number of sides or rows according to <see cref="Detail"/>.</summary>
    public int ReduceByDetail(int count, int min) => Detail >= 1 ? count : Math.Max(min, (int)(count * Detail + 0.5f));

    public Paint VaryBrightness(Paint paint) =>
        BrightnessVariation == 0 ? paint : paint.Shade(1 + GetRandom(-BrightnessVariation, BrightnessVariation));

    public void Triangle(Vector3 a, Vector3 b, Vector3 c, Paint paintA, Paint paintB, Paint paintC)
    {
        a = ToModelSpace(a);
        b = ToModelSpace(b);
        c = ToModelSpace(c);
        if (_frame.GetDeterminant() < 0)
        {
            (b, c) = (c, b);
            (paintB, paintC) = (paintC, paintB);
        }
        var normal = Vector3.Cross(b - a, c - a);
        if (normal.LengthSquared() < 1e-12f)
            return;
        normal = Vector3.Normalize(normal);
        var corner = new Corner
        {
            Normal = normal,
            Part = _part,
            Bone = Bone,
            Motion = Motion,
            IsSmooth = IsSmooth,
        };
        _corners.Add(corner with { Position = a, Paint = paintA });
        _corners.Add(corner with { Position = b, Paint = paintB });
        _corners.Add(corner with { Position = c, Paint = paintC });
    }

    public void Triangle(Vector3 a, Vector3 b, Vector3 c, Paint paint) => Triangle(a, b, c, paint, paint, paint);

    public void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Paint paint)
    {
        Triangle(a, b, c, paint);
        Triangle(a, c, d, paint);
    }

    public void AddMark(string name, float x, float y, float z) =>
        _marks.Add(new(name, _part, ToModelSpace(new(x, y, z))));

    /// <summary>A soft glow around a lamp: a square that always faces the camera.</summary>
    public void Halo(float x, float y, float z, float size, Paint paint)
    {
        var centre = new Corner
        {
            Position = ToModelSpace(new(x, y, z)),
            Paint = paint,
            Part = _part,
            HaloSize = size,
        };
        foreach (var (right, up) in new[] { (-1, -1), (1, -1), (1, 1), (-1, -1), (1, 1), (-1, 1) })
            _corners.Add(centre with { Normal = new(right, up, 0) });
    }
}
