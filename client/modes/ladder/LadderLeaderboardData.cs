namespace Korvo.Game.Ladder;

using Korvo.Remote;

/// <summary>The best players of the whole ladder, and the player's own row.</summary>
public sealed class LadderLeaderboardData
{
    const int LastShownPlace = 100;

    public List<LeaderboardRow> TopLeaderboard { get; private set; } = [];

    /// <summary>Null if the player has no place yet.</summary>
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

    /// <summary>Does nothing, because no screen shows the leaderboard of a single league.</summary>
    [Unused]
    public void UpdateData(LadderPageModel page) { }
}
