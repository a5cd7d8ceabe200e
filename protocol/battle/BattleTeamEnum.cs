/*
 * Names the teams of a battle; 0 stands for none.
 */
namespace Korvo.Battle;

public enum BattleTeamEnum
{
    NONE = 0,
    TEAM_ONE = 1,
    TEAM_TWO = 2,
    TEAM_3 = 3,
    TEAM_4 = 4,
    TEAM_5 = 5,
    TEAM_6 = 6,
    TEAM_7 = 7,
    TEAM_8 = 8,
}
