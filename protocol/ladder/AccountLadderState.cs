namespace Korvo.Game.Ladder;

/// <summary>Whether the player's rank is still being found.</summary>
public enum AccountLadderState
{
    RANKING = 0,
    PLAYING = 1,
    RERANKING = 2,
}
