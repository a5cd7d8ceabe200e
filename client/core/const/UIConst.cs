/*
 * Collects the strings and numbers that UI code has to agree on: keys of cached selections, names
 * of timer groups, ids of shop categories, states of a duel and a few limits and defaults. A key
 * works only if the writer and the reader use the same constant, because a string key gives the
 * compiler nothing to check, neither the spelling nor the type of the stored value. No two strings
 * in the class are equal, and a new one must keep it so, or two selections could overwrite each
 * other. OFFER_TIME_OFFSET is an array, so its elements can still be written although the field is
 * readonly.
 */
namespace Korvo.Const;

/// <summary>
/// The cache keys with which one screen passes a selection to another, and some other constants of the UI. Content
/// refers to the values, so never change them.
/// </summary>
public static class UIConst
{
    public const int LADDER_LEADERBOARD_DEFAULT_SIZE = 100;
    /// <summary>
    /// The reasons start at 1, so an int that was never set, which is 0, matches none of the three.
    /// </summary>
    public const int RATE_US_REASON_BOSS = 1;
    public const int RATE_US_REASON_CRAFT = 2;
    public const int RATE_US_REASON_PVP_CHEST = 3;

    /// <summary>
    /// The seconds that are added to the end of an offer, to show an earlier end: first for offers of less than an
    /// hour, then for all others.
    /// </summary>
    public static readonly int[] OFFER_TIME_OFFSET = [-60, -600];

