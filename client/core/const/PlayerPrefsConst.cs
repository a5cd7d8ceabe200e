/*
 * Names the entries that the client keeps on the device between sessions. The text of a key is
 * what finds a stored value again: after a change, existing devices would look under the new key,
 * find nothing there and behave as if the value had never been saved. Renaming a constant is
 * harmless, as long as its text stays the same.
 */
namespace Korvo.Const;

/// <summary>The keys of the preferences.</summary>
public static class PlayerPrefsConst
{
    public const string ASK_ABOUT_MAIN_CONTENT_DOWNLOAD = "ask_about_main_content_download";
    public const string ASK_ABOUT_ADDITIONAL_DOWNLOAD = "ask_about_additional_download";
    public const string AUTO_LOGIN = "AutoLogin";
    public const string RECONNECT_COUNT = "ReconnectCount";
    public const string CLIENT_SETTINGS = "ClientSettings";
    public const string CLIENT_VERSION = "ClientVersion";
    public const string LAST_ACTIVITY = "LastActivity";
    public const string AUTH_TOKEN_JSON_NAME = "AuthTokenJson";
    public const string IS_FIRST_MERGE_SHOWED = "IsFirstMergeShowed";
    /// <summary>
    /// The stored key begins with "IsFirst", which the constant's name does not show.
    /// </summary>
    public const string CLIENT_SCORE_TASK = "IsFirstClientScoreTask";
    public const string CONFIG_HASH_KEY = "ConfigHash";
    public const string CONTENT_VERSION_KEY = "ContentVersion";
    public const string PHOTO_VERSION_KEY = "PhotoVersion";
    /// <summary>
    /// The stored key is just "IsInstalled", so avoid this general name for any other entry.
    /// </summary>
    public const string FIREBASE_INSTALLED_KEY = "IsInstalled";
    public const string LAST_AUTH_METHOD = "LastAuthMethod";
    public const string LAST_SESSION_USER_LVL = "LastSessionUserLevel";
    public const string LAST_SESSION_USER_POWER = "LastSessionUserPower";
    /// <summary>
    /// Premium and super premium have separate entries, both for the duration and for the promo
    /// flags below.
    /// </summary>
    public const string USER_PREMIUM_DURATION = "UserPremiumDuration";
    public const string USER_SUPER_PREMIUM_DURATION = "UserSuperPremiumDuration";
    public const string IS_PREMIUM_PROMO_SHOWED = "IsPremiumPromoShowed";
    public const string IS_SUPER_PREMIUM_PROMO_SHOWED = "IsSuperPremiumPromoShowed";
    public const string LAST_GUEST_WARNING_TIMESTAMP = "LastGuestWarningTimestamp";
    public const string LAST_PING_WARNING_TIMESTAMP = "LastPingWarningTimestamp";
    public const string LAST_DAILY_QUEST_UPDATE_TIME = "LastDailyQuestUpdateTime";
    public const string SHOW_SERVICE_QUESTS = "ShowServiceQuests";
    public const string LAST_ACTIVE_CAMPAIGN = "LastActiveCampaign";
    /// <summary>
    /// Written in capitals, unlike the other keys. Keep the spelling, or the saved value is no
    /// longer found.
    /// </summary>
    public const string BATTLE_SPEED = "BATTLE_SPEED";

    /// <summary>The last stage whose content this device has, or downloads at the next start.</summary>
    public const string PLAYER_STAGE = "PlayerStage";
    public const string IS_RATE_US_TRIGGERED = "IsRateUsTriggered";
    public const string LAST_RATE_US_SHOW_TIMESTAMP = "LastRateUsTimestamp";
    public const string CHAT_RULES_PREF_NAME = "ChatRulesAccepted";
    public const string LAST_CHAT_CHANNEL = "LastChatChannel";
    public const string IS_SHOW_MINIGAME_HINTS = "IsShowMinigameHints";
    /// <summary>
    /// Search for "UntakenPiece" to find this entry in stored data, since the key shares no word
    /// with the constant.
    /// </summary>
    public const string UNCOLLECTED_ITEM = "UntakenPiece";
    /// <summary>
    /// This key and the next are entries of their own, apart from "LastSessionUserPower" and
    /// "LastSessionUserLevel" above.
    /// </summary>
    public const string CREDENTIAL_USER_POWER = "UserPower";
    public const string CREDENTIAL_USER_LVL = "UserLevel";

    // ---- unused ----

    public const string SELECTED_HOST_ID = "SelectedHostId";
    public const string LAST_PURCHASE_IS_OFFER = "LastPurchaseIsOffer";
    public const string LAST_PURCHASE_UUID = "LastPurchaseUuid";
    public const string TRANSACTION_STORAGE = "TransactionStorage";
    public const string IS_MINIGAME_PLAYED = "IsMinigamePlayed";
}
