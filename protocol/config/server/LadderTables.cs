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

    /// <summary>What one begins with, and the share of the way from there that a new season leaves.</summary>
    public float FirstRating,
        CarriedOver;

    /// <summary>The most that a battle can change a rating, in a league and while the league is being found.</summary>
    public float Swing,
        FirstSwing;

    /// <summary>The battles that find a league: the first time, and in each further season.</summary>
    public int CalibrationBattles,
        ReturnBattles;

    public int WinsForChest;
    public int ChestsADay;
    public List<ShortItemDto> Price = [];

    /// <summary>The seconds until one who finds nobody meets a neighbour, and from the meeting to the battle.</summary>
    public int SearchSeconds,
        CountdownSeconds;

    /// <summary>First and last names of the neighbours.</summary>
    public List<string> Names = [],
        Surnames = [];
}

public sealed class League
{
    /// <summary>What the client is told of this league.</summary>
    public SeasonTierInfoModel Tier;

    /// <summary>What they get who are in this league when the season ends.</summary>
    public List<ShortItemDto> SeasonGift = [];
}
