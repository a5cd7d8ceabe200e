/*
 * Names the kinds of labyrinth cell; a field of this type that is never set reads as empty.
 */
namespace Korvo.Game.Labyrinth;

public enum LayrinthCellType
{
    empty = 0,
    free = 1,
    battle = 2,
    reward = 3,
    bounty = 4,
    unit = 5,
    resurrection = 6,
    start = 7,
    fountain = 8,
}
