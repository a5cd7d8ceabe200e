namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Whenever a rectangle changes its size, shows some objects if it is large enough and hides them if not.
/// </summary>
public sealed class SizeCheckerComponent : Component
{
    [Authored("watches")]
    RectTransform _targetTransform;

    [Authored("least")]
    Vector2 _prefferedSize;

    [Authored("shows")]
    List<SceneObject> _controlledObjects = [];
    Vector2 _lastSize;

    protected override void Started() => _lastSize = _targetTransform.Size;

    protected override void Frame()
    {
        if (Vector2.DistanceSquared(_targetTransform.Size, _lastSize) < 1e-10f)
            return;
        _lastSize = _targetTransform.Size;
        foreach (var controlled in _controlledObjects)
            controlled.SetActive(_lastSize.X >= _prefferedSize.X && _lastSize.Y >= _prefferedSize.Y);
    }
}
