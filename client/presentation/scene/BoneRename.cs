namespace Korvo.GOHelpers;

using Korvo.Engine;

/// <summary>Gives a bone the name by which the clips of its model know it.</summary>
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
