namespace Korvo.Game.Player;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Protocol;

/// <summary>The floors of the tower, and how far the player has climbed.</summary>
[DataRoot("TowerStorage")]
public sealed class TowerStorage : IDisposable
{
    readonly TowerMissionData.Factory _missionFactory;
    readonly DynamicConfig _dynamicConfig;
    readonly PlayerAccountInfo _playerAccountInfo;
    readonly SpecialReactiveProperty<EnvironmentType> _realmType;

    /// <summary>Whether all floors are shown. Testers can set this, but it has no effect in production.</summary>
    bool _isNeedShowAllMissions;

    public TowerStorage(
        TowerMissionData.Factory missionFactory,
        DynamicConfig dynamicConfig,
        PlayerAccountInfo playerAccountInfo,
        SpecialReactiveProperty<EnvironmentType> realmType
    )
    {
        _missionFactory = missionFactory;
        _dynamicConfig = dynamicConfig;
        _playerAccountInfo = playerAccountInfo;
        _realmType = realmType;
        dynamicConfig.OnDataUpdated += Rebuild;
        Rebuild();
    }

    /// <summary>All floors, from the ground up.</summary>
    public List<TowerMissionData> AllMissionList { get; } = [];

    // The images below the first floor and above the last one.
    public string Foot => "tower_foot";
    public string Roof => "tower_roof";

    /// <summary>The number of the floor that the player has reached.</summary>
    public int LastFloor => Math.Min(_playerAccountInfo.TowerLevel, AllMissionList.Count);

    /// <summary>Whether the player has reached the top floor, or has already won there.</summary>
    public bool IsLastLevelActive => _playerAccountInfo.TowerLevel >= AllMissionList.Count;

    /// <summary>
    /// The floors from the last defeated boss up to the next boss. If all floors are won, only the top floor.
    /// </summary>
    public List<TowerMissionData> MissionList
    {
        get
        {
            bool isProduction = _realmType.Value == EnvironmentType.prod;
            if (_isNeedShowAllMissions && !isProduction)
                return AllMissionList;

            int start = 0;
            int end = -1;
            foreach (var (index, floor) in AllMissionList.Index())
            {
                if (floor.IsMissionComplete)
                {
                    if (floor.IsBossFight)
                        start = index;
                    continue;
                }

                end = index;
                if (floor.IsBossFight)
                    break;
            }
            return end >= 0 ? AllMissionList[start..(end + 1)] : [.. AllMissionList.TakeLast(1)];
        }
    }

    /// <summary>Whether there are no floors above those that are shown. The screen then announces new ones.</summary>
    public bool IsLastLevelVisible()
    {
        var shownFloors = MissionList;
        return shownFloors.Count == 0 || shownFloors[^1] == AllMissionList[^1];
    }

    /// <summary>
    /// Finds one of the shown floors by its mission. They always include the floor of the last battle.
    /// </summary>
    public TowerMissionData FindMission(string missionId) => MissionList.Find(floor => floor.MissionId == missionId);

    public void ToggleTowerMissions() => _isNeedShowAllMissions = !_isNeedShowAllMissions;

    public void Dispose() => _dynamicConfig.OnDataUpdated -= Rebuild;

    void Rebuild()
    {
        AllMissionList.Clear();
        AllMissionList.AddRange(_dynamicConfig.TowerMissions.Select(_missionFactory.Create));
    }
}
