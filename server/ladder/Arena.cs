namespace Korvo.LocalServer;

/// <summary>Opens the arena for rated battles as soon as the player meets its requirements.</summary>
static class Arena
{
    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn) => TryOpenArena(turn);

    [EventHandler]
    static void OnMissionWon(Turn turn, MissionWon won)
    {
        if (TryOpenArena(turn))
            PushArenaState(turn);
    }

    static bool TryOpenArena(Turn turn)
    {
        var arena = turn.Account.Arena;
        if (arena.RatingPvpAvailable || !turn.Account.MeetsAll(turn.Account.Limits.OpeningPvpRequirements))
            return false;
        OpenArena(turn);
        return true;
    }

    static void OpenArena(Turn turn)
    {
        turn.Account.Arena.RatingPvpAvailable = true;
        turn.Account.Arena.RatingPvpPrice = turn.Content.Tables.Ladder.Price;
        turn.Publish(new ArenaOpened());
    }

    /// <summary>"!adm arena" grants the requirements of the arena, and opens it at once.</summary>
    [Command("arena")]
    static void OpenArenaByCommand(Turn turn, string[] arguments)
    {
        var requirements = turn.Account.Limits.OpeningPvpRequirements;
        turn.Grant(requirements.FindAll(requirement => !turn.Account.MeetsAll([requirement])));
        OpenArena(turn);
        PushArenaState(turn);
    }

    /// <summary>
    /// Sends whether the arena is open to the player, and its price. The event is named after the start of a season,
    /// but is also sent when the arena opens.
    /// </summary>
    internal static void PushArenaState(Turn turn) =>
        turn.Push(RemoteEventName.ladder_season_start, turn.Account.Arena);
}

/// <summary>The arena has opened. From now on, the player can fight other players.</summary>
public sealed record ArenaOpened : DomainEvent;
