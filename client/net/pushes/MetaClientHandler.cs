/*
 * Links each event name from the meta server's socket to the IClientLogic that handles it. The
 * constructor keeps the callback handler and calls Init, and InitHandlers fills the dictionary
 * that it is given. Apart from the callback handler, the entries are created by the
 * ClientLogicFactory, which lets each handler class ask for its own dependencies. Handlers such as
 * CitizensUpdateLogic convert the JSON text with AsyncDeserialize and pass the result to a storage
 * or controller. A new event needs a line in InitHandlers with its name and its handler type.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Labyrinth;
using Korvo.Game.Quests;
using Korvo.Remote;

/// <summary>Assigns the meta server's events to their handlers, for all scenes.</summary>
public sealed class MetaClientHandler : ClientHandler
{
    /// <summary>
    /// Kept in a field because InitHandlers has a fixed signature and cannot receive the
    /// constructor's argument in another way.
    /// </summary>
    readonly CallbackHandler _callbackHandler;

    public MetaClientHandler(
        [Id("MetaSocket")] WebSocketClient client,
        AsyncDeserialize deserialize,
        [Id("Project")] ClientLogicFactory clientLogicFactory,
        CallbackHandler callbackHandler
    )
        : base(client, deserialize, clientLogicFactory)
    {
        // Must stay before Init, because InitHandlers reads this field. The base constructor runs
        // even earlier, so a call to InitHandlers from there would register null.
        _callbackHandler = callbackHandler;
        Init();
    }

    /// <summary>
    /// Each name has one handler, while one handler type may serve several names. The order of the
    /// lines matters only if a name is repeated.
    /// </summary>
    protected override void InitHandlers(Dictionary<RemoteEventName, IClientLogic> handlers)
    {
        // Registers the very instance that was injected, not one from the factory, so its state is
        // shared with whoever else holds it.
        handlers[RemoteEventName.callback] = _callbackHandler;
        Add<ConfigClientLogic>(RemoteEventName.config);
        Add<UpdatePlayerClientLogic>(RemoteEventName.player);
        Add<KickByDeviceLogic>(RemoteEventName.kick_by_device);
        Add<GameSceneLogic>(RemoteEventName.game_scene);
        Add<ChatUpdateLogic>(RemoteEventName.chat);
        Add<UpdateQuestLogic>(RemoteEventName.quest_list);
        Add<UpdateAchievementsLogic>(RemoteEventName.achievements);
        Add<UpdateNotificationBadgeLogic>(RemoteEventName.notification_list);
        Add<UpdateMailLogic>(RemoteEventName.mail_list);
        Add<UpdateRewardLogic>(RemoteEventName.reward);
        Add<MissionsClientLogic>(RemoteEventName.missions);
        Add<MissionUpdateClientLogic>(RemoteEventName.missions_update);
        Add<PlayerLevelUpClientLogic>(RemoteEventName.player_level_up);
        Add<BattleInviteLogic>(RemoteEventName.battle_invite);
        Add<RatingBattleInviteNotificationLogic>(RemoteEventName.battle_rating_invite_notification);
        Add<BattleInviteCountdown>(RemoteEventName.battle_invite_countdown);
        Add<ResetRatingBattleNotificationLogic>(RemoteEventName.reset_rating_pvp_battle_queue);
        Add<LadderStartLogic>(RemoteEventName.ladder_season_start);
        Add<LadderUpdateLogic>(RemoteEventName.ladder_update);
        Add<PvPRewardLogic>(RemoteEventName.pvp_tier_update);
        Add<CalibrationEndLogic>(RemoteEventName.ladder_calibration_end);
        // This handler gives the round to BattleEventsSaverController to keep. BattleNewRoundLogic
        // converts the same model but passes it straight to BattleEventsController.
        Add<BattleNewRoundSaverLogic>(RemoteEventName.battle_new_round);
        Add<ItemRequestsUpdateLogic>(RemoteEventName.city_requests);
        Add<UpdateRecipesLogic>(RemoteEventName.craft_recipe_list);
        Add<UpdateRecipesProgressLogic>(RemoteEventName.craft_statistic_list);
        Add<UpdatePlayerLimitsLogic>(RemoteEventName.player_limit);
        Add<UpdateChatChannelsLogic>(RemoteEventName.chat_list);
        Add<ChatMeesageRemoveLogic>(RemoteEventName.chat_message_replace);
        Add<UpdateModifiersLogic>(RemoteEventName.player_modifiers);
        Add<UpdatePriceMultipliersLogic>(RemoteEventName.item_price_multipliers);
        Add<PvpJoinedQueueLogic>(RemoteEventName.join_battle_rating_pvp_queue);
        Add<PvpLeaveQueueLogic>(RemoteEventName.leave_battle_rating_pvp_queue);
        Add<UpdateCraftOffersLogic>(RemoteEventName.craft_offer_list);
        Add<UpdateInGameEventsLogic>(RemoteEventName.in_game_events);
        Add<CitizensUpdateLogic>(RemoteEventName.citizens);
        Add<DailyMissionsUpdateLogic>(RemoteEventName.daily_mission_quest);
        Add<LabyrinthUpdateLogic>(RemoteEventName.labyrinth_update);
        Add<FriendsUpdateLogic>(RemoteEventName.friends);
        Add<SmallQuestUpdateLogic>(RemoteEventName.small_quest);
        Add<AidRequestsInitLogic>(RemoteEventName.aid_inquiries_list);
        Add<AidRequestsUpdateLogic>(RemoteEventName.update_aid_inquiry);
        Add<AidCreditsUpdateLogic>(RemoteEventName.reset_aid_inquiry_credits);
        Add<AvatarsUpdateLogic>(RemoteEventName.profile_customization);
        Add<DailyQuestsUpdateLogic>(RemoteEventName.daily_quests);
        Add<DuelInviteLogic>(RemoteEventName.duel_battle_invite_notification);
        // The next two names differ only in word order, but they are separate events. Both need an
        // entry, or one of them would have no handler here.
        Add<CreateDuelLogic>(RemoteEventName.create_duel_battle);
        Add<CreateDuelLogic>(RemoteEventName.create_battle_duel);
        Add<CancelDuelLogic>(RemoteEventName.cancel_battle_duel);
        Add<GrindBattlesProgressClientLogic>(RemoteEventName.grind_battle_progression_list);
        Add<GrindBattlesStatisticClientLogic>(RemoteEventName.grind_battle_statistic_list);
        Add<UpdateFullInGameEventsLogic>(RemoteEventName.in_game_events_custom);
        Add<InvestmentsUpdateLogic>(RemoteEventName.player_clan_investment_list);
        Add<ClanInvestmentsUpdateLogic>(RemoteEventName.clan_investments_list);
        Add<UpdateWorkersLogic>(RemoteEventName.player_state_workers);
        Add<CraftSlotsLogicLogic>(RemoteEventName.player_state_craft_slots);
        Add<BuildingEfficiencyUpdateLogicLogic>(RemoteEventName.player_state_buildings_effectiveness);
        Add<UpdateSkinsLogic>(RemoteEventName.item_skins);
        // LoginClientLogic extends the handler of the player event, so changes to
        // UpdatePlayerClientLogic can affect logins too.
        Add<LoginClientLogic>(RemoteEventName.login);
        Add<ServerAnalyticsLogic>(RemoteEventName.analytic);
        Add<UpdatePersonalStoreLogic>(RemoteEventName.premium_store);
        Add<XsollaPurchaseCompleteLogic>(RemoteEventName.purchase_complete_xsolla);
        Add<PurchaseCompleteLogic>(RemoteEventName.purchase_complete);
        Add<TransactionStatusLogic>(RemoteEventName.status_transaction);
        Add<SaveBattleSimReportLogic>(RemoteEventName.battle_sim_result);
        Add<ClanUpdateLogic>(RemoteEventName.clan_get_member_info);
        Add<ClanRequestsUpdateLogic>(RemoteEventName.clan_get_join_requests);
        Add<ClanChestUpdateLogic>(RemoteEventName.clan_chest);
        Add<UpdateMiniGameRequestsLogic>(RemoteEventName.minigame);
        // The handler's Event method is empty, so the text of this event is not even converted.
        Add<SteamAchievementRequestsLogic>(RemoteEventName.steam_achievement);

        // Creates the handler and stores it under the name. The indexer replaces an existing entry
        // without an error, so if a name were added twice, the last handler would win. The
        // constraint makes the compiler reject types that are not handlers.
        void Add<T>(RemoteEventName name)
            where T : IClientLogic => handlers[name] = _clientLogicFactory.Create<T>();
    }

    /// <summary>
    /// Passes on only the event's name. The JSON text is left out, so its contents do not get into
    /// this log entry.
    /// </summary>
    protected override void SendEventStat(string eventName, string jsonObject) => LogEvent(eventName);
}
