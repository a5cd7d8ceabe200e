namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Turns what was drawn for a part into its model: with the skeleton, on one bone, or on several bones of whoever wears
/// it.
/// </summary>
public sealed class PartMesh
{
    public const byte MainTint = 1;
    public const byte SecondTint = 2;
    public const byte SkinTint = 3;

    /// <summary>What stands in for the bone in a part that hangs on a single one.</summary>
    public const string Grip = "Grip";

    readonly FigureKit _kit;
    readonly List<ModelNode> _nodes;
    readonly List<string> _bones = [];

    /// <summary>
    /// For each corner: its number in <see cref="_bones"/>, and where that bone's joint lies in the frame that it was
    /// drawn in.
    /// </summary>
    readonly (int Bone, Vector3 Joint)[] _holds;

    /// <param name="build">That of the skeleton to bring; null for a part that is put on a body.</param>
    public PartMesh(string name, FigureKit kit, Build build, Look look)
    {
        _kit = kit;
        Bone[] used = [.. kit.Corners.ToArray().Select(corner => (Bone)corner.Bone).Distinct().Order()];
        if (used.Length == 0)
            throw new ContentException($"Nothing is drawn for \"{name}\".");
        HangsOn = build == null && used is [var only] ? only : null;
        if (build == null && HangsOn == null && kit.Strands.Count > 0)
            throw new ContentException($"\"{name}\" swings, so all of it must hang on one bone.");

        // The game turns a part upright in the world when it hangs it on a resting body.
        if (build != null)
            _nodes = Skeleton.Nodes(build);
        else if (HangsOn is { } bone)
            _nodes = [new(Grip, -1, Vector3.Zero, Skeleton.RestTurn(bone))];
        else
            _nodes = [];
        _bones.AddRange(HangsOn != null ? [Grip] : used.Select(x => x.ToString()));
        _holds = Array.ConvertAll(
            kit.Corners.ToArray(),
            corner => (Array.IndexOf(used, (Bone)corner.Bone), Vector3.Zero)
        );
        foreach (var strand in kit.Strands)
            AddStrand(strand, _bones[Array.IndexOf(used, (Bone)strand.Bone)]);

        var mesh = ToMesh(name, look, morph: null);
        // Health moves the first morph, whatever its name.
        var morphs = kit.Morphs.Select(mark => mark.Name).Distinct().OrderBy(morph => morph != FigureKit.Vigour);
        foreach (string morph in morphs)
            mesh = mesh.WithMorph(morph, ToMesh(name, look, morph));
        // The mesh comes first: the game takes a body's first renderer for its own, when other parts already hang on
        // its bones.
        var behind = _nodes.Select(node => node.Parent < 0 ? node : node with { Parent = node.Parent + 1 });
        Model = new(name, [new("Mesh", -1, Vector3.Zero, Quaternion.Identity, 1, 0), .. behind], [mesh]);
    }

    public Model Model { get; }

    /// <summary>The bone that carries the part; null for a body, and for a part on several bones.</summary>
    public Bone? HangsOn { get; }

    /// <summary>The first node of each chain that swings.</summary>
    public List<string> Strands { get; } = [];

    void AddStrand(FigureKit.Strand strand, string parentName)
    {
        var joints = strand.Joints;
        int parent = _nodes.FindIndex(node => node.Name == parentName);
        int firstBone = _bones.Count;
        for (int i = 0; i < joints.Length; i++)
        {
            string name = $"Strand{Strands.Count + 1}_{i}";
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
        Strands.Add(_bones[firstBone]);

        // A corner belongs to the last joint that it lies beyond; what lies before the first stays on the body.
        var (first, count) = strand.Corners.GetOffsetAndLength(_holds.Length);
        for (int corner = first; corner < first + count; corner++)
        for (int i = 0; i + 1 < joints.Length && IsBeyond(_kit.Corners[corner].At, i); i++)
            _holds[corner] = (firstBone + i, joints[i]);

        bool IsBeyond(Vector3 point, int joint) =>
            Vector3.Dot(point - joints[joint], Vector3.Normalize(joints[joint + 1] - joints[joint])) > 0.01f;
    }

    Mesh ToMesh(string name, Look look, string morph)
    {
        var drawn = _kit.Corners.ToArray();
        _kit.Bend(morph);
        for (int i = 0; i < _holds.Length; i++)
        {
            _kit.Corners[i].Bone = _holds[i].Bone;
            _kit.Corners[i].At -= _holds[i].Joint;
        }
        var mesh = look.IsPerson
            ? _kit.ToFigureMesh(name, [.. _bones], [], FigureMaterials.Character)
            : Dyed(_kit, name, [.. _bones], look);
        drawn.CopyTo(_kit.Corners);
        return mesh;
    }

    /// <summary>Gear, whose colours the game can change.</summary>
    internal static Mesh Dyed(MeshKit kit, string name, string[] bones, Look look)
    {
        return kit.ToFigureMesh(
            name,
            bones,
            [Tint("_ColorA", look.Main), Tint("_ColorB", look.Second), Tint("_R", Paint.Skin1)],
            FigureMaterials.Dyed(look.Main, look.Second),
            FigureMaterials.Skin
        );

        static MeshTint Tint(string property, Paint paint) => new(property, paint.ToVector());
    }
}
