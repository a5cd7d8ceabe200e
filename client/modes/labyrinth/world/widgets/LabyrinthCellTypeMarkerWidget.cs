namespace Korvo.Game.Labyrinth;

using Korvo.Core;
using Korvo.Engine;
using Korvo.UI;

/// <summary>
/// A marker that floats over a cell of the dungeon and shows what is there. Its anchor must be the lower left corner of
/// the canvas.
/// </summary>
public sealed class LabyrinthCellTypeMarkerWidget : ElementDataView
{
    [Authored("image")]
    ImageComponent _imageComponent;
    LabyrinthCell _targetCell;
    SpecialReactiveProperty<LabyrinthConstructor> _labyrinthConstructor;

    [Inject]
    void Construct(SpecialReactiveProperty<LabyrinthConstructor> labyrinthConstructor) =>
        _labyrinthConstructor = labyrinthConstructor;

    protected override void SetOutput(object obj)
    {
        if (obj is not LabyrinthCell cell)
            return;

        _targetCell = cell;
        bool isVisible = cell.IsTypeMarkerVisible();
        _imageComponent.Object.SetActive(isVisible);
        if (isVisible)
            _imageComponent.SetOutput(cell.GetCellTypeMarkerSprite());
    }

    // Called after the camera has moved; otherwise the marker would lag one frame behind.
    protected override void LateFrame()
    {
        if (
            _targetCell?.LabyrinthCellBehaviour.OrNull() is { } view
            && _labyrinthConstructor.Value.OrNull()?.GetUsedCamera() is { } camera
        )
            Object.Rect.MoveOverWorldPoint(view.CellTypeMarker.Position, camera);
    }
}
