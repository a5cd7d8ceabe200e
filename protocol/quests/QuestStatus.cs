/*
 * Lists the states of a quest; the numbers jump from 2 to 10, so they cannot serve as consecutive
 * indexes.
 */
namespace Korvo.Game.DTO;

public enum QuestStatus
{
    None = 0,
    Started = 1,
    Completed = 2,
    Collected = 10,
}
