namespace Korvo.Game.Player;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.GrindBattles;
using Korvo.Settings.Content;

/// <summary>A chain of missions with one story and one map.</summary>
public sealed class Campaign
{
    readonly List<BaseMission> _missions = [];
    readonly List<BaseMission> _missionsWithoutGrinds = [];
    readonly List<MissionLink> _missionsLinks = [];

    /// <summary>The look of the campaign.</summary>
    readonly CampaignConfig _campaignClientConfig;

    /// <summary>The server's record of the campaign.</summary>
    readonly BattleCampaignClientView _campaignConfig;
    readonly Func<MissionDTO, BaseMission> _createMission;
    readonly GrindBattlesStorage _grindBattlesStorage;
    readonly SpecialReactiveProperty<EnvironmentType> _realmType;

    public Campaign(
        BattleCampaignClientView config,
        PVEMission.PVEMissionFactory pveMission,
        PVEBossMission.PVEBossMissionFactory pveBossMission,
        GrindMission.GrindMissionFactory grindMission,
        RaidMission.RaidMissionFactory raidMission,
        SpecialReactiveProperty<ClientConfigs> clientConfigs,
        GrindBattlesStorage grindBattlesStorage,
        SpecialReactiveProperty<EnvironmentType> realmType
    )
    {
        _campaignConfig = config;
        _grindBattlesStorage = grindBattlesStorage;
        _realmType = realmType;
        _createMission = record =>
            record.MissionType switch
            {
                MissionTypes.PVE
                or MissionTypes.EVENT_MISSION
                or MissionTypes.DAILY_SIDE
                or MissionTypes.DAILY_MISSION
                or MissionTypes.DAILY_MISSION_BOSS => pveMission.Create(record),
                MissionTypes.PVE_BOSS or MissionTypes.EVENT_MISSION_BOSS => pveBossMission.Create(record),
                MissionTypes.RAID => raidMission.Create(record),
                MissionTypes.GRIND => grindMission.Create(record),
                _ => null,
            };

        var clientCampaigns = clientConfigs.Value.CampaignsConfig;
        if (!clientCampaigns.TryGetCampaign(Id ?? "", out _campaignClientConfig))
            clientCampaigns.TryGetCampaign("default", out _campaignClientConfig);
        _campaignClientConfig ??= new();

        CreateMissions(config.MissionInfos);
    }

    public string Id => _campaignConfig.Id;
    public int SortOrder => _campaignConfig.SortOrder;

    /// <summary>Always the same. A campaign that cannot be played yet is <see cref="ComingSoon"/>.</summary>
    public string Status => "Active";
    public string Name => Localization.Text(_campaignClientConfig.Name);

    /// <summary>The key of the description. Templates translate it.</summary>
    public string Description => _campaignClientConfig.Description;
    public List<MapBackground> UsedImages => _campaignClientConfig.MapImages;
    public ContentReference MapFx => _campaignClientConfig.MapFx;
    public Color MapBackgroundColor => _campaignClientConfig.MapBackgroundColor;
    public float MapWidth => _campaignClientConfig.MapWidth;
    public MapLinesSettings LinesSettings => _campaignClientConfig.MapLinesSettings;

    /// <summary>
    /// Whether the campaign is announced, but cannot be played yet. Developers' realms already show its missions.
    /// </summary>
    public bool ComingSoon =>
        _campaignConfig.ComingSoon && _realmType.Value is EnvironmentType.qa or EnvironmentType.prod;
    public bool HasMissions => Missions.Count > 0;
    public CampaignWaysData CampaignWays => ComingSoon ? null : _campaignClientConfig.CampaignWays;
    public List<BaseMission> Missions => ComingSoon ? [] : _missions;

    /// <summary>
    /// The missions that have a marker on the map. All levels of an expedition share the marker of the first one.
    /// </summary>
    public List<BaseMission> MissionsWithoutGrinds => ComingSoon ? [] : _missionsWithoutGrinds;
    public List<MissionLink> MissionsLinks => ComingSoon ? [] : _missionsLinks;

