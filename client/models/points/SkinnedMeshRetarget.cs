namespace Korvo.Game.Controllers;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>Marks a part whose mesh is deformed by several bones of the body, such as armour.</summary>
public sealed class SkinnedMeshRetarget : ChildModelData
{
    /// <summary>The names of the mesh's bones, in the order of the mesh.</summary>
    [Authored]
    public string[] bones = [];

    MeshRenderer Renderer => Object.GetComponentInChildren<MeshRenderer>();

    /// <summary>Connects the mesh to the bones of a body. Changes nothing if a bone is missing.</summary>
    public bool Retarget(Transform armature)
    {
        var byName = new Dictionary<string, Transform>();
        foreach (var bone in armature.Object.GetComponentsInChildren<Transform>(includeInactive: false))
            byName[bone.Name] = bone;
        if (Array.Find(bones, name => !byName.ContainsKey(name)) is { } missing)
        {
            VantorLog.LogImportant(
                LogCategory.RESOURCE_SYSTEM,
                $"Unable to map bone \"{missing}\" to target skeleton."
            );
            return false;
        }
        Renderer.Bones = Array.ConvertAll(bones, name => byName[name]);
        return true;
    }

    /// <summary>Reads the names from the mesh.</summary>
    [Unused]
    public void GetBones() => bones = [.. Renderer.Mesh.Bones];
}
