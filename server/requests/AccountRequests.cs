namespace Korvo.LocalServer;

/// <summary>The player's whole state, and custom properties that the client stores in it.</summary>
static class AccountRequests
{
    const int LongestKey = 100;
    const int MostProperties = 500;
    const int MostCharacters = 32 << 10;

    [View(RemoteEventName.login), View(RemoteEventName.player)]
    static MessageEncoder.PlayerState Player(Turn turn) => new(turn.Account.Describe(), turn.Server.JsonCache);

    [View(RemoteEventName.player_limit)]
    static PlayerLimitClientView Limits(Turn turn) => turn.Account.Limits;

    [Request(RemoteEventName.player_set_custom_prop)]
    static void SetProperty(Turn turn, PlayerSetCustomProperty request)
    {
        turn.Require(request.Key is { Length: > 0 and <= LongestKey });
        var all = turn.Account.Info.customProperties;
        all[request.Key] = request.Value;
        turn.Require(
            all.Count <= MostProperties && all.Values.Sum(value => value?.Length ?? 0) <= MostCharacters,
            Refusal.TooMuch
        );
    }
}
