/*
 * On start, indexes the transforms of its object's hierarchy by name, then gives each preset entry
 * whose bone is found and not filtered out a collider, and adds that collider to the soft bones of
 * the same hierarchy. CacheBones has to run before ApplyPresetColliders, which looks bones up only
 * in that index.
 */
namespace Korvo.Game.Controllers;

using Korvo.Engine;

/// <summary>Creates colliders for all soft bones of a model that is not loaded in parts.</summary>
[Unused]
public sealed class ColliderApplier : Component
{
    public ColliderPreset colliderPreset;

    /// <summary>The bones that get a collider. If empty, all bones of the preset.</summary>
    public List<string> includedBones = [];

    readonly Dictionary<string, Transform> _bones = [];

    protected override void Started()
    {
        CacheBones();
        ApplyPresetColliders();
    }

    public void CacheBones()
    {
        _bones.Clear();
        // If several transforms share a name, the first one found is kept.
        foreach (var bone in Object.GetComponentsInChildren<Transform>())
            _bones.TryAdd(bone.Name, bone);
    }

    public void ApplyPresetColliders()
    {
        var softBones = Object.GetComponentsInChildren<SoftBone>();
        foreach (var setting in colliderPreset?.boneSettings ?? [])
        {
            bool isExcluded = includedBones.Count > 0 && !includedBones.Contains(setting.boneName);
            if (isExcluded || !_bones.TryGetValue(setting.boneName, out var bone))
                continue;

            var collider = CreateColliderFromPreset(bone, setting);
            foreach (var softBone in softBones)
                softBone.ExtraColliders.Add(collider);
        }
    }

    public Collider CreateColliderFromPreset(Transform bone, BoneColliderSettings setting)
    {
        // The collider gets a child object of its own, so the offset from the bone goes into that
        // child's local position and the collider's own centre is not set.
        var holder = new SceneObject("SoftBoneCollider_" + setting.boneName, bone) { Layer = bone.Object.Layer };
        holder.Transform.LocalPosition = setting.center;
        var collider = setting.AddTo(holder);
        setting.ApplySize(collider);
        return collider;
    }
}
