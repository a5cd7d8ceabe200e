namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Engine;

/// <summary>Makes a second of something that a figure wears, with all that is seen of it and nothing else.</summary>
static class ModelCopy
{
    public static SceneObject Of(SceneObject part, Transform parent)
    {
        Dictionary<Transform, Transform> copies = [];
        var copy = Copy(part.Transform, parent, copies);
        (copy.LocalPosition, copy.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        foreach (var (from, to) in copies)
            if (from.Get<MeshRenderer>() is { } seen)
            {
                var renderer = to.Object.Add<MeshRenderer>();
                (renderer.Mesh, renderer.SharedMaterials, renderer.CastsShadows) = (
                    seen.Mesh,
                    seen.SharedMaterials,
                    seen.CastsShadows
                );
                renderer.Bones = Array.ConvertAll(seen.Bones, bone => copies.GetValueOrDefault(bone, to));
            }
        return copy.Object;
    }

    static Transform Copy(Transform from, Transform parent, Dictionary<Transform, Transform> copies)
    {
        var to = new SceneObject(from.Name, parent) { Layer = from.Object.Layer }.Transform;
        (to.LocalPosition, to.LocalRotation, to.LocalScale) = (from.LocalPosition, from.LocalRotation, from.LocalScale);
        to.Object.SetActive(from.Object.ActiveSelf);
        copies[from] = to;
        foreach (var child in from.Children)
            Copy(child, to, copies);
        return to;
    }
}
