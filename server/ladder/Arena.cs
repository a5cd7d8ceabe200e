namespace Korvo.LocalServer;

/// <summary>Opens the arena for rated battles as soon as the player meets its requirements.</summary>
static class Arena
{
    [EventHandler]
    static void Open(Turn turn, PlayerArrived arrived) => Open(turn);

    [EventHandler]
    static void Open(Turn turn, MissionWon won)
    {
        if (Open(turn))
            turn.Push(RemoteEventName.ladder_season_start, turn.Account.Duels);
    }

    static bool Open(Turn turn)
    {
        var duels = turn.Account.Duels;
        if (duels.RatingPvpAvailable || !turn.Account.MeetsAll(turn.Account.Limits.OpeningPvpRequirements))
            return false;
        Unlock(turn);
        return true;
    }

    static void Unlock(Turn turn)
    {
        turn.Account.Duels.RatingPvpAvailable = true;
        turn.Account.Duels.RatingPvpPrice = turn.Content.Rules.Ladder.Price;
        turn.Announce(new ArenaOpened());
    }

    /// <summary>"!adm arena" grants the requirements of the arena, and opens it at once.</summary>
    [Command("arena")]
    static void OpenAtOnce(Turn turn, string[] words)
    {
        turn.Grant(turn.Account.Limits.OpeningPvpRequirements.FindAll(missing => !turn.Account.MeetsAll([missing])));
        Unlock(turn);
        turn.Push(RemoteEventName.ladder_season_start, turn.Account.Duels);
    }
}

/// <summary>The arena has opened. From now on, the player can fight other players.</summary>
public sealed record ArenaOpened : DomainEvent;
