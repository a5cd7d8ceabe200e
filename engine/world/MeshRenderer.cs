namespace Korvo.Engine;

using System.Numerics;

/// <summary>Draws a mesh, either as a whole or with skinning.</summary>
public sealed class MeshRenderer : Renderer
{
    float[] _weights = [];
    Mesh _morphed;
    bool _isMorphStale;
    bool _hasMoved;
    DrawGroup _group;
    Transform[] _groupBones;
    Matrix4x4? _firstPlace;

    /// <summary>When the mesh is replaced, all morphs are reset to 0.</summary>
    public Mesh Mesh
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                _weights = [];
                _morphed = null;
            }
        }
    }

    /// <summary>
    /// The transforms that move the vertices, in the order of <see cref="Mesh.Bones"/>. Without bones, the mesh moves
    /// with the object.
    /// </summary>
    public Transform[] Bones { get; set; } = [];

    /// <summary>
    /// If true, the morphs change all the time. The mesh is then drawn outside its <see cref="FigureBatch"/>, which
    /// would have to join its meshes again after each change.
    /// </summary>
    public bool HasAnimatedMorphs { get; set; }

    /// <summary>The weight of a morph, from 0 to 100.</summary>
    public float GetMorphWeight(int index) => index >= 0 && index < _weights.Length ? _weights[index] : 0;

    /// <summary>If the mesh does not have this morph, that is reported once, and nothing changes.</summary>
    public void SetMorphWeight(int index, float weight)
    {
        if (index < 0 || index >= (Mesh?.Morphs.Length ?? 0))
        {
            Faults.ReportMissing($"The mesh \"{Mesh}\" has no morph {index}.");
            return;
        }
        if (GetMorphWeight(index) == weight)
            return;
        Array.Resize(ref _weights, Mesh.Morphs.Length);
        _weights[index] = weight;
        _isMorphStale = true;
    }

    /// <summary>The mesh with its morphs applied.</summary>
    internal Mesh MorphedMesh
    {
        get
        {
            if (_weights.Length == 0)
                return Mesh;
            if (!_isMorphStale)
                return _morphed;

            _isMorphStale = false;
            _morphed ??= Mesh.WithVertices([.. Mesh.Vertices], morphs: []);
            Mesh.Vertices.CopyTo(_morphed.Vertices, 0);
            for (int i = 0; i < _weights.Length; i++)
                if (_weights[i] != 0)
                    Mesh.Morphs[i].ApplyTo(_weights[i] / 100, Mesh.Vertices, _morphed.Vertices);
            _morphed.OnVerticesChanged();
            return _morphed;
        }
    }

    /// <summary>
    /// Finds the bones by their names in a skeleton. If one is missing, returns false and changes nothing.
    /// </summary>
    public bool TryBindBones(SceneObject skeleton)
    {
        var bones = new Transform[Mesh.Bones.Length];
        for (int i = 0; i < bones.Length; i++)
        {
            var bone = skeleton.Name == Mesh.Bones[i] ? skeleton : skeleton.FindDescendant(Mesh.Bones[i]);
            if (bone == null)
                return false;
            bones[i] = bone.Transform;
        }
        Bones = bones;
        return true;
    }

    internal override DrawGroup UpdateGroup()
    {
        if (Mesh == null)
            return null;

        if (_group == null || _group.Mesh != MorphedMesh || _groupBones != Bones)
        {
            _group = DrawGroup.FromRenderer(this);
            _groupBones = Bones;
        }
        _group.Update();

        bool isRigid = Mesh.Bones.Length == 0 && Mesh.Morphs.Length == 0;
        bool isUnit = Mesh.HasOutline;
        _group.IsScenery = isRigid && !isUnit && Object.GetComponentInParent<StaticBatch>() is { Enabled: true };
        if (_group.IsScenery)
            UpdateHasMoved();
        _group.IsStill = _group.IsScenery && !_hasMoved && _group.CastsShadows;
        return _group;
    }

    /// <summary>
    /// Scenery that has moved once will move again, so from then on its shadow is drawn in every frame.
    /// </summary>
    void UpdateHasMoved()
    {
        _firstPlace ??= Transform.LocalToWorld;
        _hasMoved |= _firstPlace != Transform.LocalToWorld;
    }

    /// <summary>An axis-aligned box that contains the mesh, in world space.</summary>
    public (Vector3 Min, Vector3 Max) Bounds
    {
        get
        {
            if (Mesh == null)
                return (Transform.Position, Transform.Position);

            Vector3 min = new(float.MaxValue);
            Vector3 max = new(float.MinValue);
            // Each vertex is in the space of its bone, so it is in the mesh's box at that bone.
            bool isOnBones = Mesh.Bones.Length > 0 && Bones.Length > 0;
            foreach (var place in isOnBones ? Bones : [Transform])
            {
                if (place)
                    AddBox(MorphedMesh, place.LocalToWorld, ref min, ref max);
            }
            return (min, max);
        }
    }

    static void AddBox(Mesh mesh, in Matrix4x4 matrix, ref Vector3 min, ref Vector3 max)
    {
        for (int corner = 0; corner < 8; corner++)
        {
            // Each bit selects the minimum or the maximum along one axis.
            var side = new Vector3(corner & 1, corner >> 1 & 1, corner >> 2 & 1);
            var at = Vector3.Transform(Vector3.Lerp(mesh.Min, mesh.Max, side), matrix);
            min = Vector3.Min(min, at);
            max = Vector3.Max(max, at);
        }
    }
}
