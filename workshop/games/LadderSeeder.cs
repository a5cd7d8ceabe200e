namespace Korvo.Workshop;

using Korvo.Game.Ladder;
using Korvo.LocalServer;

/// <summary>In the late game, the player is in the gold league, one victory short of his next chest.</summary>
sealed class LadderSeeder : ISeeder
{
    /// <summary>The arena is not unlocked yet.</summary>
    public void SeedMiddleGame(Turn turn) { }

    public void SeedLateGame(Turn turn)
    {
        var standing = turn.GetUpdatedStanding();
        standing.State = AccountLadderState.PLAYING;
        standing.League = "gold";
        standing.BestLeague = "gold";
        standing.Rating = 1305;
        standing.BestRating = 1342;
        standing.Wins = 31;
        standing.Losses = 22;
        standing.ChestWins = 2;
        turn.UpdateLadderPlace(standing);
    }
}
