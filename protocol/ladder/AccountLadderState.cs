namespace Korvo.Game.Ladder;

/// <summary>Whether the player has a league (PLAYING), or still fights the battles that decide it.</summary>
public enum AccountLadderState
{
    RANKING = 0,
    PLAYING = 1,
    RERANKING = 2,
}
