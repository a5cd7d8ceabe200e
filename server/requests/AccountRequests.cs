/*
 * Shows the account and its limits, and stores custom properties, checking the key before the
 * write and the size limits after it, so that they measure the dictionary with the new value in
 * it.
 */
namespace Korvo.LocalServer;

/// <summary>The player's whole state, and custom properties that the client stores in it.</summary>
static class AccountRequests
{
    const int MaxKeyLength = 100;
    const int MaxProperties = 500;
    const int MaxTotalLength = 32 << 10;

    [View(RemoteEventName.login), View(RemoteEventName.player)]
    static MessageEncoder.PlayerState GetPlayerState(Turn turn) =>
        new(turn.Account.ToPlayerDto(), turn.Server.JsonCache);

    [View(RemoteEventName.player_limit)]
    static PlayerLimitClientView GetLimits(Turn turn) => turn.Account.Limits;

    [Request(RemoteEventName.player_set_custom_prop)]
    static void SetCustomProperty(Turn turn, PlayerSetCustomProperty request)
    {
        turn.Require(request.Key is { Length: > 0 and <= MaxKeyLength });

        var properties = turn.Account.Info.customProperties;
        properties[request.Key] = request.Value;
        // A refusal also removes the new value.
        turn.Require(properties.Count <= MaxProperties, Refusal.TooMuch);
        // Only values count, not keys, and null counts as 0. The limit is 32 × 1024 = 32768
        // characters.
        turn.Require(properties.Values.Sum(value => value?.Length ?? 0) <= MaxTotalLength, Refusal.TooMuch);
    }
}
