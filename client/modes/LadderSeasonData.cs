namespace Korvo.Game.Ladder;

using Korvo.Remote;

/// <summary>The ladder's present season.</summary>
public sealed class LadderSeasonData(LadderLeague.Factory leagueFactory)
{
    /// <summary>None until the server has told of the season.</summary>
    public List<LadderLeague> LadderLeagues { get; private set; } = [];
    public string SeasonId { get; private set; }

    public void UpdateData(SeasonInfoCallbackModel season) =>
        (SeasonId, LadderLeagues) = (season.seasonId, season.SeasonTiers?.ConvertAll(leagueFactory.Create) ?? []);
}
