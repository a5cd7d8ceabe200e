namespace Korvo.Protocol;

using Korvo.Remote;

/// <summary>The rules of the ladder: leagues, seasons, rewards, and the search for opponents.</summary>
public sealed class LadderTables
{
    /// <summary>The leagues, starting with the lowest one.</summary>
    public List<League> Leagues = [];

    /// <summary>The keys of the seasons' names. After the last name, the first one is used again.</summary>
    public List<string> Seasons = [];

    public int SeasonDays;

    /// <summary>The rating of a new player.</summary>
    public float FirstRating;

    /// <summary>
    /// How much of the distance from <see cref="FirstRating"/> a player keeps in a new season, as a fraction.
    /// </summary>
    public float CarriedOver;

    /// <summary>The maximum change of a rating by one battle.</summary>
    public float Swing;

    /// <summary>The maximum change of a rating by one battle while the player has no league.</summary>
    public float FirstSwing;

    /// <summary>The number of battles that decide a player's first league.</summary>
    public int CalibrationBattles;

    /// <summary>The number of battles that decide the league at the start of each later season.</summary>
    public int ReturnBattles;

    public int WinsForChest;
    public int ChestsADay;
    public List<ShortItemDto> Price = [];

    /// <summary>The seconds after which a player fights a bot if there is no other opponent.</summary>
    public int SearchSeconds;

    /// <summary>The seconds between finding an opponent and the battle.</summary>
    public int CountdownSeconds;

    /// <summary>The seconds until two players who have fought can become opponents again.</summary>
    public int SecondsApart;
}

public sealed class League
{
    /// <summary>The part of this record that clients get.</summary>
    public SeasonTierInfoModel Tier;

    /// <summary>The reward for players who are in this league at the end of the season.</summary>
    public List<ShortItemDto> SeasonGift = [];
}
