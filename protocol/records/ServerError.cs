/*
 * Names the texts that a reply can carry in its Error property, so that code can compare against a
 * constant instead of a literal. The values are what counts in a reply, so a constant can be
 * renamed freely, but a changed value no longer matches replies that use the old text.
 */
namespace Korvo.Remote;

/// <summary>Values of <see cref="RemoteModel.Error"/> that the code knows. All others are keys of texts.</summary>
public static class ServerError
{
    public const string OK = "ok";
    /// <summary>
    /// Like "ok", a status and not the key of an error text.
    /// </summary>
    public const string IGNORE = "ignore";
    public const string ERROR_BUILD_NOT_FIND = "error_build_not_find";
    public const string ERROR_BUILD_NOT_FIND_FOR_UPGRADE = "error_build_not_find_for_upgrade";
    public const string ERROR_NO_MONEY = "error_no_money";
    public const string ERROR_NOT_COMPLETE_BUILD = "error_not_complete_build";
    public const string ERROR_ITEM_INTERACTION_NOT_FIND = "error_item_interaction_not_find";
    public const string ERROR_ITEM_INTERACTION = "error_item_interaction";
    public const string ERROR_UNIT_NOT_FIND = "error_unit_not_find";
    public const string ERROR_ALREADY_IN_BATTLE = "error_already_in_battle";
    /// <summary>
    /// The text says "already_used", unlike the name, so search for the value when tracing a reply.
    /// </summary>
    public const string ERROR_LINK_IN_USE = "error_link_already_used";
    public const string ERROR_TOKEN_EXPIRED = "error_token_expired";
    public const string ERROR_BATTLE_RESULT_TIMEOUT = "error_battle_result_timeout";
    public const string ERROR_SIGNATURE_KEY_NOT_FOUND = "error_token_signature_key_not_found";
    public const string ERROR_TOKEN_VERIFICATION_FAILED = "error_token_verification_failed";
    public const string ERROR_TOKEN_INVALIDATED = "error_token_invalidated";
    public const string ERROR_TOKEN_CLAIM_FAILED = "error_token_claim_failed";
    public const string ERROR_TOKEN_ERROR = "error_token_error";
    /// <summary>
    /// The text is about a clan member that was not found, although the name speaks of a missing
    /// clan.
    /// </summary>
    public const string ERROR_NO_CLAN = "error_clan_member_not_found";

    public const string ERROR_SERVER = "error_server";
    public const string ERROR_BAD_REQUEST = "error_bad_request";
    public const string ERROR_NO_RULE = "error_no_rule";
    public const string ERROR_GAME_UNREADABLE = "error_game_unreadable";
}
