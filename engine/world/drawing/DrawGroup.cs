namespace Korvo.Engine;

using System.Numerics;
using System.Runtime.InteropServices;

/// <summary>One draw call: a mesh with its surface. Its bones are transforms of one or several renderers.</summary>
sealed class DrawGroup
{
    public const int MaxBones = 60;

    readonly Renderer[] _renderers;
    readonly Transform[] _bones;
    readonly TintColors _tints;

    /// <param name="bones">An entry is null if the renderer itself sets the matrix of that bone.</param>
    public DrawGroup(Mesh mesh, Transform[] bones, (MeshRenderer, MeshTint)[] tints, params Renderer[] renderers)
    {
        Mesh = mesh;
        _bones = bones;
        _tints = new(tints);
        _renderers = renderers;
        Matrices = new(bones.Length);
    }

    public Mesh Mesh { get; }

    /// <summary>A field, because a property would copy the whole struct at each access.</summary>
    public Surface Surface;
    public int Layer => _renderers[0].Object.Layer;
    public int Order => _renderers[0].SortingOrder;
    public bool CastsShadows => _renderers[0].CastsShadows && !Mesh.IsHalo && !Surface.IsTransparent;

    /// <summary>Whether this is a rigid mesh below a <see cref="StaticBatch"/>, which can sway in the wind.</summary>
    public bool IsScenery { get; set; }

    /// <summary>
    /// Whether this is scenery that never moves, except in the wind, and casts a shadow. Its image and its shadow need
    /// not be drawn in every frame.
    /// </summary>
    public bool IsStill { get; set; }

    /// <summary>The distance from the current camera, by which groups are sorted.</summary>
    public float Distance { get; set; }

    /// <summary>The triangles to draw; null for all that can be visible.</summary>
    public MeshPart? Part { get; set; }

    /// <summary>The bounding sphere of particles, because these have no transforms.</summary>
    public (Vector3 Centre, float Radius)? ParticleBounds { get; set; }

    public BoneMatrices Matrices { get; }
    public ReadOnlySpan<Vector4> Tints => _tints.Values;

    public (Vector3 Centre, float Radius) BoundingSphere
    {
        get
        {
            if (ParticleBounds is { } cloud)
                return cloud;
            if (_bones.Length == 1)
            {
                float ownRadius = Vector3.Distance(Mesh.Min, Mesh.Max) / 2;
                return (Matrices.ToWorld(0, (Mesh.Min + Mesh.Max) / 2), ownRadius * Matrices.GetScale(0));
            }

            Vector3 centre = default;
            for (int i = 0; i < _bones.Length; i++)
                centre += Matrices.GetPosition(i);
            centre /= _bones.Length;

            float maxDistance = 0;
            float scale = 0;
            for (int i = 0; i < _bones.Length; i++)
            {
                maxDistance = Math.Max(maxDistance, Vector3.Distance(centre, Matrices.GetPosition(i)));
                scale = Math.Max(scale, Matrices.GetScale(i));
            }
            return (centre, maxDistance + Mesh.BoundingRadius * scale); // No vertex is further from its bone.
        }
    }

    /// <summary>Whether this is a rigid mesh with a negative scale.</summary>
    public bool IsMirrored => _bones is [not null] && Matrices.IsMirrored(0);

    /// <summary>
    /// False if the renderers have changed so that they can no longer share a draw call. Their sorting orders may
    /// differ: only the first one's counts.
    /// </summary>
    public bool CanShareDraw
    {
        get
        {
            var first = _renderers[0];
            foreach (var other in _renderers.AsSpan(1))
                if (
                    other.Object.Layer != first.Object.Layer
                    || other.CastsShadows != first.CastsShadows
                    || other.Surface != first.Surface
                )
                    return false;
            return true;
        }
    }

    /// <summary>Updates the matrices of the bones and the colours.</summary>
    public void Update()
    {
        Surface = _renderers[0].Surface; // All renderers of the group have the same one.
        for (int i = 0; i < _bones.Length; i++)
            if (_bones[i])
                Matrices[i] = _bones[i].LocalToWorld;
        _tints.Update();
    }

    /// <summary>Adds everything that affects the appearance.</summary>
    public void AddToHash(ref HashCode hash)
    {
        // Scenery sways in the wind, so an image that contains any is different in each frame.
        hash.Add(
            HashCode.Combine(
                Mesh,
                Mesh.Version,
                Part,
                Surface,
                (Surface.Map.Texture as RenderTexture)?.Version,
                IsScenery ? Clock.Time : 0
            )
        );
        hash.AddBytes(MemoryMarshal.AsBytes(Matrices.Rows));
        hash.AddBytes(MemoryMarshal.AsBytes(Tints));
    }

    /// <summary>Creates the draw call for a single renderer.</summary>
    public static DrawGroup FromRenderer(MeshRenderer renderer) =>
        new(
            renderer.MorphedMesh,
            GetBones(renderer),
            Array.ConvertAll(renderer.Mesh.Tints, t => (renderer, t)),
            renderer
        );

    /// <summary>
    /// The transform for each bone of the mesh, and one for a mesh without bones. While the renderer has no skeleton,
    /// its own transform moves them all.
    /// </summary>
    public static Transform[] GetBones(MeshRenderer renderer)
    {
        int count = renderer.Mesh.Bones.Length;
        bool hasSkeleton = count > 0 && renderer.Bones.Length >= count;
        return hasSkeleton ? renderer.Bones : [.. Enumerable.Repeat(renderer.Transform, Math.Max(count, 1))];
    }
}
