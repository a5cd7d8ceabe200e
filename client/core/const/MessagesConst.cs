/*
 * Gives the code fixed names for texts that are looked up by key. A key must stay identical to its
 * entry in the texts, so changing a string here means changing that entry as well. The constant
 * names are free to differ from their keys, and several do.
 */
namespace Korvo.Const;

/// <summary>The text keys of standard dialogs and messages.</summary>
public static class MessagesConst
{
    public const string ERROR_TITLE = "message.error";
    public const string WARNING_TITLE = "message.warning";
    /// <summary>
    /// Belongs with EXIT_TEXT below. These two keys start with "exit." instead of "message.".
    /// </summary>
    public const string EXIT_TITLE = "exit.title";
    public const string SERVER_NOT_AVAILABLE = "message.server_not_available";
    public const string DISCONNECT_FROM_SERVER = "message.disconnect_from_server";
    public const string DISCONNECT_BY_DEVICE = "message.disconnect_by_device";
    /// <summary>
    /// A separate text from "message.server_not_available", although the key differs only by
    /// "status_".
    /// </summary>
    public const string STATUS_SERVER_NOT_AVAILABLE = "message.status_server_not_available";
    public const string VERSION_NOT_AVAILABLE = "message.version_not_available";
    public const string DISABLE_SEND_STAT = "message.disable_send_stat";
    public const string GET_TOKEN_ERROR = "message.get_token_error";
    public const string EXIT_TEXT = "exit.text";
    public const string SOCIAL_SIGN_OUT = "message.social.sign_out";
    /// <summary>
    /// Only the sign-out key above has the "social." part. This key and the next one lack it
    /// despite their constant names.
    /// </summary>
    public const string SOCIAL_ANOTHER_SITE = "message.another_auth_site";
    public const string SOCIAL_AUTH_ERROR = "message.auth_error";
    public const string OPEN_TRANSACTION_ERROR = "message.open_transaction_error";

    // ---- unused ----

    public const string START_BATTLE_WITHOUT_UNIT_TITLE = "message.start_battle_without_unit_title";
    public const string CONFIRM_OPERATION_TITLE = "message.confirm_operation_title";
    public const string REMOVE_USER_MESSAGE = "message.remove_user_message";
    public const string BAN_USER = "message.ban_user";
    public const string UPDATE_AVAILABLE = "message.update_available";
    public const string UPDATE_NEED = "message.update_need";
    public const string UPDATE_AVAILABLE_WIN = "message.update_available_win";
    public const string UPDATE_NEED_WIN = "message.update_need_win";
    /// <summary>
    /// This key is also the beginning of the next one, so a search for it finds both.
    /// </summary>
    public const string TECHICAL_WORK = "message.technical_work";
    public const string TECHICAL_WORK_WITHOUT_TIME = "message.technical_work.without_time";
    public const string START_BATTLE_WITHOUT_UNIT = "message.start_battle_without_unit";
    public const string QUEST_CRITICAL_ERROR = "message.quest_critical_error";
    /// <summary>
    /// The only key here without a dot, so a search for the "message." prefix misses it.
    /// </summary>
    public const string ERROR_PURCHASING_UNAVAILABLE = "error_purchases_temp_unavailable";
    public const string ERROR_PURCHASING_ERROR = "message.error_purchasing_error";
    public const string ERROR_VERIFICATION_ERROR = "message.error_verification_error";
    public const string DELETE_FRIEND_DIALOG_MESSAGE = "message.delete_active_friend";
}
