/*
 * Numbers the modes of a battle; the values are written out, so moving a member does not change
 * its number.
 */
namespace Korvo.Const.Battle;

public enum BattleType
{
    PVE = 0,
    replay = 1,
    RATING_PVP = 2,
    TOWER = 3,
    TUTORIAL = 4,
    GRAND_TOURNAMENT = 5,
    GRIND = 6,
    GRIND_AUTO = 7,
    EVENT = 8,
    DAILY = 9,
    SMALL_QUEST = 10,
    DAILY_SIDE = 11,
    LABYRINTH = 12,
    DUEL = 13,
    CLAN_BOSS = 14,
}
