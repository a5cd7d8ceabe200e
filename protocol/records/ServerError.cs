namespace Korvo.Remote;

/// <summary>
/// The answers of the server that the client treats specially. Any other error is a text key to show.
/// </summary>
public static class ServerError
{
    public const string OK = "ok",
        IGNORE = "ignore",
        ERROR_BUILD_NOT_FIND = "error_build_not_find",
        ERROR_BUILD_NOT_FIND_FOR_UPGRADE = "error_build_not_find_for_upgrade",
        ERROR_NO_MONEY = "error_no_money",
        ERROR_NOT_COMPLETE_BUILD = "error_not_complete_build",
        ERROR_ITEM_INTERACTION_NOT_FIND = "error_item_interaction_not_find",
        ERROR_ITEM_INTERACTION = "error_item_interaction",
        ERROR_UNIT_NOT_FIND = "error_unit_not_find",
        ERROR_ALREADY_IN_BATTLE = "error_already_in_battle",
        ERROR_LINK_IN_USE = "error_link_already_used",
        ERROR_TOKEN_EXPIRED = "error_token_expired",
        ERROR_BATTLE_RESULT_TIMEOUT = "error_battle_result_timeout",
        ERROR_SIGNATURE_KEY_NOT_FOUND = "error_token_signature_key_not_found",
        ERROR_TOKEN_VERIFICATION_FAILED = "error_token_verification_failed",
        ERROR_TOKEN_INVALIDATED = "error_token_invalidated",
        ERROR_TOKEN_CLAIM_FAILED = "error_token_claim_failed",
        ERROR_TOKEN_ERROR = "error_token_error",
        ERROR_NO_CLAN = "error_clan_member_not_found";
}
