namespace Korvo.Game.DTO;

/// <summary>The kinds of badges. Those from 1000 on are created only by the client.</summary>
public enum NotificationBadgeType
{
    MAIL = 0,
    INVENTORY = 1,
    UNIT_SLOT = 2,
    UNLOCK_FUNCTIONAL = 3,
    UNIT_TOKENS = 1000,
    BETTER_ITEM = 1001,
    NEW_RECIPE = 1002,
    FREE_PURCHASE = 1003,
    DAILY_MISSION_CHEST = 1004,
    PVP_CHEST = 1005,
    FRIEND_REQUEST = 1006,
    CLAN = 1007,
    AID_REQUEST = 1008,
    COMPLETED_QUEST = 1009,
    NOT_COLLECTED_QUEST_CHEST = 1010,
    DAILY_QUESTS_UPDATED = 1011,
    CLAN_CHEST = 1012,
}
