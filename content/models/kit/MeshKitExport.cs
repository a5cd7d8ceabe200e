namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.Engine;

/// <summary>Converts the triangles of a <see cref="MeshKit"/> to a model of the game.</summary>
public static class MeshKitExport
{
    /// <summary>
    /// Creates scenery, with a node for each part. If the direction to a camera that never rotates is given, triangles
    /// that face away from it only cast shadows, and the nearest triangles come first, so that hidden pixels are not
    /// shaded. Triangles without a separate part are divided into slices along z, so that slices out of sight are not
    /// drawn, and OpenGL can start with one slice before it receives the next.
    /// </summary>
    public static Model ToSceneryModel(
        this MeshKit m,
        string name,
        Vector3? towardsCamera = null,
        params MeshTint[] tints
    )
    {
        const float grazing = -0.42f; // a perspective camera also sees triangles that face slightly away
        const float slice = 12; // in metres; a house around its origin fits into one slice
        var normals = GetSmoothNormals(m);
        var view = towardsCamera is { } v ? Vector3.Normalize(v) : Vector3.Zero;
        var builders = new Dictionary<(int Part, bool IsHalo, float Slice), MeshBuilder>();
        var places = new Matrix4x4[m.Parts.Count];
        for (int i = 0; i < places.Length; i++)
            Matrix4x4.Invert(m.Parts[i].Frame, out places[i]);

        var order = Enumerable.Range(0, m.Corners.Length / 3).Select(i => i * 3).ToArray();
        if (towardsCamera != null)
        {
            var distances = new float[order.Length];
            for (int i = 0; i < order.Length; i++)
                distances[i] = -Vector3.Dot(m.Corners[order[i]].Position, view);
            Array.Sort(distances, order);
        }
        var triangle = new Vertex[3];
        foreach (int first in order)
        {
            ref var corner = ref m.Corners[first];
            string part = m.Parts[corner.Part].Name is "" ? name : m.Parts[corner.Part].Name;
            bool isHalo = corner.HaloSize > 0;
            for (int i = 0; i < 3; i++)
                triangle[i] = ToSceneryVertex(m.Corners[first + i], normals[first + i], places[corner.Part]);
            bool isCut = corner.Part == 0 && !isHalo;
            var key = (corner.Part, isHalo, isCut ? MathF.Round(triangle[0].Position.Z / slice) : 0);
            if (!builders.TryGetValue(key, out var builder))
                builders[key] = builder = new MeshBuilder(isHalo ? "halo" : part) { Tints = tints };
            bool isSeen =
                towardsCamera == null
                || isHalo
                || m.Parts[corner.Part].IsRotating
                || Vector3.Dot(corner.Normal, view) > grazing;
            builder.AddTriangle(triangle[0], triangle[1], triangle[2], isSeen);
        }

        var meshes = new List<Mesh>();
        var nodes = new List<ModelNode>();
        for (int part = 0; part < m.Parts.Count; part++)
        {
            Matrix4x4.Decompose(m.Parts[part].Frame, out var scale, out var turn, out var at);
            int parent = nodes.Count;
            nodes.Add(new(m.Parts[part].Name is "" ? name : m.Parts[part].Name, -1, at, turn, scale.X));
            var own = builders.Where(pair => pair.Key.Part == part).OrderBy(pair => pair.Key.IsHalo);
            foreach (var mesh in own.SelectMany(pair => pair.Value.Build()))
            {
                nodes.Add(new(mesh.Name, parent, Vector3.Zero, Quaternion.Identity, 1, meshes.Count));
                meshes.Add(mesh);
            }
            foreach (var mark in m.Marks)
                if (mark.Part == part)
                    nodes.Add(new(mark.Name, parent, Vector3.Transform(mark.At, places[part]), Quaternion.Identity));
        }
        return new(name, [.. nodes], [.. meshes]);
    }

