/*
 * Colours a tile once by the type of its cell, then follows the cell through its events. A state
 * change updates the current marker and the fading, and a change of selection toggles the chosen
 * marker. Bind must run before a click, which passes the bound cell to the controller.
 */
namespace Korvo.Game.Labyrinth;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>A flat tile for a cell, for an overview of the whole run.</summary>
[Unused]
public sealed class LabyrinthCellWidget : Component
{
    const float Faded = 0.2f;
    static readonly Color Yellow = new(1, 0.92156863f, 0.015686275f);

    [Authored("tile")]
    Image _cellImage;

    [Authored("current")]
    SceneObject _currentMarker;

    [Authored("chosen")]
    SceneObject _selectionMarker;
    LabyrinthCell _labyrinthCell;
    LabyrinthController _labyrinthController;

    /// <summary>
    /// Call this once per widget, because Destroyed unsubscribes only from the cell that was bound
    /// last.
    /// </summary>
    public void Bind(LabyrinthCell cell, LabyrinthController controller)
    {
        _labyrinthCell = cell;
        _labyrinthController = controller;
        cell.OnStateUpdated += UpdateState;
        cell.OnSelected += UpdateSelection;
        cell.OnDeselected += UpdateSelection;

        _cellImage.Color = cell.CellType switch
        {
            LayrinthCellType.empty => Color.Black,
            LayrinthCellType.battle => new(1, 0, 0),
            LayrinthCellType.reward => Yellow,
            LayrinthCellType.bounty => new(0, 1, 1),
            _ => Color.White,
        };
        // The events report only later changes, so the present state is applied here. This must
        // follow the colour switch, which would overwrite the fading.
        UpdateState();
        UpdateSelection();
    }

    protected override void Destroyed()
    {
        // The widget can be destroyed before Bind has run.
        if (_labyrinthCell == null)
            return;
        _labyrinthCell.OnStateUpdated -= UpdateState;
        _labyrinthCell.OnSelected -= UpdateSelection;
        _labyrinthCell.OnDeselected -= UpdateSelection;
    }

    void UpdateState()
    {
        _currentMarker.SetActive(_labyrinthCell.CellState == CellState.Current);
        // Replaces only the opacity and keeps the colour of the type: 0.2 for a locked cell,
        // otherwise 1.
        _cellImage.Color = _cellImage.Color with { A = _labyrinthCell.CellState == CellState.Locked ? Faded : 1 };
    }

    void UpdateSelection() => _selectionMarker.SetActive(_labyrinthCell.IsSelected);

    public void OnCellClick()
    {
        VantorLog.LogDebug(LogCategory.UI, "OnCellClick");
        _labyrinthController.SelectCell(_labyrinthCell);
    }
}
