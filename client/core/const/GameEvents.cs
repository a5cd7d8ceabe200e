/*
 * Connects the senders and the receivers of UI messages by plain text. Both sides must use the
 * same string, since a wrong name still compiles.
 */
namespace Korvo.Const;

/// <summary>The names of UI messages that are raised outside the UI.</summary>
public static class GameEvents
{
    public const string BATTLE_SCENE_LOAD_COMPLETE = "BattleSceneLoadComplete";
    public const string SCENE_LOAD_START = "SceneLoadStart";
    public const string SCENE_LOAD_COMPLETE = "SceneLoadComplete";

    /// <summary>
    /// Downloaded content may refer to this text although the game itself does not, so keep it
    /// unchanged.
    /// </summary>
    [Unused]
    public const string MAIN_GRAPH_CREATED = "MainGraphCreated";
    public const string PLAYER_DATA_UPDATED = "PlayerDataUpdated";
    public const string NOTIFICATION_BADGE_UPDATED = "NotificationBadgeUpdated";
    public const string CRAFT_DATA_UPDATED = "CraftDataUpdated";
    public const string SERVER_TIME_UPDATED = "ServerTimeUpdated";
    public const string QUEST_DATA_UPDATED = "QuestDataUpdated";
    public const string MAIL_DATA_UPDATED = "MailDataUpdated";
    public const string TEMPORARY_BONUSES_UPDATED = "TemporaryBonusesUpdated";
}
