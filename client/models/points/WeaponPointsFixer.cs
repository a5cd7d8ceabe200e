namespace Korvo.Game.Controllers;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>Adds a copy of a bind point that belongs to another bone.</summary>
[Unused]
public sealed class WeaponPointsFixer : Component
{
    ParentModelData _parentModelData;

    protected override void Created() => _parentModelData = GetComponent<ParentModelData>();

    /// <summary>Puts the new point at the target. It belongs to the parent bone, but follows the target.</summary>
    public void LinkBoneIfNeed(string targetBone, string parentBone, string newPointName)
    {
        if (GetPoint(targetBone, canBeEmpty: false) is not { } target)
            return;
        if (GetPoint(parentBone, canBeEmpty: false) is not { } parent)
            return;

        if (GetPoint(newPointName, canBeEmpty: true)?.GetComponent<BonePositionFixer>() is { } fixer)
            fixer.SetRelativeBone(target);
        else
            RegisterNewPoint(newPointName, target, parent);
    }

    public Transform GetPoint(string name, bool canBeEmpty)
    {
        var point = _parentModelData.GetPoint(name, canBeEmpty);
        if (point == null && !canBeEmpty)
            VantorLog.LogError(LogCategory.BATTLE, $"Cannot find point {name}");
        return point;
    }

    public void RegisterNewPoint(string name, Transform target, Transform parent)
    {
        var copy = new SceneObject(target.Name, parent).Transform;
        copy.LocalPosition = target.LocalPosition;
        copy.LocalRotation = target.LocalRotation;
        copy.LocalScale = target.LocalScale;
        copy.Object.AddComponent<BonePositionFixer>().SetRelativeBone(target);
        _parentModelData.UpdatePoint(name, copy); // The body already has a point with this name.
    }
}
