namespace Korvo.GOHelpers;

using Korvo.Engine;

/// <summary>Renames a bone, so that the clips of its model find it.</summary>
[Unused]
public sealed class BoneRename : Component
{
    SceneObject _bone;
    string _newBoneName;
    Animator _animator;

    protected override void Created()
    {
        if (!_bone)
            return;
        _bone.Name = _newBoneName;
        _animator.OrNull()?.Rebind();
    }
}