    public const string CURRENCY_PLUS_ID = "plus";
    /// <summary>
    /// Some keys start with "cache_" and others, like this one, don't. The prefix follows no rule
    /// that code could rely on, so use the constant and don't build a key from a name.
    /// </summary>
    public const string SELECTED_HOUSE_CACHE_NAME = "SelectedHouse";
    public const string LAST_HOUSE_CACHE_NAME = "LastHouse";
    public const string CRAFT_SELECTED_BUILDING_CACHE_NAME = "CraftSelectedBuilding";
    /// <summary>
    /// Differs from SELECTED_SLOT, whose value is "SelectedSlot", and from the key for the tooltip,
    /// which starts with this whole value. The three can hold different slots at the same time.
    /// </summary>
    public const string CRAFT_SELECTED_SLOT_CACHE_NAME = "CraftSelectedSlot";
    public const string CRAFT_SELECTED_GROUP_CACHE_NAME = "CraftSelectedGroup";
    public const string CRAFT_SELECTED_RECIPE_CACHE_NAME = "CraftSelectedRecipe";
    public const string BUILDING_FOR_RECIPE_CACHE_NAME = "cache_BuildingForRecipe";
    public const string MISSING_FOR_GOAL_CACHE_NAME = "cache_MissingForGoal";
    /// <summary>
    /// The value doesn't mention crafting. The offers of the shop have keys of their own,
    /// "cache_SelectedShopOffer" and "cache_SelectedDoubleOffer".
    /// </summary>
    public const string CRAFT_SELECTED_OFFER_CACHE_NAME = "cache_SelectedOffer";
    public const string CRAFT_SELECTED_SLOT_FOR_TOOLTIP_CACHE_NAME = "CraftSelectedSlotForTooltip";
    public const string CRAFT_SELECTED_BOOSTER_CACHE_NAME = "CraftSelectedBooster";
    public const string MERGE_SELECTED_CATALYST_CACHE_NAME = "cache_MergeSelectedCatalyst";
    public const string SELECTED_TECHNOLOGY_CACHE_NAME = "SelectedTechnology";
    public const string TECHNOLOGY_DETAILS_CACHE_NAME = "cache_TechnologyDetails";
    public const string TECHNOLOGY_RING_CACHE_NAME = "cache_TechnologyRingDetails";
    public const string CRAFT_DETAILS_CACHE_NAME = "cache_CraftDetails";
    /// <summary>
    /// This value is also the start of the next two keys, for resurrecting and for adding a unit.
    /// Compare whole keys: a test with StartsWith would match all three.
    /// </summary>
    public const string SELECTED_LABYRINTH_UNIT_CACHE_NAME = "cache_SelectedLabyrinthUnit";
    public const string SELECTED_LABYRINTH_UNIT_FOR_RESURRECT_CACHE_NAME = "cache_SelectedLabyrinthUnitForResurrect";
    public const string SELECTED_LABYRINTH_UNIT_TO_ADD_CACHE_NAME = "cache_SelectedLabyrinthUnitToAdd";
    public const string SELECTED_BOUNTY_TO_ADD_CACHE_NAME = "cache_SelectedBountyToAdd";
    public const string LABYRINTH_UNIT_POPUP_INFO_OPTIONS_CACHE_NAME = "labyrinthUnitPopupInfoOptions";
    public const string SELECTED_WORKER_CACHE_NAME = "SelectedWorker";
    /// <summary>
    /// The keys for the previous and the incoming unit extend this value with "_previous" and
    /// "_incoming", so the three units can be held side by side while the selection changes.
    /// </summary>
    public const string SELECTED_UNIT_CACHE_NAME = "SelectedUnit";
    public const string SELECTED_UNIT_PREVIOUS_CACHE_NAME = "SelectedUnit_previous";
    public const string SELECTED_UNIT_INCOMING_CACHE_NAME = "SelectedUnit_incoming";
    public const string SELECTED_ITEM_CACHE_NAME = "SelectedItem";
    public const string SELECTED_CHEST_CACHE_NAME = "SelectedChest";
    /// <summary>
    /// Forms a pair with OLD_SELECTED_ITEM_CACHE_NAME. Both are separate from
    /// SELECTED_ITEM_CACHE_NAME, so writing one of the three leaves the other two as they were.
    /// </summary>
    public const string NEW_SELECTED_ITEM_CACHE_NAME = "NewSelectedItem";
    public const string OLD_SELECTED_ITEM_CACHE_NAME = "OldSelectedItem";
    public const string SELECTED_SLOT = "SelectedSlot";
    public const string CRAFT_TIMERS_NAME = "CraftTimers";
    public const string QUEST_TIMERS_NAME = "QuestTimers";
    public const string CRAFT_OFFER_TIMERS_NAME = "CraftOfferTimers";
    public const string PURCHASE_OFFER_TIMERS_NAME = "PurchaseOfferTimers";
    /// <summary>
    /// The value has a single "t" and no "Daily", so it can't be derived from the constant's name.
    /// Copy it exactly wherever content has to match it.
    /// </summary>
    public const string CHEST_DAILY_TIMERS_NAME = "Chestimers";
    public const string UPGRADE_BUILDINGS_TIMERS_NAME = "UpgradeBuildingsTimers";
    public const string WORKER_COOLDOWN_TIMERS_NAME = "WorkerCooldownTimers";
    /// <summary>
    /// Not a whole name but the start of one. The underscore is included, so the id follows
    /// directly: id 7 gives "TimerId_7".
    /// </summary>
    public const string NEW_TIMER_PREFIX = "TimerId_";
    public const string SELECTED_MAIN_CATEGORY_CACHE_NAME = "cache_SelectedMainCategory";
    public const string SELECTED_SUB_CATEGORY_CACHE_NAME = "cache_SelectedSubCategory";
    public const string SELECTED_QUEST_CACHE_NAME = "cache_SelectedQuest";
    public const string SELECTED_DAILY_QUEST_CACHE_NAME = "cache_SelectedDailyQuest";
    /// <summary>
    /// The aid screen has its own pair of category keys, so a choice made there doesn't replace the
    /// one under SELECTED_MAIN_CATEGORY_CACHE_NAME and SELECTED_SUB_CATEGORY_CACHE_NAME.
    /// </summary>
    public const string SELECTED_MAIN_CATEGORY_AID_SCREEN_CACHE_NAME = "cache_SelectedMainCategoryAidScreen";
    public const string SELECTED_SUB_CATEGORY_AID_SCREEN_CACHE_NAME = "cache_SelectedSubCategoryAidScreen";
    public const string SELECTED_REGION_NAME = "cache_SelectedRegion";
    public const string SELECTED_BATTLE_UNIT_CACHE_NAME = "SelectedBattleUnit";
    public const string BATTLE_IS_LOADING = "BattleIsLoading";
    public const string PLAYER_LEVEL_UP_CACHE_NAME = "PlayerLevelUp";
    /// <summary>
    /// The league that is selected and the player's own league have separate keys, so looking at
    /// another league doesn't lose the player's own.
    /// </summary>
    public const string SELECTED_LADDER_LEAGUE_CACHE_NAME = "cache_SelectedLeague";
    public const string PLAYER_CURRENT_LADDER_LEAGUE_CACHE_NAME = "cache_CurrentLeague";
    public const string SELECTED_MAIL_CACHE_NAME = "cache_SelectedMail";
    public const string RUNE_SCREEN_SELECTED_RUNE_CACHE_NAME = "cache_RuneScreenSelectedRune";
    public const string SELECTED_PURCHASE_ITEM_CACHE_NAME = "cache_SelectedPurchaseItem";
    public const string SELECTED_BOOST_WRAPER_CACHE_NAME = "cache_SelectedBoostWrapper";
    public const string SELECTED_LOG_ROUND = "cache_SelectedLogRound";
    public const string SELECTED_SETTINGS_CATEGORY_CACHE_NAME = "cache_SelectedSettingsCategory";
    public const string SELECTED_ITEM_REQUEST_CACHE_NAME = "cache_SelectedItemRequest";
    public const string SELECTED_REPLACE_ITEM_CACHE_NAME = "cache_ItemForReplace";
    public const string SELECTED_AVATAR_CACHE_NAME = "cache_SelectedAvatar";
    public const string SELECTED_BORDER_CACHE_NAME = "cache_SelectedBorder";
    public const string SELECTED_ITEM_REQUEST_RESTRICTIONS_CACHE_NAME = "cache_ItemRequestRestrictions";
    public const string SELECTED_SHOP_OFFER = "cache_SelectedShopOffer";
    public const string SELECTED_SHOP_DOUBLE_OFFER_CACHE_NAME = "cache_SelectedDoubleOffer";
    public const string NEXT_LEVEL_MASTER_CACHE_NAME = "cache_NextLevelMaster";
    public const string SELECTED_TOWER_MISSION_CACHE_NAME = "cache_SelectedTowerMission";
    /// <summary>
    /// The value is just "SelectedMission", without "Campaign" or the prefix, whereas the key for
    /// tower missions has both its kind and the prefix.
    /// </summary>
    public const string SELECTED_CAMPAIGN_MISSION_CACHE_NAME = "SelectedMission";
    public const string SELECTED_SELECTED_SKIN_ITEM_CACHE_NAME = "cache_SelectedSkinItem";
    public const string SELECTED_DYE_ITEM_CACHE_NAME = "cache_SelectedDyeItem";
    public const string SELECTED_TRANSMOG_ITEM_CACHE_NAME = "cache_SelectedTransmogItem";
    public const string SELECTED_PATTERN_ITEM_CACHE_NAME = "cache_SelectedPatternItem";
    public const string CURRENT_MERGE_PROCESS_CACHE_NAME = "cache_CurrentMergeProcess";
    public const string ITEM_ARTIFACT_TO_DESTROY = "cache_ItemArtifactToDestroy";
    public const string SELECTED_CUSTOMIZATION_ADD_MODEL = "cache_cachedCustomizationModel";
    public const string RESETTED_ITEMS = "cache_ResettedItems";
    public const string SELECTED_CHAT_CATEGORY_CACHE_NAME = "cache_SelectedChatCategory";
    public const string SELECTED_CHAT_MESSAGE_CACHE_NAME = "cache_SelectedChatMessage";
    public const string MAY_LEVELS_PRICE_CACHE_NAME = "cache_ManyLevelsPrice";
    public const string ACHIEVEMENT_CACHE_NAME = "cache_Achievement";
    public const string IS_NEED_START_PVP_SEARCH = "IsNeedStartPvPSearch";
    public const string IS_NEED_HIDE_SHOP_BUTTON = "IsNeedHideShopButton";
    public const string SELECTED_SPELL_CACHE_NAME = "SelectedSpell";
    public const string SELECTED_MEDIA_CACHE_NAME = "cache_SelectedMedia";
    public const string INVENTORY_IS_FULL_ALTERNATE_LOCALIZED_NAME = "cache_InventoryIsFullAlternateLabel";
    /// <summary>
    /// The shop ids must be compared as whole strings: "currency" is also the end of
    /// "event_currency", and "premium" the end of "super_premium", so a test with Contains or
    /// EndsWith would mix up categories.
    /// </summary>
    public const string SHOP_CATEGORY_RUBIES_ID = "rubies";
    public const string SHOP_CATEGORY_CURRENCY_ID = "currency";
    public const string SHOP_CATEGORY_PREMIUM_ID = "premium";
    public const string SHOP_CATEGORY_SUPER_PREMIUM_ID = "super_premium";
    public const string SHOP_CATEGORY_TICKETS_ID = "tickets";
    public const string SHOP_CATEGORY_EVENT_ID = "event_currency";
    public const string SHOP_SELECTED_MAIN_CATEGORY_CACHE_NAME = "cache_ShopSelectedMainCategory";
    public const string SHOP_SELECTED_SUB_CATEGORY_CACHE_NAME = "cache_ShopSelectedSubCategory";
    public const string FRIENDS_SELECTED_MAIN_CATEGORY_CACHE_NAME = "cache_FriendsSelectedMainCategory";
    public const string SELECTED_FRIEND_ENTITY = "cache_SelectedFriendEntity";
    public const string SELECTED_DUEL_FRIEND_ENTITY = "cache_SelectedDuelFriendEntity";
    public const string DEFAULT_LOGO = "DEFAULT_LOGO";
    public const string DEFAULT_CREST = "DEFAULT_CREST";
    public const string CLANS_SELECTED_MAIN_CATEGORY_CACHE_NAME = "cache_ClansSelectedMainCategory";
    public const string SELECTED_CLAN_ENTITY = "cache_ClansSelectedEntity";
    public const string SELECTED_CLAN_MEMBER = "cache_ClansSelectedMember";
    public const string SELECTED_CLAN_REQUEST = "cache_SelectedClanRequest";
    public const string CLAN_LOGO_SELECTED_MAIN_CATEGORY_CACHE_NAME = "cache_ClanLogoSelectedMainCategory";
    public const string SELECTED_CLAN_CREST_COLOR = "cache_SelectedClanCrestColor";
    public const string SELECTED_CLAN_LOGO_COLOR = "cache_SelectedClanLogoColor";
    public const string SELECTED_CLAN_LOGO = "cache_SelectedClanLogo";
    /// <summary>
    /// The states of a duel are strings, not an enum, so the compiler doesn't notice a misspelled
    /// or unhandled one. A switch over them needs a default case, and a new state needs a search
    /// for all comparisons.
    /// </summary>
    public const string DUEL_STATE_NOT_AVAILABLE = "NotAvailable";
    public const string DUEL_STATE_BUSY = "Busy";
    public const string DUEL_STATE_AVAILABLE = "Available";
    public const string DUEL_STATE_INITIATOR = "Initiator";
    public const string DUEL_STATE_INVITE = "Invite";
    /// <summary>
    /// Carries the prefix "category_item_settings_", unlike the short ids of the shop categories,
    /// so the two kinds of id can't be built in the same way.
    /// </summary>
    public const string SETTINGS_CATEGORY_SOCIAL_ID = "category_item_settings_social";
    public const string SELECTED_ACTIVITY_CACHE_NAME = "cache_SelectedActivity";
    public const string SELECTED_IN_GAME_EVENT_CACHE_NAME = "cache_SelectedInGameEvent";
    /// <summary>
    /// Starts with a small "p", while the key for super premium starts with a capital "S". Keys
    /// compared by ordinal rules, the default for strings in C#, must keep this case.
    /// </summary>
    public const string PREMIUM_CHECKPOINTS_DATA = "premiumCheckpointsData";
    public const string PREMIUM_CHECKPOINT_CACHE_NAME = "cache_PremiumCheckpoint";
    public const string SUPER_PREMIUM_CHECKPOINTS_DATA = "SuperPremiumCheckpointsData";
    public const string SUPER_PREMIUM_CHECKPOINT_CACHE_NAME = "cache_SuperPremiumCheckpoint";
    public const string CURRENT_PREMIUM_DESCRIPTION_DATA = "CurrentPremiumDescriptionData";
    public const string DOWNLOAD_ALL_CONTENT = "DownloadAllContent";
    public const string AUTOBATTLE_ERROR_CACHE_NAME = "cache_AutoBattleError";
    /// <summary>
    /// The node and its view have different names, and the view's name is this one plus "View".
    /// Passing one where the other is expected still compiles, because both are strings.
    /// </summary>
    public const string PRE_BATTLE_NODE_NAME = "PreBattleScreen";
    public const string PRE_BATTLE_SCREEN_VIEW_NAME = "PreBattleScreenView";
    public const string SELECTED_INVESTMENT_CAHCE_NAME = "cache_SelectedInvestment";
    public const string INVESTMENT_UPGRADE_DATA_CAHCE_NAME = "cache_InvestmentUpgradeData";
    public const string REQUESTED_PLAYER_INFO_CACHE_NAME = "cache_RequestedPlayerInfoCacheName";
    public const string LEADERBOARD_SELECTED_MAIN_CATEGORY_CACHE_NAME = "cache_LeaderboardSelectedMainCategory";
    public const string SELECTED_MINI_GAME_CACHE_NAME = "cache_selectedMiniGame";
    /// <summary>
    /// The value speaks of a reward, although the constant's name says result. The key that follows
    /// is the one with "MiniGameResult" in its value, so tell the two apart by the constants.
    /// </summary>
    public const string SELECTED_MINI_GAME_RESULT_CACHE_NAME = "cache_miniGameReward";
    public const string CURRENT_MINI_GAME_RESULT = "cache_currentMiniGameResult";
    public const string PLATFORM_EVENT_NAME = "platform";

