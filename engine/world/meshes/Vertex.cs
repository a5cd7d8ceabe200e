namespace Korvo.Engine;

using System.Numerics;
using System.Runtime.InteropServices;

/// <summary>One corner of a triangle, laid out as the graphics card and the model files hold it.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 4)]
public record struct Vertex
{
    public const int Size = 36;

    /// <summary>What 1.0 of <see cref="Sway"/>, <see cref="Wave"/> is stored as.</summary>
    public const float MotionSteps = 100;

    /// <summary>What a <see cref="Halo"/> of 1 m is stored as.</summary>
    public const float HaloSteps = 16;

    /// <summary>What 1.0 in <see cref="Extra"/> means as light.</summary>
    public const float BrightestLamp = 4;

    public Vector3 Position;
    public Direction Normal;

    /// <summary>
    /// On figures: where the outline moves this corner. On scenery: the light of lamps nearby, as a square root.
    /// </summary>
    public Direction Extra;

    public byte R;
    public byte G;
    public byte B;

    /// <summary>255 for a surface that only reflects light, 0 for one that shines by itself.</summary>
    public byte Matte;

    /// <summary>Number in <see cref="Mesh.Bones"/>.</summary>
    public byte Bone;

    /// <summary>Number in <see cref="Mesh.Tints"/> plus one; 0 keeps the vertex's own colour.</summary>
    public byte Tint;

    /// <summary>How far it moves in the wind.</summary>
    public byte Sway;

    /// <summary>How far it moves with the waves.</summary>
    public byte Wave;

    /// <summary>Size of the halo that this corner belongs to; 0 for solid things.</summary>
    public byte Halo;

    /// <summary>
    /// The tint, counted like <see cref="Tint"/>, that the material's patterns are painted in; 0 where there are none.
    /// </summary>
    public byte Pattern;

    /// <summary>On unlit surfaces: from 0, opaque, to 255, not seen.</summary>
    public byte Clear;
    readonly byte _spare;
    Half _u;
    Half _v;

    /// <summary>Its place on textures: 0, 0 is their lower left corner, 1, 1 the upper right.</summary>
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

    /// <summary>A vector of length 1 or less in four bytes.</summary>
    public record struct Direction(sbyte X, sbyte Y, sbyte Z, sbyte Spare = 0)
    {
        public static Direction From(Vector3 v)
        {
            static sbyte Pack(float f) => (sbyte)MathF.Round(Math.Clamp(f, -1, 1) * 127);
            return new(Pack(v.X), Pack(v.Y), Pack(v.Z));
        }

        public readonly Vector3 ToVector() => new Vector3(X, Y, Z) / 127;
    }
}
