/*
 * Numbers the kinds of quest goals, which the Variant attributes on the BaseQuestTarget subclasses
 * refer to. The values are explicit and have gaps, for example at 17, so inserting a member must
 * not renumber others.
 */
namespace Korvo.Game.DTO;

/// <summary>The kinds of goals that a quest can have.</summary>
public enum QuestTargetType
{
    None = 0,
    Level_up = 1,
    Item_craft = 2,
    Quest_daily = 3,
    Item_equip = 4,
    Item_sell = 5,
    Battle_start = 6,
    Battle_win = 7,
    Battle_lose = 8,
    Login = 9,
    Battle_reward = 10,
    Build_level = 11,
    Battle_count = 12,
    Item_equiped = 13,
    Unit_level = 14,
    player_event = 15,
    Learn_tech = 16,
    Unit_star = 18,
    Unit_rarity = 19,
    Quest_complete = 31,
    Tower_level = 32,
    Grind_battle_win = 33,
    Get_citizen_gold = 34,
    Buy_shop_item = 35,
    Clan_boss = 36,
}
