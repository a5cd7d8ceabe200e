/*
 * Stores the target's scale on creation and computes each new scale from it, so applying the
 * offset twice does not add it twice: 1 with an offset of 0.2 gives 1.2 both times.
 */
namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Changes the scale of an object, and can restore it.</summary>
[Unused]
public sealed class ScaleChangerComponent : Component
{
    [Authored("scales")]
    Transform _targetTransform;

    [Authored("by")]
    Vector3 _changeOffset;

    Vector3 _originalScale;

    protected override void Created() => _originalScale = _targetTransform.LocalScale;

    public void ApplyOffset(bool isNeedApply) =>
        _targetTransform.LocalScale = isNeedApply ? _originalScale + _changeOffset : _originalScale;
}
