namespace Korvo.Protocol;

using Korvo.Remote;

/// <summary>
/// The ladder on which players fight each other: its leagues and seasons, what it gives, and who else climbs it.
/// </summary>
public sealed class LadderTables
{
    /// <summary>All leagues, the lowest first.</summary>
    public List<League> Leagues = [];

    /// <summary>The names of the seasons, which come round again.</summary>
    public List<string> Seasons = [];

    public int SeasonDays;

    /// <summary>The rating with which one begins.</summary>
    public float FirstRating;

    /// <summary>How much of the way from the first rating a player keeps in a new season.</summary>
    public float CarriedOver;

    /// <summary>The most that a battle can change a rating in a league.</summary>
    public float Swing;

    /// <summary>The most that a battle can change a rating while the league is being found.</summary>
    public float FirstSwing;

    /// <summary>The battles that find a league the first time.</summary>
    public int CalibrationBattles;

    /// <summary>The battles that find a league in each further season.</summary>
    public int ReturnBattles;

    public int WinsForChest;
    public int ChestsADay;
    public List<ShortItemDto> Price = [];

    /// <summary>The seconds until one who finds nobody meets a neighbour.</summary>
    public int SearchSeconds;

    /// <summary>The seconds from the meeting to the battle.</summary>
    public int CountdownSeconds;

    /// <summary>The seconds until two who have fought are brought together again.</summary>
    public int SecondsApart;
}

public sealed class League
{
    /// <summary>What the client is told of this league.</summary>
    public SeasonTierInfoModel Tier;

    /// <summary>What they get who are in this league when the season ends.</summary>
    public List<ShortItemDto> SeasonGift = [];
}
