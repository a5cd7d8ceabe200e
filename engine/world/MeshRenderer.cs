namespace Korvo.Engine;

using System.Numerics;

/// <summary>Shows a mesh, as a whole or moved by bones.</summary>
public sealed class MeshRenderer : Renderer
{
    float[] _morphs = [];
    DrawGroup _group;
    Transform[] _groupBones;

    public Mesh Mesh { get; set; }
    /// <summary>The transforms that move the vertices, in the order of <see cref="Mesh.Bones"/>; without them the object itself does.</summary>
    public Transform[] Bones { get; set; } = [];
    public bool IsSkinned => Mesh is { Bones.Length: > 0 } or { Morphs.Length: > 0 };

    /// <summary>Weight of a morph of the mesh, from 0 to 100. Weights are kept, not drawn.</summary>
    public float GetMorph(int index) => index >= 0 && index < _morphs.Length ? _morphs[index] : 0;

    public void SetMorph(int index, float weight)
    {
        if (index < 0) return;
        if (index >= _morphs.Length) Array.Resize(ref _morphs, index + 1);
        _morphs[index] = weight;
    }

    /// <summary>Finds the bones below an object by their names; false, and nothing changed, if one is missing.</summary>
    public bool Bind(SceneObject skeleton)
    {
        var bones = new Transform[Mesh.Bones.Length];
        for (int i = 0; i < bones.Length; i++)
        {
            var bone = skeleton.Name == Mesh.Bones[i] ? skeleton : skeleton.FindBelow(Mesh.Bones[i]);
            if (bone == null) return false;
            bones[i] = bone.Transform;
        }
        Bones = bones;
        return true;
    }

    internal override DrawGroup Group
    {
        get
        {
            if (Mesh == null) return null;
            if (_group == null || _group.Mesh != Mesh || _groupBones != Bones || !_group.IsLike(this)) (_group, _groupBones) = (DrawGroup.Of(this), Bones);
            _group.Update();
            return _group;
        }
    }

    public override (Vector3 Min, Vector3 Max) Bounds
    {
        get
        {
            if (Mesh == null) return (Transform.Position, Transform.Position);
            if (Mesh.Bones.Length > 0 && Bones.Length > 0) return BoundsOfBones();
            Vector3 min = new(float.MaxValue), max = new(float.MinValue);
            for (int corner = 0; corner < 8; corner++)
            {
                var p = new Vector3((corner & 1) == 0 ? Mesh.Min.X : Mesh.Max.X,
                    (corner & 2) == 0 ? Mesh.Min.Y : Mesh.Max.Y, (corner & 4) == 0 ? Mesh.Min.Z : Mesh.Max.Z);
                Include(Transform.ToWorld(p), 0, ref min, ref max);
            }
            return (min, max);
        }
    }

    /// <summary>Wide enough for whatever hangs on a bone, without looking at every vertex.</summary>
    (Vector3 Min, Vector3 Max) BoundsOfBones()
    {
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        float reach = Math.Max(Mesh.Min.Length(), Mesh.Max.Length()) / 2;
        foreach (var bone in Bones)
            if (bone) Include(bone.Position, reach * bone.LossyScale.Y, ref min, ref max);
        return (min, max);
    }

    static void Include(Vector3 p, float around, ref Vector3 min, ref Vector3 max)
    {
        min = Vector3.Min(min, p - new Vector3(around));
        max = Vector3.Max(max, p + new Vector3(around));
    }
}