    static Vertex ToSceneryVertex(in MeshKit.Corner corner, Vector3 smoothNormal, in Matrix4x4 toPart)
    {
        var vertex = ToVertex(corner, Vector3.Transform(corner.Position, toPart));
        var normal = corner.IsSmooth ? smoothNormal : corner.Normal;
        vertex.Normal = Vertex.Direction.FromVector(
            corner.HaloSize > 0 ? corner.Normal : Vector3.TransformNormal(normal, toPart)
        );
        vertex.Extra = Vertex.Direction.FromVector(Vector3.SquareRoot(corner.BakedLight / Vertex.BrightestLamp));
        return vertex;
    }

    /// <summary>
    /// Creates the mesh of a figure. Each vertex is relative to its bone, and stores the direction in which the outline
    /// moves it.
    /// </summary>
    public static Mesh ToFigureMesh(
        this MeshKit m,
        string name,
        string[] bones,
        MeshTint[] tints,
        params Material[] materials
    )
    {
        var builder = new MeshBuilder(name)
        {
            Bones = bones,
            Tints = tints,
            HasOutline = true,
            Materials = materials,
        };
        var normals = GetSmoothNormals(m);
        var triangle = new Vertex[3];
        for (int first = 0; first < normals.Length; first += 3)
        {
            for (int i = 0; i < 3; i++)
            {
                ref var corner = ref m.Corners[first + i];
                triangle[i] = ToVertex(corner, corner.Position);
                triangle[i].Normal = Vertex.Direction.FromVector(corner.IsSmooth ? normals[first + i] : corner.Normal);
                triangle[i].Extra = Vertex.Direction.FromVector(normals[first + i]);
                if (tints.Length == 0)
                    triangle[i].Pattern = 0; // emblems are only shown on meshes that can be dyed
            }
            builder.AddTriangle(triangle[0], triangle[1], triangle[2]);
        }
        return builder.Build().Single();
    }

    static Vertex ToVertex(in MeshKit.Corner corner, Vector3 at) =>
        new()
        {
            // Rounded to half a millimetre, which is invisible and makes the files smaller by a third.
            Position = new(
                MathF.Round(at.X * 2048) / 2048,
                MathF.Round(at.Y * 2048) / 2048,
                MathF.Round(at.Z * 2048) / 2048
            ),
            R = corner.Paint.R,
            G = corner.Paint.G,
            B = corner.Paint.B,
            Matte = corner.Paint.Matte,
            Tint = corner.Paint.Tint,
            Bone = (byte)corner.Bone,
            Uv = corner.Uv,
            Pattern = corner.Pattern,
            Sway = (byte)(Math.Max(corner.Motion, 0) * Vertex.MotionSteps),
            Wave = (byte)(Math.Max(-corner.Motion, 0) * Vertex.MotionSteps),
            Halo = (byte)(corner.HaloSize * Vertex.HaloSteps),
        };

    /// <summary>Returns the average normal of all corners at the same position and on the same bone.</summary>
    internal static Vector3[] GetSmoothNormals(MeshKit m)
    {
        static (int, int, int, int, bool) GetKey(in MeshKit.Corner c) =>
            (
                (int)MathF.Round(c.Position.X * 500),
                (int)MathF.Round(c.Position.Y * 500),
                (int)MathF.Round(c.Position.Z * 500),
                c.Bone,
                c.IsSmooth
            );
        var sums = new Dictionary<(int, int, int, int, bool), Vector3>();
        foreach (ref var corner in m.Corners)
            sums[GetKey(corner)] = sums.GetValueOrDefault(GetKey(corner)) + corner.Normal;
        var normals = new Vector3[m.Corners.Length];
        for (int i = 0; i < normals.Length; i++)
        {
            var sum = sums[GetKey(m.Corners[i])];
            normals[i] = sum.LengthSquared() > 1e-6f ? Vector3.Normalize(sum) : m.Corners[i].Normal;
        }
        return normals;
    }
}
