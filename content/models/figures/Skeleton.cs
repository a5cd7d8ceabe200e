namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.Engine;

/// <summary>The positions of a figure's joints, and the points to which the game attaches objects.</summary>
public static class Skeleton
{
    public const string Root = "Root";

    const string TopPoint = "TopPoint";
    const float HeadScaleWithHat = 0.85f;

    public static readonly string[] BoneNames = Enum.GetNames<Bone>();

    static readonly Bone[] Parents =
    [
        Bone.Hips,
        Bone.Hips,
        Bone.Chest,
        Bone.Chest,
        Bone.ArmL,
        Bone.Chest,
        Bone.ArmR,
        Bone.Hips,
        Bone.LegL,
        Bone.Hips,
        Bone.LegR,
        Bone.Chest,
        Bone.HandR,
        Bone.HandL,
    ];

    /// <summary>
    /// The position of each joint relative to its parent's. The figure looks along +Z, and its right hand is at -X.
    /// </summary>
    static readonly Vector3[] Offsets =
    [
        new(0, 0.50f, 0),
        new(0, 0.07f, 0),
        new(0, 0.40f, 0),
        new(0.27f, 0.33f, 0),
        new(0, -0.19f, 0),
        new(-0.27f, 0.33f, 0),
        new(0, -0.19f, 0),
        new(0.125f, -0.02f, 0),
        new(0, -0.22f, 0),
        new(-0.125f, -0.02f, 0),
        new(0, -0.22f, 0),
        new(0, 0.38f, -0.17f),
        new(0, -0.19f, 0.02f),
        new(0, -0.19f, 0.02f),
    ];

