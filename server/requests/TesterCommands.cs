namespace Korvo.LocalServer;

/// <summary>Runs chat messages such as "!adm NAME ..." as commands; see <see cref="CommandAttribute"/>.</summary>
static class TesterCommands
{
    public static void RunCommand(Turn turn, string[] arguments)
    {
        RequireTestRealm(turn);
        var command =
            turn.Server.Handlers.Commands.GetValueOrDefault(arguments.FirstOrDefault(""))
            ?? throw new Refusal("error_unknown_command");
        command(turn, arguments[1..]);
    }

    /// <summary>Throws a <see cref="Refusal"/> on a production realm, whatever the client allows.</summary>
    public static void RequireTestRealm(Turn turn) =>
        turn.Require(turn.Server.Realm.IsTestRealm, "error_no_test_realm");

    [Command("addtotalcoins")]
    static void GrantAllCurrencies(Turn turn, string[] arguments) =>
        turn.GrantBeyondLimits(
            turn.Config.CurrencyTemplate.Where(currency => currency.IsVisible)
                .Select(currency => ItemType.COIN.Of(currency.Id, 10_000))
        );

    [Command("addtotalitems")]
    static void GrantAllItems(Turn turn, string[] arguments) =>
        turn.Grant(turn.Config.ItemArtifacts.Select(item => ItemType.ITEM.Of(item.ID)));

    /// <summary>"!adm maintenance 5 10" closes the realm in five minutes, for ten.</summary>
    [Command("maintenance")]
    static void ScheduleMaintenance(Turn turn, string[] arguments)
    {
        turn.Require(arguments.Length == 2);
        // Bytes, because they cannot be negative or very large.
        turn.Require(byte.TryParse(arguments[0], out byte minutesUntilStart));
        turn.Require(byte.TryParse(arguments[1], out byte durationInMinutes));
        var start = turn.Now.AddMinutes(minutesUntilStart);
        turn.Server.Realm.ScheduleMaintenance(start, start.AddMinutes(durationInMinutes));
    }

    /// <summary>"!adm version UpdateAvailable" makes clients offer an update when they start. "Ok" ends that.</summary>
    [Command("version")]
    static void SetVersionStatus(Turn turn, string[] arguments)
    {
        turn.Require(
            Enum.TryParse(arguments.FirstOrDefault(), out ClientVersionStatus status) && Enum.IsDefined(status)
        );
        turn.Server.Realm.VersionStatus = status;
    }
}
