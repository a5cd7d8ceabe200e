namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Joins many small meshes that never move again into a few large ones, so that scenery of a thousand pieces takes a
/// dozen draw calls. Each halo is treated as a lamp, whose light is baked into the vertices around it
/// (<see cref="Vertex.Extra"/>). The original pieces are disabled until <see cref="Clear"/>. This object must not be
/// rotated, so that its directions are those of the world.
/// </summary>
public sealed class JoinedScenery : Component
{
    /// <summary>The range of a lamp, as a multiple of the size of its halo.</summary>
    const float LampRangeFactor = 1.5f;

    /// <summary>The colour value of a halo, from 0 to 255, whose lamp has a brightness of 1.</summary>
    const float FullHaloColour = 240;

    const float MinLampLight = 0.12f;

    /// <summary>
    /// The lowest cosine between the normal of a triangle and the direction to the camera. It is below 0, because a
    /// perspective camera also sees triangles that face slightly away.
    /// </summary>
    const float MinFacingCosine = -0.4f;

    /// <param name="Position">In the space of this object, like the vertices of the joined meshes.</param>
    readonly record struct Lamp(Vector3 Position, float Range, Vector3 Light);

    /// <summary>
    /// The length of a section along x, in metres. Each section has its own mesh, so that those outside the view are
    /// not drawn.
    /// </summary>
    public float SectionLength { get; set; } = 4;

    /// <summary>
    /// The direction to a camera that never rotates, with the length 1; zero for any camera. Triangles that face away
    /// from it are left out, and the nearest ones are drawn first.
    /// </summary>
    public Vector3 TowardsCamera { get; set; }

    readonly List<MeshRenderer> _pieces = [];
    readonly List<SceneObject> _joined = [];
    IDisposable _joining;

    /// <summary>Joins one section in each frame.</summary>
    /// <param name="onDone">Called after the last section, unless <see cref="Clear"/> is called before.</param>
    public void Join(IEnumerable<MeshRenderer> pieces, Action onDone)
    {
        Clear();
        _pieces.AddRange(pieces.Where(piece => piece.IsActiveAndEnabled && piece.Mesh is { Bones.Length: 0 }));
        var lamps = _pieces.Where(piece => piece.Mesh.IsHalo).SelectMany(GetLamps).ToList();
        var sections = new Queue<MeshRenderer[]>(
            _pieces
                .GroupBy(piece => (int)MathF.Floor(piece.Transform.Position.X / SectionLength))
                .Select(group => group.ToArray())
        );
        _joining = Clock.Every(seconds: 0, JoinNext, this);

        void JoinNext()
        {
            if (sections.TryDequeue(out var section))
                JoinSection(section, lamps);
            if (sections.Count > 0)
                return;
            _joining.Dispose();
            onDone();
        }
    }

    public void Clear()
    {
        _joining?.Dispose();
        foreach (var joined in _joined)
            joined.Destroy();
        foreach (var piece in _pieces)
            if (piece)
                piece.Enabled = true; // Joining has disabled it.
        _joined.Clear();
        _pieces.Clear();
    }

    void JoinSection(MeshRenderer[] pieces, List<Lamp> lamps)
    {
        var groups = pieces.GroupBy(piece =>
            (piece.SharedMaterial, piece.Object.Layer, piece.CastsShadows, piece.Mesh.IsHalo)
        );
        foreach (var group in groups)
        {
            var vertices = new List<Vertex>();
            var indices = new List<ushort>();
            var fromTheFront = group.OrderByDescending(x => Vector3.Dot(x.Transform.Position, TowardsCamera));
            foreach (var piece in fromTheFront)
            {
                if (vertices.Count + piece.Mesh.Vertices.Length > Mesh.MaxVertices)
                    Finish();
                AddMesh(piece, vertices, indices);
                piece.Enabled = false;
            }
            Finish();

            void Finish()
            {
                if (vertices.Count == 0)
                    return;
                var mesh = new Mesh("Joined", [.. vertices], [.. indices]);
                if (!group.Key.IsHalo)
                    BakeLamps(mesh, lamps);

                var joined = new SceneObject("Joined", Transform) { Layer = group.Key.Layer };
                var renderer = joined.AddComponent<MeshRenderer>();
                renderer.Mesh = mesh;
                renderer.SharedMaterial = group.Key.SharedMaterial;
                renderer.CastsShadows = group.Key.CastsShadows;
                _joined.Add(joined);
                vertices.Clear();
                indices.Clear();
            }
        }
    }

