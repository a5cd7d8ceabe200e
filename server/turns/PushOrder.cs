namespace Korvo.LocalServer;

using static Korvo.Remote.RemoteEventName;

/// <summary>
/// The order in which all messages of one request reach the client, including the reply. The new state comes before the
/// reply, because the client reads it while it handles the reply. Messages about what has happened come after it.
/// </summary>
/// <remarks>
/// Some replies contain the changes themselves, such as those of a craft or a labyrinth move. They come before the
/// complete state: the client adds their items to its own, and would otherwise count them twice. The same is true for
/// the numbers of crafts, and for the reward of a mastery level. Modifiers always come after the player's state,
/// because the client checks the values of its buildings with them.
/// </remarks>
public static class PushOrder
{
    static readonly RemoteEventName[] Order =
    [
        // The client builds the player from the tables, and everything else needs the player.
        config,
        login,
        player,
        player_limit,
        player_modifiers,
        item_price_multipliers,
        item_skins,
        achievements,
        profile_customization,
        player_state_workers,
        player_state_buildings_effectiveness,
        player_state_craft_slots,
        craft_statistic_list,
        craft_recipe_list,
        craft_offer_list,
        minigame,
        missions,
        missions_update,
        grind_battle_progression_list,
        grind_battle_statistic_list,
        quest_list,
        daily_quests,
        daily_mission_quest,
        small_quest,
        city_requests,
        citizens,
        ladder_season_start,
        ladder_update,
        ladder_calibration_end,
        pvp_tier_update,
        premium_store,
        in_game_events,
        in_game_events_custom,
        labyrinth_update,
        mail_list,
        // The client needs the player's role in the clan to read the join requests, and his own investments before the
        // clan's.
        clan_get_member_info,
        clan_get_join_requests,
        player_clan_investment_list,
        clan_investments_list,
        friends,
        aid_inquiries_list,
        update_aid_inquiry,
        reset_aid_inquiry_credits,
        clan_chest,
        notification_list,
        chat_list,
        callback,
        player_level_up,
        reward,
        purchase_complete,
        purchase_complete_xsolla,
        status_transaction,
        steam_achievement,
        analytic,
        chat,
        chat_message_replace,
        create_duel_battle,
        create_battle_duel,
        cancel_battle_duel,
        duel_battle_invite_notification,
        join_battle_rating_pvp_queue,
        leave_battle_rating_pvp_queue,
        reset_rating_pvp_battle_queue,
        battle_rating_invite_notification,
        battle_invite_countdown,
        battle_invite,
        battle,
        battle_private,
        battle_new_round,
        battle_activity_log,
        battle_finish,
        battle_result,
        battle_sim_result,
        game_scene,
        kick_by_device,
    ];

    /// <summary>If the reply contains the changes itself, these are sent after the reply and the rewards.</summary>
    static readonly RemoteEventName[] AfterChanges = [player, player_modifiers, craft_statistic_list, player_level_up];

    static readonly int[] Places = [.. Enum.GetValues<RemoteEventName>().Select(name => Array.IndexOf(Order, name))];

    /// <summary>
    /// Messages with a lower position are sent first. The position is negative for events that the server never sends.
    /// </summary>
    public static float GetPosition(RemoteEventName name, bool repliesWithChanges = false, object? body = null)
    {
        // The client first adds the changes in the reply to its own state. The new state already contains them.
        int indexAfterChanges = Array.IndexOf(AfterChanges, name);
        if (repliesWithChanges && indexAfterChanges >= 0)
            return Places[(int)reward] + (indexAfterChanges + 1) / 10f; // between the rewards and the next event

        // Sent before the player's state, because the client shows a new worker only if he is not in its lists yet.
        if (name == reward && body is RewardDto { RewardContainer: WorkerRewardContainer })
            return Places[(int)player] - 0.5f;

        return Places[(int)name];
    }
}
