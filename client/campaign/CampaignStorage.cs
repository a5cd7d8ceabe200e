namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Game.InGameEvents;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>The story map, and how far the player has come on it.</summary>
public sealed partial class CampaignStorage : IDisposable
{
    public const string MainRegionId = "region_1";
    const string TutorialCampaignId = "campaign_1_1";

    readonly Dictionary<string, BaseMission> _allMissions = [];
    readonly GrindBattlesData _grindBattlesData = new();
    readonly DynamicConfig _cfg;
    readonly MapRegion.Factory _regionFactory;
    readonly ActivityStorage _activityStorage;
    readonly InGameEventsStorage _inGameEventsStorage;

    public CampaignStorage(
        DynamicConfig cfg,
        MapRegion.Factory regionFactory,
        ActivityStorage activityStorage,
        InGameEventsStorage inGameEventsStorage
    )
    {
        _cfg = cfg;
        _regionFactory = regionFactory;
        _activityStorage = activityStorage;
        _inGameEventsStorage = inGameEventsStorage;
        cfg.OnDataUpdated += CreateRegions;
        inGameEventsStorage.OnInGameEventsRemoved += ForgetEndedRegion;
    }

    public List<MapRegion> MapRegions { get; } = [];

    /// <summary>The region that the map shows.</summary>
    public MapRegion CurrentRegion { get; private set; }

    /// <summary>The region of the story.</summary>
    public MapRegion MainRegion => FindRegion(MainRegionId);

    /// <summary>The timed event that has the shown region to itself; as a rule there is none.</summary>
    public List<ClientInGameEvent> EventsHere =>
        [
            .. _inGameEventsStorage
                .AllInGameEvents.OfType<ClientInGameEvent>()
                .Where(shown => CurrentRegion != null && shown.MapRegionId == CurrentRegion.Id),
        ];

    public bool IsTutorialCampaignCompleted => IsTutorialCampaignComplete();

    /// <summary>Raised when the map shows another region or campaign.</summary>
    public event Action OnRegionsSelected;

    /// <summary>Raised after the states of missions have changed.</summary>
    public event Action OnMissionsUpdated;

    public void Dispose() => _inGameEventsStorage.OnInGameEventsRemoved -= ForgetEndedRegion;

    /// <summary>
    /// All missions are closed after this, until the server sends their states again. The map stays where it was.
    /// </summary>
    public void CreateRegions()
    {
        var before = CurrentRegion;
        MapRegions.Clear();
        MapRegions.AddRange(_cfg.MapRegions.Select(_regionFactory.Create));
        if (MapRegions.Count > 0)
        {
            var region = FindRegion(before?.Id) ?? MapRegions[0];
            Show(
                region,
                region.Campaigns.Find(campaign => campaign.Id == before?.CurrentCampaign?.Id) ?? region.CurrentCampaign
            );
        }
        FillAllMissionsCollection();
    }

    /// <summary>Missions that the list does not name keep their states.</summary>
    public void Update(List<AccountMission> missions)
    {
        foreach (var record in missions)
            FindMissionByName(record.Tid)?.Update(record);
        // A link remembers whether its end was closed.
        foreach (var region in MapRegions)
            region.Campaigns.ForEach(campaign => campaign.UpdateMissionsLink());
        if (_isNeedSelectMissionAfterUpdate)
        {
            _isNeedSelectMissionAfterUpdate = false;
            SelectMissionByDefault("");
        }
        OnMissionsUpdated?.Invoke();
    }

    /// <summary>The new ones are closed until the next <see cref="Update"/>.</summary>
    public void UpdateDailyMissions(string campaignName, List<MissionDTO> missions)
    {
        foreach (var region in MapRegions)
            region.UpdateDailyMissions(campaignName, missions);
        FillAllMissionsCollection();
    }

    public void UpdateGrinds(PlayerBattleProgression progression)
    {
        foreach (var grind in progression.GrindMissionProgressions ?? [])
        foreach (var level in grind.LevelsMissionId ?? [])
        {
            if (level == null)
                EngineConsole.WriteWarning($"UpdateGrinds mission in {grind.TemplateId} is null");
            else if (FindMissionByName(level.MissionId) is { } mission)
                mission.UpdateGrindProgress(level);
            else
                EngineConsole.WriteWarning($"UpdateGrinds mission {level.MissionId} not found");
        }
    }

    public void SetGrindProgress(PlayerBattleProgression progression) => _grindBattlesData.SetProgress(progression);

    public GrindMissionProgression GetGrindProgress(string grindId) => _grindBattlesData.GetProgress(grindId);

    /// <summary>Returns the wins that are new.</summary>
    public List<GrindBattlesData.NewWin> SetGrindStatistic(PlayerBattleStatistic statistic) =>
        _grindBattlesData.SetStatistic(statistic);

    /// <summary>Null for an expedition of which the server has not told.</summary>
    public PlayerBattleStatistic.Statistic GetGrindStatistic(string grindId) => _grindBattlesData.GetStatistic(grindId);

    public BaseMission FindMissionByName(string missionId) =>
        string.IsNullOrEmpty(missionId) ? null : _allMissions.GetValueOrDefault(missionId);

    public MapRegion FindRegion(string regionId) => MapRegions.Find(region => region.Id == regionId);

    /// <summary>The last mission of the very first campaign is won.</summary>
    public bool IsTutorialCampaignComplete() =>
        MainRegion?.Campaigns.Find(campaign => campaign.Id == TutorialCampaignId)?.GetFinishMissionInCampaign()?.State
        == MissionState.Complete;

    /// <summary>The last campaign of the story that the player has finished.</summary>
    public Campaign GetLastCampaign() => MainRegion?.GetLastPassedCampaign();

    public void SetCurrentCampaign(int index) => Show(CurrentRegion, CurrentRegion.Campaigns[index]);

    void Show(MapRegion region, Campaign campaign)
    {
        CurrentRegion = region;
        region.CurrentCampaign = campaign;
        OnRegionsSelected?.Invoke();
    }

    void FillAllMissionsCollection()
    {
        _allMissions.Clear();
        foreach (var campaign in MapRegions.SelectMany(region => region.Campaigns))
        foreach (var mission in campaign.Missions)
            _allMissions[mission.ID] = mission;
    }
}
