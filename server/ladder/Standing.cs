namespace Korvo.LocalServer;

using Korvo.Game.Ladder;
using Newtonsoft.Json;

/// <summary>
/// A player's standing on the ladder. <see cref="Seasons.GetUpdatedStanding"/> updates it for a new season.
/// </summary>
sealed class Standing
{
    /// <summary>The number of the season; 0 if the player has not been in any yet.</summary>
    public int Season;
    public AccountLadderState State;
    public double Rating;
    public double BestRating;
    public double LastChange;

    /// <summary>The id of the league; null until the calibration is over.</summary>
    public string? League;

    /// <summary>The highest league of this season. Only a promotion to a league above this is rewarded.</summary>
    public string? BestLeague;

    /// <summary>How many of the battles that decide the player's league he has fought.</summary>
    [JsonProperty("CalibrationBattles")]
    public int CalibrationBattlesPlayed;
    public int Wins;
    public int Losses;

    /// <summary>Victories since the last chest.</summary>
    public int ChestWins;

    /// <summary>The league of a full chest that is left from an earlier season; null without such a chest.</summary>
    public string? ChestLeague;

    /// <summary>Chests taken on <see cref="ChestDay"/>.</summary>
    public int ChestsTaken;

    public DateOnly ChestDay;

    /// <summary>The id of the rated battle that has not ended yet, or null.</summary>
    public string? Battle;

    /// <summary>The opponent's rating at the start of <see cref="Battle"/>.</summary>
    public double RivalRating;

    /// <summary>When the last battle with each recent opponent started, as Unix time, by the opponent's id.</summary>
    public Dictionary<int, long> Met = [];

    /// <summary>The rewards of earlier seasons that the player has not collected yet, the oldest first.</summary>
    public List<LadderRewardDto> SeasonGifts = [];
}

/// <summary>The ladder entry of a player or bot who has a league.</summary>
public sealed class LadderPlace : SharedRecord
{
    public int Player;

    [Indexed]
    public double Rating;

    [Indexed]
    public string League = "";
}
