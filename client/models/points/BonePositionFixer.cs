/*
 * Copies the bone's pose in up to 30 frames, then leaves the point fixed relative to its own
 * parent. SetRelativeBone starts the count again.
 */
namespace Korvo.Game.Controllers;

using System.Numerics;
using Korvo.Engine;

/// <summary>Moves a copied point with its bone, in the first frames after the bone has moved.</summary>
[Unused]
public sealed class BonePositionFixer : Component
{
    const int UPDATE_COUNT = 30;

    int _updateLast;
    Vector3 _initialRelativeBonePosition;
    Transform _relativeBone;

    public void SetRelativeBone(Transform bone)
    {
        _relativeBone = bone;
        _initialRelativeBonePosition = bone.LocalPosition;
        _updateLast = UPDATE_COUNT;
    }

    protected override void Frame()
    {
        bool hasUpdatesLeft = _updateLast > 0;
        if (!_relativeBone || !hasUpdatesLeft)
            return;
        // The distance is squared, so the bone counts as moved from 0.00001 units.
        bool hasBoneMoved =
            Vector3.DistanceSquared(_relativeBone.LocalPosition, _initialRelativeBonePosition) >= 1e-10f;
        if (!hasBoneMoved)
            return;

        Transform.Position = _relativeBone.Position;
        Transform.Rotation = _relativeBone.Rotation;
        Transform.LocalScale = _relativeBone.LocalScale;
        // Only frames that copy the pose are counted, so waiting for the first movement uses up
        // none.
        _updateLast--;
    }
}
