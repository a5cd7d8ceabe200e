/*
 * Rebuilds the hierarchy below an object as bare new objects, then adds the renderers in a second
 * pass. The passes are separate because a renderer's bones can be mapped only when each transform
 * has its copy in the dictionary.
 */
namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Engine;

/// <summary>Copies the visible part of an item that a unit holds, without its other components.</summary>
static class ModelCopy
{
    public static SceneObject Create(SceneObject part, Transform parent)
    {
        Dictionary<Transform, Transform> copies = [];
        var copy = Copy(part.Transform, parent, copies);
        // Only the root's offset and rotation are reset, so that it sits at the parent's origin.
        // Its scale and its children's poses stay.
        copy.LocalPosition = Vector3.Zero;
        copy.LocalRotation = Quaternion.Identity;

        foreach (var (from, to) in copies)
        {
            // Objects without a mesh keep their copies, which may serve as bones or carry the
            // poses of their children.
            if (from.GetComponent<MeshRenderer>() is not { } original)
                continue;

            var renderer = to.Object.AddComponent<MeshRenderer>();
            renderer.Mesh = original.Mesh;
            renderer.SharedMaterials = original.SharedMaterials;
            renderer.CastsShadows = original.CastsShadows;
            // Bones outside of the copied part are replaced by the mesh's own object.
            renderer.Bones = Array.ConvertAll(original.Bones, bone => copies.GetValueOrDefault(bone, to));
        }
        return copy.Object;
    }

    static Transform Copy(Transform from, Transform parent, Dictionary<Transform, Transform> copies)
    {
        var to = new SceneObject(from.Name, parent) { Layer = from.Object.Layer }.Transform;
        to.LocalPosition = from.LocalPosition;
        to.LocalRotation = from.LocalRotation;
        to.LocalScale = from.LocalScale;
        // Takes the object's own flag, so that hidden parts stay hidden, whatever the state of the
        // original's parents.
        to.Object.SetActive(from.Object.ActiveSelf);
        copies[from] = to;
        foreach (var child in from.Children)
            Copy(child, to, copies);
        return to;
    }
}
