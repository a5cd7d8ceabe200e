/*
 * A mission whose JSON lacks the difficulty reads as normal.
 */
namespace Korvo.Game.Labyrinth;

public enum BattleDifficult
{
    normal = 0,
    medium = 1,
    hard = 2,
    boss = 3,
}
