namespace Korvo.LocalServer;

public sealed partial class Account
{
    /// <summary>The missions that the player has reached. At the start, the first one is open.</summary>
    public List<AccountMission> Missions =>
        Get(_ =>
            Config
                .MapRegions.Take(1)
                .SelectMany(region => region.Campaign.OrderBy(campaign => campaign.SortOrder))
                .SelectMany(campaign => campaign.MissionInfos)
                .Take(1)
                .Select(first => new AccountMission
                {
                    Tid = first.Id,
                    Type = first.MissionType,
                    Status = MissionState.Active,
                })
                .ToList()
        );

    /// <summary>How often the player has won each expedition.</summary>
    public List<PlayerBattleStatistic.Statistic> Expeditions => Get<List<PlayerBattleStatistic.Statistic>>();

    /// <summary>The hardest difficulty won, by expedition. It is the maximum for automatic battles.</summary>
    public Dictionary<string, int> HardestWon => Get<Dictionary<string, int>>();

    public AccountProgress Progress => Get<AccountProgress>();

    public int? GetVictoryCount(string expeditionId) =>
        Config.GrindBattleProgressions.ContainsKey(expeditionId)
            ? Expeditions.Find(place => place.TemplateId == expeditionId)?.WinCount ?? 0
            : null;

    public MissionState? GetMissionState(string missionId) =>
        Config.GetMission(missionId) == null
            ? null
            : Missions.Find(reached => reached.Tid == missionId)?.Status ?? MissionState.Close;

    /// <summary>The heroes for an automatic battle: the strongest ones, as many as can take part.</summary>
    public List<PlayerUnitDto> GetStrongestHeroes(MissionDTO mission) =>
        [
            .. Heroes
                .Where(hero => hero.IsAvailable)
                .OrderByDescending(hero => hero.Rating)
                .Take(Math.Min(Limits.BattleHeroLimit, mission.DeckSizeUnit)),
        ];

    public int GetSquadPower(MissionDTO mission) => GetStrongestHeroes(mission).Sum(hero => hero.Rating);
}
