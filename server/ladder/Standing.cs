namespace Korvo.LocalServer;

using Korvo.Game.Ladder;

/// <summary>
/// How a player stands on the ladder. <see cref="Seasons.Standing"/> gives it as it is in the present season.
/// </summary>
sealed class Standing
{
    /// <summary>The number of the season; 0 before the first one.</summary>
    public int Season;
    public AccountLadderState State;
    public double Rating;
    public double BestRating;
    public double LastChange;

    /// <summary>Null while the league is being found.</summary>
    public string? League;

    /// <summary>The highest one of the season: each is celebrated with gifts only once.</summary>
    public string? BestLeague;
    public int CalibrationBattles;
    public int Wins;
    public int Losses;

    /// <summary>Victories since the last chest.</summary>
    public int ChestWins;

    /// <summary>The league in which a chest was filled that has outlasted its season; null without one.</summary>
    public string? ChestLeague;

    /// <summary>Chests taken on <see cref="ChestDay"/>.</summary>
    public int ChestsTaken;

    public DateOnly ChestDay;

    /// <summary>The battle that will change the rating.</summary>
    public string? Battle;

    /// <summary>The rival's rating at the beginning of that battle.</summary>
    public double RivalRating;

    /// <summary>When he has begun the last battle with each of his latest rivals.</summary>
    public Dictionary<int, long> Met = [];

    /// <summary>What ended seasons have brought, the oldest first; taken one by one.</summary>
    public List<LadderRewardDto> SeasonGifts = [];
}

/// <summary>A place on the ladder, for those who have a league.</summary>
public sealed class LadderPlace : SharedRecord
{
    public int Player;

    [Indexed]
    public double Rating;

    [Indexed]
    public string League = "";
}
