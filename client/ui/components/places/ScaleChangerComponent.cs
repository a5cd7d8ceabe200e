namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Makes something larger or smaller on request, and then as it was.</summary>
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
