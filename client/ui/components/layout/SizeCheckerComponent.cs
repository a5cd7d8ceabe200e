namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Shows some objects while a rectangle has at least a certain size, and hides them otherwise. It reacts only when the
/// size changes.
/// </summary>
[Unused]
public sealed class SizeCheckerComponent : Component
{
    [Authored("watches")]
    RectTransform _targetTransform;

    [Authored("least")]
    Vector2 _prefferedSize;

    [Authored("shows")]
    List<SceneObject> _controlledObjects = [];
    Vector2 lastSize;

    protected override void Started() => lastSize = _targetTransform.Size;

    protected override void Frame()
    {
        if (Vector2.DistanceSquared(_targetTransform.Size, lastSize) < 1e-10f)
            return;
        lastSize = _targetTransform.Size;
        foreach (var controlled in _controlledObjects)
            controlled.SetActive(lastSize.X >= _prefferedSize.X && lastSize.Y >= _prefferedSize.Y);
    }
}
