namespace Korvo.Game.Labyrinth;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;
using Korvo.UI;

/// <summary>The sign that floats over a cell of the dungeon and tells what waits there. It hangs at the lower left corner of the canvas.</summary>
public sealed class LabyrinthCellTypeMarkerWidget : AbstractDataView
{
    static int _idGenerator;

    SubDataViewModel _subDataModel;
    [Authored("image")] ImageComponent _imageComponent;
    int _id;
    RectTransform _transform;
    LabyrinthCell _targetCell;
    SpecialReactiveProperty<LabyrinthConstructor> _labyrinthConstructor;
    SpecialReactiveProperty<SceneCanvas> _sceneCanvas;

    [Inject]
    void Construct(SpecialReactiveProperty<LabyrinthConstructor> labyrinthConstructor, SpecialReactiveProperty<SceneCanvas> sceneCanvas) =>
        (_labyrinthConstructor, _sceneCanvas) = (labyrinthConstructor, sceneCanvas);

    string UpdateName => nameof(LabyrinthCellTypeMarkerWidget) + _id;

    protected override bool IsDataFieldCanBeEmpty() => true;

    protected override void Created()
    {
        _id = _idGenerator++;
        _transform = Object.Rect;
        _subDataModel = _subDataModel.OrNull() ?? Object.GetUp<SubDataViewModel>();
        _subDataModel.AddOnUpdate(UpdateName, ViewModelUpdated);
        base.Created();
    }

    protected override void Destroyed()
    {
        _subDataModel?.RemoveOnUpdate(UpdateName, ViewModelUpdated);
        base.Destroyed();
    }

    protected override void UpdateData() => SetOutput(_subDataModel.Object);

    protected override void SetOutput(object obj)
    {
        if (obj is not LabyrinthCell cell) return;
        _targetCell = cell;
        bool isVisible = cell.IsTypeMarkerVisible();
        _imageComponent.Object.SetActive(isVisible);
        if (isVisible) _imageComponent.SetOutput(cell.GetCellTypeMarkerSprite());
    }

    // Late, so that it does not lag a frame behind a camera that moves.
    protected override void LateFrame()
    {
        if (_targetCell?.LabyrinthCellBehaviour.OrNull() is not { } view || _labyrinthConstructor.Value.OrNull()?.GetUsedCamera() is not { } camera) return;
        var seen = camera.WorldToViewport(view.CellTypeMarker.Position);
        _transform.AnchoredPosition = new Vector2(seen.X, seen.Y) * _sceneCanvas.Value.CanvasTransform.Size;
    }
}
