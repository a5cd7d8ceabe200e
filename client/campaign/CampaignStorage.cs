namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Game.InGameEvents;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>
/// The regions of the map with their campaigns, and the player's progress in them. The other part of this class decides
/// which mission the map selects.
/// </summary>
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
        inGameEventsStorage.OnInGameEventsRemoved += ClearEndedRegion;
    }

    public List<MapRegion> MapRegions { get; } = [];

    public MapRegion CurrentRegion { get; private set; }

    /// <summary>The region with the main story.</summary>
    public MapRegion MainRegion => FindRegion(MainRegionId);

    /// <summary>The timed events that take place in the current region. Most regions have none.</summary>
    public List<ClientInGameEvent> EventsHere =>
        [
            .. _inGameEventsStorage
                .AllInGameEvents.OfType<ClientInGameEvent>()
                .Where(shown => CurrentRegion != null && shown.MapRegionId == CurrentRegion.Id),
        ];

    /// <summary>Whether the player has won the last mission of the first campaign.</summary>
    public bool IsTutorialCampaignCompleted
    {
        get
        {
            var tutorial = MainRegion?.Campaigns.Find(campaign => campaign.Id == TutorialCampaignId);
            return tutorial?.GetFinishMissionInCampaign()?.State == MissionState.Complete;
        }
    }

    /// <summary>Raised when the map shows another region or campaign.</summary>
    public event Action OnRegionsSelected;

    /// <summary>Raised after the states of missions have changed.</summary>
    public event Action OnMissionsUpdated;

    public void Dispose()
    {
        _cfg.OnDataUpdated -= CreateRegions;
        _inGameEventsStorage.OnInGameEventsRemoved -= ClearEndedRegion;
    }

    /// <summary>
    /// Creates the regions from the configuration. All missions are closed until the next <see cref="Update"/>. The map
    /// still shows the same region and campaign.
    /// </summary>
    public void CreateRegions()
    {
        var previousRegion = CurrentRegion;
        MapRegions.Clear();
        MapRegions.AddRange(_cfg.MapRegions.Select(_regionFactory.Create));
        if (MapRegions.Count > 0)
        {
            var region = FindRegion(previousRegion?.Id) ?? MapRegions[0];
            string campaignId = previousRegion?.CurrentCampaign?.Id;
            var campaign = region.Campaigns.Find(campaign => campaign.Id == campaignId);
            Show(region, campaign ?? region.CurrentCampaign);
        }
        FillAllMissionsCollection();
    }

    /// <summary>Updates the states of the missions. Missions that are missing in the list do not change.</summary>
    public void Update(List<AccountMission> missions)
    {
        foreach (var record in missions)
            FindMissionByName(record.Tid)?.Update(record);

        // Updates the links, because they store whether their next mission is closed.
        foreach (var region in MapRegions)
            region.Campaigns.ForEach(campaign => campaign.UpdateMissionsLink());

        if (_isNeedSelectMissionAfterUpdate)
        {
            _isNeedSelectMissionAfterUpdate = false;
            SelectMissionByDefault(regionId: ""); // in the region of the last battle
        }
        OnMissionsUpdated?.Invoke();
    }

    /// <summary>Replaces the daily missions. The new ones are closed until the next <see cref="Update"/>.</summary>
    public void UpdateDailyMissions(string campaignName, List<MissionDTO> missions)
    {
        foreach (var region in MapRegions)
            region.UpdateDailyMissions(campaignName, missions);
        FillAllMissionsCollection();
    }

    // ---- expeditions, which the code calls grinds ----

    /// <summary>Updates the missions of the expeditions: whether they are open and allow automatic battles.</summary>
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

    /// <summary>Stores the same record for <see cref="GetGrindProgress"/>.</summary>
    public void SetGrindProgress(PlayerBattleProgression progression) => _grindBattlesData.SetProgress(progression);

    public GrindMissionProgression GetGrindProgress(string grindId) => _grindBattlesData.GetProgress(grindId);

    /// <summary>
    /// Stores the number of wins of each expedition. Returns the expeditions that have new wins since the last call.
    /// </summary>
    public List<GrindBattlesData.NewWin> SetGrindStatistic(PlayerBattleStatistic statistic) =>
        _grindBattlesData.SetStatistic(statistic);

    /// <summary>The wins of an expedition; null if the server has not sent them.</summary>
    public PlayerBattleStatistic.Statistic GetGrindStatistic(string grindId) => _grindBattlesData.GetStatistic(grindId);

    // ---- finding missions and campaigns ----

    /// <summary>Finds a mission by its id, in all campaigns.</summary>
    public BaseMission FindMissionByName(string missionId) =>
        string.IsNullOrEmpty(missionId) ? null : _allMissions.GetValueOrDefault(missionId);

    public MapRegion FindRegion(string regionId) => MapRegions.Find(region => region.Id == regionId);

    [Unused]
    public bool IsTutorialCampaignComplete() => IsTutorialCampaignCompleted;

    /// <summary>The last campaign of the main story that the player has finished.</summary>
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