    // ---- unused ----

    public const int MINUTES_TO_SHOW_HIGH_PING_WARNING = 360;
    /// <summary>
    /// In minutes: 4320 / 60 = 72 hours, or 3 days. Convert it before comparing it with a value in
    /// seconds, such as those in TimeoutedPopupsConst.
    /// </summary>
    public const int MINUTES_TO_SHOW_GUEST_WARNING = 4320;
    /// <summary>
    /// Also in minutes: 14400 / 60 = 240 hours, or 10 days.
    /// </summary>
    public const int MINUTES_TO_SHOW_RATE_US = 14400;
    public const int PING_BORDERLINE_VALUE = 1000;
    public const int SHORTCUT_LIMITS = 4;
    public const float SEARCH_DELAY = 0.75f;
    public const int MIN_SEARCH_NAME_LENGTH = 3;
    public const string SELECTED_TECHNOLOGY_TREE_CACHE_NAME = "SelectedTree";
    public const string SELECTED_HERO_CACHE_NAME = "SelectedHero";
    public const string NEW_CRAFT_DATA_CACHE_NAME = "NewCraftData";
    public const string ON_VIEW_SHOW_COMPLETE = "OnViewShowComplete";
    public const string ON_ENTER_NODE_START = "OnEnterNodeStart";
    public const string ON_ENTER_NODE_COMPLETE = "OnEnterNodeComplete";
    /// <summary>
    /// Differs from SELECTED_REGION_NAME, whose value is "cache_SelectedRegion", so a region stored
    /// under one key isn't found under the other.
    /// </summary>
    public const string SELECTED_MAP_REGION_CACHE_NAME = "cache_SelectedMapRegion";
    public const string SELECTED_CAMPAIGN_CACHE_NAME = "SelectedCampaign";
    public const string SELECTED_RUNE_EFFECT_CACHE_NAME = "cache_SelectedRuneEffect";
    public const string SELECTED_UNIT_ROLE_CACHE_NAME = "cache_SelectedUnitRole";
    public const string RUNE_SCREEN_SELECTED_ARTIFACT_CACHE_NAME = "cache_RuneScreenSelectedArtifact";
    public const string SPELL_SCREEN_SELECTED_SPELL_CACHE_NAME = "cache_SpellScreenSelectedSpell";
    public const string SELECTED_BARRACKS_CATEGORY_CACHE_NAME = "cache_SelectedBarracksCategory";
    public const string SELECTED_CRAFT_ITEM_POPUP_CATEGORY_CACHE_NAME = "cache_SelectedCraftItemPopupCategory";
    public const string SELECTED_CUSTOMIZE_CACHE_NAME = "cache_ItemCustomizeSlot";
    /// <summary>
    /// Holds a dotted key, not words for the player, so showing it directly would display
    /// "shop_screen.unknown_price".
    /// </summary>
    public const string UNKNOWN_PRICE_TEXT = "shop_screen.unknown_price";
    /// <summary>
    /// Red, green and blue as two hexadecimal digits each, after a "#": E8, BC and 72 are 232, 188
    /// and 114. There is no alpha part.
    /// </summary>
    public const string DEFAULT_LOGO_COLOR = "#E8BC72";
    public const string DEFAULT_CREST_COLOR = "#D43030";
}
