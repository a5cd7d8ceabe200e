namespace Korvo.LocalServer;

/// <summary>The arena opens when the player has come far enough.</summary>
static class Arena
{
    [Hears]
    static void Open(Turn turn, Arrived arrived) => Open(turn);

    [Hears]
    static void Open(Turn turn, MissionWon won)
    {
        if (Open(turn)) turn.Push(RemoteEventName.ladder_season_start, turn.Account.Duels);
    }

    static bool Open(Turn turn)
    {
        var duels = turn.Account.Duels;
        if (duels.RatingPvpAvailable || !turn.Account.MeetsAll(turn.Account.Limits.OpeningPvpRequirements)) return false;
        (duels.RatingPvpAvailable, duels.RatingPvpPrice) = (true, turn.Content.Rules.Ladder.Price);
        return true;
    }
}
