/*
 * An inventory entry whose JSON lacks the status reads as REMOVED.
 */
namespace Korvo.Game.DTO;

public enum ItemStatus
{
    REMOVED = 0,
    NORMAL = 1,
    EQUIPPED = 2,
    HIDDEN = 3,
}
