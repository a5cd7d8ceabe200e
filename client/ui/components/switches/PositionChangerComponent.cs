namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Moves a rectangle by an offset, and can restore its original position.</summary>
[Unused]
public sealed class PositionChangerComponent : Component
{
    RectTransform _targetTransform;
    Vector2 _changeOffset;
    Vector2 _originalPosition;

    protected override void Created() => _originalPosition = _targetTransform.AnchoredPosition;

    public void ApplyOffset(bool isNeedApply) =>
        _targetTransform.AnchoredPosition = _originalPosition + (isNeedApply ? _changeOffset : default);
}