    /// <summary>
    /// The rest rotation of a weapon. It points forward from a hanging arm, so that it is upright when the forearm is
    /// raised.
    /// </summary>
    static readonly Quaternion WeaponRest =
        Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 2)
        * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, 0.5f);

    /// <summary>The bind point whose scale along z defines how far an archer has drawn his bow.</summary>
    public const string BowString = "BowString";

    static readonly (string Name, Bone Bone, Vector3 At)[] BindPoints =
    [
        ("AttackPoint", Bone.Chest, new(0, 0.2f, 0)),
        ("RightHandWeapon", Bone.Weapon, default),
        ("LeftHandWeapon", Bone.Shield, default),
        (BowString, Bone.Shield, default),
        ("ProjectileStartPoint", Bone.Weapon, new(0, 0.7f, 0)),
    ];

    /// <summary>Upright capsules with which cloaks and hair collide.</summary>
    public static readonly (Bone Bone, Vector3 Centre, float Radius, float Height)[] Colliders =
    [
        (Bone.Hips, new(0, -0.16f, 0), 0.22f, 0.7f),
        (Bone.Chest, new(0, 0.18f, 0), 0.19f, 0.5f),
        (Bone.Head, new(0, 0.3f, 0), 0.3f, 0.6f),
        (Bone.LegL, new(0, -0.12f, 0), 0.13f, 0.4f),
        (Bone.LegR, new(0, -0.12f, 0), 0.13f, 0.4f),
        (Bone.FootL, new(0, -0.1f, 0), 0.13f, 0.36f),
        (Bone.FootR, new(0, -0.1f, 0), 0.13f, 0.36f),
    ];

    /// <summary>The rotations of a standing figure in the builder's pictures, in degrees as in the clips.</summary>
    static readonly Dictionary<Bone, Vector3> StandingAngles = new()
    {
        [Bone.ArmL] = new(-8, 0, 16),
        [Bone.HandL] = new(-38, 0, 0),
        [Bone.ArmR] = new(-8, 0, -18),
        [Bone.HandR] = new(-62, 0, 0),
        [Bone.LegL] = new(0, 8, 5),
        [Bone.LegR] = new(0, -8, -5),
        [Bone.Cloak] = new(8, 0, 0),
    };

    /// <summary>
    /// The rotations that differ from <see cref="StandingAngles"/> while a figure shows a feeling. Mostly the left arm
    /// moves, because tools are in the right hand.
    /// </summary>
    static readonly Dictionary<Feeling, Dictionary<Bone, Vector3>> Gestures = new()
    {
        [Feeling.Default] = [],
        [Feeling.Glad] = new()
        {
            [Bone.ArmL] = new(-50, -72, 128),
            [Bone.HandL] = new(-24, 0, 0),
            [Bone.Head] = new(-4, 0, -5),
        },
        [Feeling.Cross] = new()
        {
            [Bone.ArmL] = new(-32, 0, 44),
            [Bone.HandL] = new(-112, 0, 0),
            [Bone.Head] = new(5, 0, 0),
        },
        [Feeling.Sad] = new()
        {
            [Bone.ArmL] = new(2, 0, 7),
            [Bone.HandL] = new(-12, 0, 0),
            [Bone.ArmR] = new(0, 0, -10),
            [Bone.Head] = new(9, 0, 6),
        },
        [Feeling.Startled] = new()
        {
            [Bone.ArmL] = new(-14, 0, 74),
            [Bone.HandL] = new(-88, 0, 0),
            [Bone.Head] = new(-7, 0, 0),
        },
        [Feeling.Wondering] = new()
        {
            [Bone.ArmL] = new(-46, 0, -4),
            [Bone.HandL] = new(-118, 0, 0),
            [Bone.Head] = new(0, 0, 8),
        },
    };

    /// <summary>The names of all points to which the game can attach an object.</summary>
    public static IEnumerable<string> PointNames =>
        [Root, .. BoneNames, .. BindPoints.Select(point => point.Name), TopPoint];

    /// <summary>Returns the name of the point to which the game attaches a part of this bone.</summary>
    public static string GetBindPoint(Bone bone, Slot slot) =>
        bone switch
        {
            Bone.Weapon => "RightHandWeapon",
            Bone.Shield when slot != Slot.Shield => "LeftHandWeapon",
            _ => bone.ToString(),
        };

    /// <summary>Returns the rotation of a bone in the world while the skeleton is in its rest pose.</summary>
    public static Quaternion GetRestRotation(Bone bone) => bone == Bone.Weapon ? WeaponRest : Quaternion.Identity;

    /// <summary>Returns the matrix from each bone to the whole figure, for a standing figure.</summary>
    public static Matrix4x4[] GetStandingPose(BodyProportions proportions, Feeling feeling = Feeling.Default)
    {
        var gesture = Gestures[feeling];
        var nodes = CreateNodes(proportions);
        var places = new Matrix4x4[1 + Parents.Length];
        for (int i = 0; i < places.Length; i++)
            places[i] =
                Matrix4x4.CreateScale(nodes[i].Scale)
                * Matrix4x4.CreateFromQuaternion(
                    nodes[i].Rotation
                        * Angles.FromEuler(
                            gesture.GetValueOrDefault((Bone)(i - 1), StandingAngles.GetValueOrDefault((Bone)(i - 1)))
                        )
                )
                * Matrix4x4.CreateTranslation(nodes[i].Position)
                * (i == 0 ? Matrix4x4.Identity : places[nodes[i].Parent]);
        return places[1..];
    }

    /// <summary>Creates the root, all bones in the order of <see cref="Bone"/>, and then the bind points.</summary>
    public static List<ModelNode> CreateNodes(BodyProportions proportions)
    {
        var nodes = new List<ModelNode> { new(Root, -1, Vector3.Zero, Quaternion.Identity, proportions.Size) };
        for (int i = 0; i < Parents.Length; i++)
        {
            var bone = (Bone)i;
            // Bones do not inherit the scale of their parent: a broad chest has no broad head.
            float parentScale = i == 0 ? 1 : GetScale(Parents[i], proportions);
            nodes.Add(
                new(
                    BoneNames[i],
                    i == 0 ? 0 : 1 + (int)Parents[i],
                    GetOffset(bone, proportions) / parentScale,
                    GetRestRotation(bone),
                    GetScale(bone, proportions) / parentScale
                )
            );
        }
        foreach (var (name, bone, at) in BindPoints)
            nodes.Add(new(name, 1 + (int)bone, at, Quaternion.Identity));
        // The point for the bars above a figure. It is not on the head, because bars that move with the head are
        // unreadable.
        float top =
            GetOffset(Bone.Hips, proportions).Y
            + GetOffset(Bone.Chest, proportions).Y
            + GetOffset(Bone.Head, proportions).Y
            + HeadScaleWithHat * proportions.Head;
        nodes.Add(new(TopPoint, 0, new(0, top, 0), Quaternion.Identity));
        return nodes;
    }

    static float GetScale(Bone bone, BodyProportions proportions) =>
        bone switch
        {
            Bone.Head => proportions.Head,
            Bone.Hips or Bone.Chest or Bone.Cloak => proportions.Torso,
            Bone.ArmL or Bone.ArmR or Bone.HandL or Bone.HandR => proportions.Arm,
            _ => 1,
        };

    static Vector3 GetOffset(Bone bone, BodyProportions proportions)
    {
        var offset = Offsets[(int)bone];
        return bone switch
        {
            Bone.Hips => offset with { Y = 0.26f + 0.24f * proportions.Leg },
            Bone.FootL or Bone.FootR => offset * proportions.Leg,
            Bone.ArmL or Bone.ArmR => offset * new Vector3(proportions.Wide, proportions.Torso, 1),
            Bone.HandL or Bone.HandR or Bone.Weapon or Bone.Shield => offset * proportions.Arm,
            Bone.LegL or Bone.LegR => offset with { X = offset.X * proportions.Wide },
            Bone.Chest or Bone.Head or Bone.Cloak => offset * proportions.Torso,
            _ => offset,
        };
    }
}
