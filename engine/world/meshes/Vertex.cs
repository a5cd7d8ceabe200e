namespace Korvo.Engine;

using System.Numerics;
using System.Runtime.InteropServices;

/// <summary>A vertex, in the memory layout of the graphics card and of the model files.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 4)]
public record struct Vertex
{
    public const int Size = 36;

    /// <summary><see cref="Sway"/> and <see cref="Wave"/> store 1.0 as this number.</summary>
    public const float MotionSteps = 100;

    /// <summary><see cref="Halo"/> stores 1 metre as this number.</summary>
    public const float HaloSteps = 16;

    /// <summary>The brightness that 1.0 in <see cref="Extra"/> stands for.</summary>
    public const float BrightestLamp = 4;

    public Vector3 Position;
    public Direction Normal;

    /// <summary>
    /// For models: the direction in which the outline moves this vertex. For scenery: the light of nearby lamps, as a
    /// square root.
    /// </summary>
    public Direction Extra;

    public byte R;
    public byte G;
    public byte B;

    /// <summary>From 0 (emits light) to 255 (only reflects light).</summary>
    public byte Matte;

    /// <summary>The index in <see cref="Mesh.Bones"/>.</summary>
    public byte Bone;

    /// <summary>The index in <see cref="Mesh.Tints"/> plus 1; 0 for the vertex's own colour.</summary>
    public byte Tint;

    /// <summary>How far the vertex moves in the wind.</summary>
    public byte Sway;

    /// <summary>How far the vertex moves with the waves.</summary>
    public byte Wave;

    /// <summary>The size of the halo that this vertex belongs to; 0 for solid meshes.</summary>
    public byte Halo;

    /// <summary>
    /// The index, like <see cref="Tint"/>, of the colour for the material's patterns; 0 for no pattern.
    /// </summary>
    public byte Pattern;

    /// <summary>For unlit surfaces: from 0 (opaque) to 255 (invisible).</summary>
    public byte Transparency;
    readonly byte _spare;
    Half _u;
    Half _v;

    /// <summary>The texture coordinates: (0, 0) is the lower left corner, (1, 1) the upper right one.</summary>
    public Vector2 Uv
    {
        readonly get => new((float)_u, (float)_v);
        set
        {
            _u = (Half)value.X;
            _v = (Half)value.Y;
        }
    }

    public static Vertex White =>
        new()
        {
            R = 255,
            G = 255,
            B = 255,
            Matte = 255,
        };

    /// <summary>A vector with a length of up to 1, stored in four bytes.</summary>
    /// <param name="Spare">Unused. Only fills the fourth byte.</param>
    public record struct Direction(sbyte X, sbyte Y, sbyte Z, sbyte Spare = 0)
    {
        public static Direction FromVector(Vector3 v)
        {
            static sbyte Pack(float f) => (sbyte)MathF.Round(Math.Clamp(f, -1, 1) * 127);
            return new(Pack(v.X), Pack(v.Y), Pack(v.Z));
        }

        public readonly Vector3 ToVector() => new Vector3(X, Y, Z) / 127;
    }
}