    /// <summary>Adds missions: all of them at first, and later new daily ones.</summary>
    public void CreateMissions(List<MissionDTO> records)
    {
        var missions = (records ?? []).Where(record => record.Id != null).Select(_createMission);
        foreach (var mission in missions.Where(mission => mission != null))
        {
            if (_campaignClientConfig.CampaignWays?.TryGetMissionCoords(mission.ID, out var position) == true)
                mission.SetPosition(position);

            if (mission is not GrindMission grind)
            {
                _missionsWithoutGrinds.Add(mission);
            }
            else if (_grindBattlesStorage.IsFirstGrind(mission.ID, out string grindId))
            {
                // The first level of an expedition is the marker of the whole expedition on the map.
                grind.MakeRootGrind(grindId);
                _missionsWithoutGrinds.Add(mission);
            }

            _missions.Add(mission);
        }

        UpdateMissionsLink();
    }

    /// <summary>Stores each mission's predecessor, and creates the lines between missions on the map.</summary>
    public void UpdateMissionsLink()
    {
        _missionsLinks.Clear();
        foreach (var mission in _missionsWithoutGrinds)
        foreach (string nextId in mission.NextMissionsId ?? [])
        {
            var next = _missionsWithoutGrinds.Find(other => other.ID == nextId);
            if (next == null)
                continue;

            next.PreviousMission = mission;
            // A link is a straight line. The curved paths already lead to the missions that lie on them.
            bool liesOnPath = CampaignWays?.TryGetMissionCoords(nextId, out _) == true;
            if (!liesOnPath)
                _missionsLinks.Add(new(mission.Position, next.Position, next.State == MissionState.Close));
        }
    }

    /// <param name="clearLinks">
    /// If true, also updates the links between the remaining missions. Not needed before <see cref="CreateMissions"/>.
    /// </param>
    public void DeleteDailyMissions(bool clearLinks)
    {
        _missions.RemoveAll(mission => mission.IsDaily);
        _missionsWithoutGrinds.RemoveAll(mission => mission.IsDaily);
        if (clearLinks)
            UpdateMissionsLink();
    }

    public BaseMission GetMission(string missionId) => _missions.Find(mission => mission.ID == missionId);

    /// <summary>
    /// The last mission of the campaign. An announced campaign has none, even where its missions are already shown.
    /// </summary>
    public BaseMission GetFinishMissionInCampaign() =>
        _campaignConfig.ComingSoon ? null : _missions.Find(mission => mission.IsLastMission);

    /// <summary>The last mission that is not closed. If all missions are closed, the first one.</summary>
    public BaseMission GetLastMission() => GetLastMissionRecursive(GetFinishMissionInCampaign());

    /// <summary>
    /// Goes back from a mission to the nearest one that is not closed. If all are closed, returns the first mission of
    /// the chain.
    /// </summary>
    public BaseMission GetLastMissionRecursive(BaseMission mission)
    {
        // Prevents an endless loop if closed missions link to each other.
        var visited = new HashSet<BaseMission>();
        while (
            mission is { State: MissionState.Close }
            && visited.Add(mission)
            && GetMission(mission.PreviousMissionId) is { } previous
        )
            mission = previous;
        return mission;
    }

    /// <summary>The id of the mission to select after a battle; empty if there is none.</summary>
    [Unused]
    public string GetMissionToSelect(string lastMissionId) =>
        GetMission(lastMissionId) switch
        {
            (PVEMission or PVEBossMission) and { State: MissionState.Complete } won =>
                won.NextMissionsId?.FirstOrDefault() ?? "",
            PVEMission or PVEBossMission or GrindMission => lastMissionId,
            _ => "",
        };

    public sealed class Factory : Factory<BattleCampaignClientView, Campaign>;
}