    /// <summary>Converts positions in a piece to the space of this object.</summary>
    Matrix4x4 GetPlace(MeshRenderer piece) => piece.Transform.LocalToWorld * Transform.WorldToLocal;

    /// <summary>Adds the mesh of a piece, converted to the space of this object.</summary>
    void AddMesh(MeshRenderer piece, List<Vertex> vertices, List<ushort> indices)
    {
        var place = GetPlace(piece);
        int first = vertices.Count;

        foreach (var vertex in piece.Mesh.Vertices)
            vertices.Add(
                vertex with
                {
                    Position = Vector3.Transform(vertex.Position, place),
                    // The normal of a halo tells the shader which corner this is, so it is not rotated. The others are
                    // only correct for pieces with the same scale on all axes, as in the shader.
                    Normal = piece.Mesh.IsHalo
                        ? vertex.Normal
                        : Vertex.Direction.FromVector(
                            Vector3.Normalize(Vector3.TransformNormal(vertex.Normal.ToVector(), place))
                        ),
                }
            );

        var triangles = piece.Mesh.Indices.AsSpan(0, piece.Mesh.VisibleIndexCount);
        for (int i = 0; i < triangles.Length; i += 3)
        {
            int a = first + triangles[i];
            int b = first + triangles[i + 1];
            int c = first + triangles[i + 2];
            if (piece.Mesh.IsHalo || FacesCamera(vertices[a].Position, vertices[b].Position, vertices[c].Position))
                indices.AddRange((ushort)a, (ushort)b, (ushort)c);
        }
    }

    bool FacesCamera(Vector3 a, Vector3 b, Vector3 c) =>
        TowardsCamera == default
        || Vector3.Dot(Vector3.Normalize(Vector3.Cross(b - a, c - a)), TowardsCamera) > MinFacingCosine;

    IEnumerable<Lamp> GetLamps(MeshRenderer halo)
    {
        var place = GetPlace(halo);
        // The corners of a halo have the same position, because the shader spreads them.
        return halo
            .Mesh.Vertices.DistinctBy(corner => corner.Position)
            .Select(corner =>
            {
                // Like the halo itself, the lamp does not scale with the piece. And unlike the colour of a surface, that of a
                // halo is not a square root (see halo.vert).
                float haloSize = corner.Halo / Vertex.HaloSteps;
                var light = new Vector3(corner.R, corner.G, corner.B) / FullHaloColour;
                return new Lamp(Vector3.Transform(corner.Position, place), haloSize * LampRangeFactor, light);
            });
    }

    static void BakeLamps(Mesh mesh, List<Lamp> lamps)
    {
        var nearLamps = lamps.FindAll(lamp =>
            Vector3.Distance(lamp.Position, Vector3.Clamp(lamp.Position, mesh.Min, mesh.Max)) < lamp.Range
        );
        foreach (ref var vertex in mesh.Vertices.AsSpan())
        {
            // The piece may already contain the light of its own lamps. More light than BrightestLamp is cut off.
            var lightRoot = vertex.Extra.ToVector();
            var light = lightRoot * lightRoot * Vertex.BrightestLamp;
            foreach (var lamp in nearLamps)
                light += GetLampLight(vertex, lamp);
            vertex.Extra = Vertex.Direction.FromVector(Vector3.SquareRoot(light / Vertex.BrightestLamp));
        }
    }

    static Vector3 GetLampLight(in Vertex vertex, Lamp lamp)
    {
        var toLamp = lamp.Position - vertex.Position;
        float distance = toLamp.Length();
        float strength = 1 - distance / lamp.Range;
        if (strength <= 0)
            return default;

        bool isAtLamp = distance == 0; // There is no direction to the lamp.
        float facing = isAtLamp ? 1 : Math.Max(0, Vector3.Dot(vertex.Normal.ToVector(), toLamp / distance));
        return lamp.Light * (strength * strength * (MinLampLight + (1 - MinLampLight) * facing));
    }
}
