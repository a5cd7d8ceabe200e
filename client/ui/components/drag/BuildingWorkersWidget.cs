namespace Korvo.UI;

using Korvo.Engine;
using Korvo.GameInput.Raycast;

/// <summary>
/// Highlights the border of a list while an element of another list, such as a worker, is dragged over it.
/// </summary>
public sealed class BuildingWorkersWidget : Component
{
    [Authored("hover")]
    SceneObject _hoverBorder;

    [Authored("source")]
    DragSourceWidget _dragSource;

    protected override void Created()
    {
        _dragSource.OnHover += OnHover;
        OnHover(null);
    }

    protected override void Destroyed() => _dragSource.OnHover -= OnHover;

    void OnHover(RaycastObj hit) => _hoverBorder.SetActive(hit != null);
}
