namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>The story map, and how far the player has come on it.</summary>
public sealed class CampaignStorage
{
    readonly Dictionary<string, BaseMission> _allMissions = [];
    readonly DynamicConfig _cfg;
    readonly GrindBattlesData _grindBattlesData = new();

    public CampaignStorage(DynamicConfig cfg)
    {
        _cfg = cfg;
        cfg.OnDataUpdated += CreateRegions;
    }

    /// <summary>The region that the map shows.</summary>
    public MapRegion CurrentRegion { get; private set; }

    /// <summary>The last mission of the very first campaign is won.</summary>
    public bool IsTutorialCampaignCompleted =>
        _cfg.MapRegions.Find(region => region.Id == "region_1")?.Campaign?.Find(campaign => campaign.Id == "campaign_1_1") is { ComingSoon: false } first
        && FindMissionByName(first.MissionInfos?.Find(mission => mission.IsLastMission)?.Id)?.State == MissionState.Complete;

    /// <summary>Raised when the map shows another region or campaign.</summary>
    public event Action OnRegionsSelected;

    /// <summary>Raised after the states of missions have changed.</summary>
    public event Action OnMissionsUpdated;

    /// <summary>Missions that the list does not name keep their states.</summary>
    public void Update(List<AccountMission> missions)
    {
        foreach (var record in missions) FindMissionByName(record.Tid)?.Update(record);
        OnMissionsUpdated?.Invoke();
    }

    public void SetGrindProgress(PlayerBattleProgression progression) => _grindBattlesData.SetProgress(progression);
    public GrindMissionProgression GetGrindProgress(string grindId) => _grindBattlesData.GetProgress(grindId);

    /// <summary>Returns the wins that are new.</summary>
    public List<GrindBattlesData.NewWin> SetGrindStatistic(PlayerBattleStatistic statistic) => _grindBattlesData.SetStatistic(statistic);

    /// <summary>Null for an expedition that the player has never won.</summary>
    public PlayerBattleStatistic.Statistic GetGrindStatistic(string grindId) => _grindBattlesData.GetStatistic(grindId);

    public BaseMission FindMissionByName(string missionId) => string.IsNullOrEmpty(missionId) ? null : _allMissions.GetValueOrDefault(missionId);

    /// <summary>All missions are closed after this, until the server sends their states again.</summary>
    public void CreateRegions()
    {
        _allMissions.Clear();
        foreach (var region in _cfg.MapRegions)
            foreach (var campaign in region.Campaign ?? [])
                foreach (var mission in campaign.MissionInfos ?? [])
                    if (mission.Id != null) _allMissions[mission.Id] = new(mission);
    }

    /// <summary>Lets the map show a region.</summary>
    public void Select(MapRegion region)
    {
        CurrentRegion = region;
        OnRegionsSelected?.Invoke();
    }
}
