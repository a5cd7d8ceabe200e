namespace Korvo.Net;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Remote;

/// <summary>What the meta server tells at any time, and who takes it.</summary>
public sealed class MetaClientHandler : ClientHandler
{
    readonly CallbackHandler _callbackHandler;

    public MetaClientHandler(
        [Id("MetaSocket")] WebSocketClient client, AsyncDeserialize deserialize, [Id("Project")] ClientLogicFactory clientLogicFactory,
        CallbackHandler callbackHandler) : base(client, deserialize, clientLogicFactory)
    {
        _callbackHandler = callbackHandler;
        Init();
    }

    protected override void InitHandlers(Dictionary<RemoteEventName, IClientLogic> handlers)
    {
        handlers[RemoteEventName.callback] = _callbackHandler;
        Add<ConfigClientLogic>(RemoteEventName.config);
        Add<UpdatePlayerClientLogic>(RemoteEventName.player);
        Add<KickByDeviceLogic>(RemoteEventName.kick_by_device);
        Add<UpdateQuestLogic>(RemoteEventName.quest_list);
        Add<GameSceneLogic>(RemoteEventName.game_scene);
        Add<MissionsClientLogic>(RemoteEventName.missions);
        Add<MissionsClientLogic>(RemoteEventName.missions_update);
        Add<PlayerLevelUpClientLogic>(RemoteEventName.player_level_up);
        Add<LadderStartLogic>(RemoteEventName.ladder_season_start);
        Add<LadderUpdateLogic>(RemoteEventName.ladder_update);
        Add<PvPRewardLogic>(RemoteEventName.pvp_tier_update);
        Add<CalibrationEndLogic>(RemoteEventName.ladder_calibration_end);
        Add<GrindBattlesStatisticClientLogic>(RemoteEventName.grind_battle_statistic_list);
        Add<RatingBattleInviteNotificationLogic>(RemoteEventName.battle_rating_invite_notification);
        Add<ResetRatingBattleNotificationLogic>(RemoteEventName.reset_rating_pvp_battle_queue);
        Add<BattleInviteCountdown>(RemoteEventName.battle_invite_countdown);
        Add<BattleInviteLogic>(RemoteEventName.battle_invite);
        Add<BattleNewRoundSaverLogic>(RemoteEventName.battle_new_round);
        Add<PvpJoinedQueueLogic>(RemoteEventName.join_battle_rating_pvp_queue);
        Add<PvpLeaveQueueLogic>(RemoteEventName.leave_battle_rating_pvp_queue);
        Add<SaveBattleSimReportLogic>(RemoteEventName.battle_sim_result);
        Add<UpdateRecipesLogic>(RemoteEventName.craft_recipe_list);
        Add<UpdateRecipesProgressLogic>(RemoteEventName.craft_statistic_list);
        Add<UpdatePlayerLimitsLogic>(RemoteEventName.player_limit);
        Add<UpdateModifiersLogic>(RemoteEventName.player_modifiers);
        Add<UpdatePriceMultipliersLogic>(RemoteEventName.item_price_multipliers);
        Add<AvatarsUpdateLogic>(RemoteEventName.profile_customization);
        Add<UpdateWorkersLogic>(RemoteEventName.player_state_workers);
        Add<CraftSlotsLogicLogic>(RemoteEventName.player_state_craft_slots);
        Add<BuildingEfficiencyUpdateLogicLogic>(RemoteEventName.player_state_buildings_effectiveness);
        Add<LoginClientLogic>(RemoteEventName.login);
        Add<ServerAnalyticsLogic>(RemoteEventName.analytic);

        void Add<T>(RemoteEventName name) where T : IClientLogic => handlers[name] = _clientLogicFactory.Create<T>();
    }

    protected override void SendEventStat(string eventName, string jsonObject) => RecordEvent(eventName);
}
