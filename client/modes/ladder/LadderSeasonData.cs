namespace Korvo.Game.Ladder;

using Korvo.Const;
using Korvo.Remote;
using Korvo.Tools;
using Korvo.UI;

/// <summary>The current season of the ladder.</summary>
public sealed class LadderSeasonData(CacheDataController cache, LadderLeague.LadderLeagueFactory leagueFactory)
{
    SeasonInfoCallbackModel _season;

    public string Id => _season?.seasonId ?? "";

    /// <summary>The localization key of the name.</summary>
    public string Name => _season?.SeasonName ?? "";
    public bool IsSeasonExist => _season != null;
    public DateTimeOffset StartDate => TimeTools.GetLocalTime(_season?.SeasonStart ?? 0);
    public DateTimeOffset EndDate => TimeTools.GetLocalTime(_season?.SeasonEnd ?? 0);
    public TimeSpan TimeLeft => EndDate > TimeTools.Now ? EndDate - TimeTools.Now : TimeSpan.Zero;

    /// <summary>The leagues, from the lowest to the highest. Empty until the server has sent the season.</summary>
    public List<LadderLeague> LadderLeagues { get; } = [];

    public void UpdateData(SeasonInfoCallbackModel season)
    {
        _season = season;
        LadderLeagues.Clear();
        foreach (var tier in season.SeasonTiers ?? [])
            LadderLeagues.Add(leagueFactory.Create(tier, this));
    }

    public void SetCurrentLeague(string leagueId)
    {
        foreach (var league in LadderLeagues)
        {
            league.IsCurrent = league.Id == leagueId;
            if (league.IsCurrent)
                cache.AddCacheData(UIConst.PLAYER_CURRENT_LADDER_LEAGUE_CACHE_NAME, league);
        }
    }
}
