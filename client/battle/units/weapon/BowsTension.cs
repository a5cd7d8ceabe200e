namespace Korvo.Battle.Weapon;

using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>
/// Bends a bow as far as the archer draws the string. The animation sets this distance as the Z scale of a point on his
/// body.
/// </summary>
public sealed class BowsTension : Component
{
    [Authored]
    string _pointName = "";

    [Authored]
    MeshRenderer _bowMesh;

    /// <summary>The point that the animation scales.</summary>
    Transform __listenPointTransform;
    float _prevTension;

    protected override void Created() => _bowMesh.HasAnimatedMorphs = true;

    protected override void LateFrame()
    {
        __listenPointTransform ??= Object.GetComponentInParent<ParentModelData>()?.GetPoint(_pointName);
        if (!__listenPointTransform)
            return;

        float tension = __listenPointTransform.LocalScale.Z - 1; // The scale is 1 until the archer draws the string.
        if (tension == _prevTension)
            return;

        _bowMesh.SetMorphWeight(index: 0, Math.Clamp(tension * 100, 0, 100));
        _prevTension = tension;
    }
}
