namespace Korvo.Game.Ladder;

using Korvo.Remote;

/// <summary>The best of the whole ladder, and the player among or below them.</summary>
public sealed class LadderLeaderboardData
{
    const int LastShownPlace = 100;

    public List<LeaderboardRow> TopLeaderboard { get; private set; } = [];

    /// <summary>Null for one who has no place yet.</summary>
    public LeaderboardRow PlayerLeaderboardRow { get; private set; }

    public bool IsShowPlayerState => PlayerLeaderboardRow?.Place > LastShownPlace;

    [Unused]
    public bool IsPlayerTop100 => PlayerLeaderboardRow?.Place <= LastShownPlace;
    public bool IsNeedAlternateScroll => !IsShowPlayerState;

    public void UpdateGlobalLeaderboardData(List<LeaderboardRow> rows, LeaderboardRow playerRow)
    {
        TopLeaderboard = rows;
        PlayerLeaderboardRow = playerRow;
    }

    /// <summary>Nothing shows a single league, so nothing of it is kept.</summary>
    [Unused]
    public void UpdateData(LadderPageModel page) { }
}
