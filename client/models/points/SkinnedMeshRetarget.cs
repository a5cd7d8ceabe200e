namespace Korvo.Game.Controllers;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>Marks a part whose mesh moves with several bones of the body that wears it.</summary>
public sealed class SkinnedMeshRetarget : ChildModelData
{
    /// <summary>The names of the mesh's bones, in their order.</summary>
    [Authored]
    public string[] bones = [];

    MeshRenderer Renderer => Object.GetDownFirst<MeshRenderer>();

    /// <summary>False, and nothing changes, if a bone is missing.</summary>
    public bool Retarget(Transform armature)
    {
        var byName = new Dictionary<string, Transform>();
        foreach (var bone in armature.Object.GetDown<Transform>(inactive: false))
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

    /// <summary>Takes the names from the mesh.</summary>
    [Unused]
    public void GetBones() => bones = [.. Renderer.Mesh.Bones];
}
