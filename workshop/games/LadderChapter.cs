namespace Korvo.Workshop;

using Korvo.Game.Ladder;
using Korvo.LocalServer;

/// <summary>A player of the golden league, one victory short of his next chest.</summary>
sealed class LadderChapter : IChapter
{
    /// <summary>The arena is still to open.</summary>
    public void Middle(Turn turn) { }

    public void Late(Turn turn)
    {
        var standing = turn.Standing();
        (standing.State, standing.League, standing.BestLeague) = (AccountLadderState.PLAYING, "gold", "gold");
        (standing.Rating, standing.BestRating, standing.Wins, standing.Losses, standing.ChestWins) = (
            1305,
            1342,
            31,
            22,
            2
        );
        turn.TakePlace(standing);
    }
}
