namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// The model of a part. A body has a skeleton. Other parts are attached to one or to several bones of the figure that
/// wears them.
/// </summary>
public sealed class PartModel
{
    public const byte MainTint = 1;
    public const byte SecondTint = 2;
    public const byte SkinTint = 3;

    /// <summary>The node that replaces the bone in a part with a single bone.</summary>
    public const string Grip = "Grip";

    readonly FigureKit _kit;
    readonly List<ModelNode> _nodes;
    readonly List<string> _bones = [];

    /// <summary>
    /// For each corner, the index of its bone in <see cref="_bones"/>, and the position of the bone's joint in the
    /// coordinates in which the corner was drawn.
    /// </summary>
    readonly (int Bone, Vector3 Joint)[] _cornerBones;

    /// <param name="proportions">The proportions of the skeleton; null for a part that is attached to a body.</param>
    public PartModel(string name, FigureKit kit, BodyProportions proportions, Look look)
    {
        _kit = kit;
        Bone[] used = [.. kit.Corners.ToArray().Select(corner => (Bone)corner.Bone).Distinct().Order()];
        if (used.Length == 0)
            throw new ContentException($"The model of \"{name}\" is empty.");
        AttachedBone = proportions == null && used is [var only] ? only : null;
        if (proportions == null && AttachedBone == null && kit.SwingingChains.Count > 0)
            throw new ContentException($"\"{name}\" has swinging parts, so all of it must be attached to one bone.");

        // The game attaches parts to a body in its rest pose, and turns them upright in the world.
        if (proportions != null)
            _nodes = Skeleton.CreateNodes(proportions);
        else if (AttachedBone is { } bone)
            _nodes = [new(Grip, -1, Vector3.Zero, Skeleton.GetRestRotation(bone))];
        else
            _nodes = [];
        _bones.AddRange(AttachedBone != null ? [Grip] : used.Select(x => x.ToString()));
        _cornerBones = Array.ConvertAll(
            kit.Corners.ToArray(),
            corner => (Array.IndexOf(used, (Bone)corner.Bone), Vector3.Zero)
        );
        foreach (var strand in kit.SwingingChains)
            AddSwingingChain(strand, _bones[Array.IndexOf(used, (Bone)strand.Bone)]);

        var mesh = ToMesh(name, look, morph: null);
        // The game changes the first morph with the monster's health, whatever the name of the morph is.
        var morphs = kit.Morphs.Select(mark => mark.Name).Distinct().OrderBy(morph => morph != FigureKit.FullHealth);
        foreach (string morph in morphs)
            mesh = mesh.WithMorph(morph, ToMesh(name, look, morph));
        // The mesh must be the first node. Other parts may already be attached to the bones of a body, and the game
        // takes the first renderer that it finds for the body's.
        var behind = _nodes.Select(node => node.Parent < 0 ? node : node with { Parent = node.Parent + 1 });
        Model = new(name, [new("Mesh", -1, Vector3.Zero, Quaternion.Identity, 1, 0), .. behind], [mesh]);
    }

    public Model Model { get; }

    /// <summary>The bone to which the part is attached; null for a body and for a part on several bones.</summary>
    public Bone? AttachedBone { get; }

    /// <summary>The first node of each swinging chain.</summary>
    public List<string> SwingingChains { get; } = [];

    void AddSwingingChain(FigureKit.SwingingChain chain, string parentName)
    {
        var joints = chain.Joints;
        int parent = _nodes.FindIndex(node => node.Name == parentName);
        int firstBone = _bones.Count;
        for (int i = 0; i < joints.Length; i++)
        {
            string name = $"Strand{SwingingChains.Count + 1}_{i}";
            _nodes.Add(
                new(
                    name,
                    i == 0 ? parent : _nodes.Count - 1,
                    i == 0 ? joints[0] : joints[i] - joints[i - 1],
                    Quaternion.Identity
                )
            );
            if (i + 1 < joints.Length)
                _bones.Add(name);
        }
        SwingingChains.Add(_bones[firstBone]);

        // A corner belongs to the last joint that it lies beyond. Corners before the first joint stay on the bone.
        var (first, count) = chain.Corners.GetOffsetAndLength(_cornerBones.Length);
        for (int corner = first; corner < first + count; corner++)
        for (int i = 0; i + 1 < joints.Length && IsBeyond(_kit.Corners[corner].Position, i); i++)
            _cornerBones[corner] = (firstBone + i, joints[i]);

        bool IsBeyond(Vector3 point, int joint) =>
            Vector3.Dot(point - joints[joint], Vector3.Normalize(joints[joint + 1] - joints[joint])) > 0.01f;
    }

    Mesh ToMesh(string name, Look look, string morph)
    {
        var drawn = _kit.Corners.ToArray();
        _kit.ApplyMorph(morph);
        for (int i = 0; i < _cornerBones.Length; i++)
        {
            _kit.Corners[i].Bone = _cornerBones[i].Bone;
            _kit.Corners[i].Position -= _cornerBones[i].Joint;
        }
        var mesh = look.IsPerson
            ? _kit.ToFigureMesh(name, [.. _bones], [], FigureMaterials.Character)
            : ToDyedMesh(_kit, name, [.. _bones], look);
        drawn.CopyTo(_kit.Corners);
        return mesh;
    }

    /// <summary>Creates the mesh of gear, whose colours the game can change.</summary>
    internal static Mesh ToDyedMesh(MeshKit kit, string name, string[] bones, Look look)
    {
        return kit.ToFigureMesh(
            name,
            bones,
            [Tint("_ColorA", look.Main), Tint("_ColorB", look.Second), Tint("_R", Paint.Skin1)],
            FigureMaterials.CreateDyedMaterial(look.Main, look.Second),
            FigureMaterials.Skin
        );

        static MeshTint Tint(string property, Paint paint) => new(property, paint.ToVector());
    }
}
