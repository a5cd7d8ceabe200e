/*
 * A cell whose JSON lacks the state reads as Locked.
 */
namespace Korvo.Game.Labyrinth;

public enum CellState
{
    Locked = 0,
    Available = 1,
    Selected = 2,
    Current = 3,
    Completed = 4,
}
