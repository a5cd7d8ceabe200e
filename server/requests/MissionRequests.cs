namespace Korvo.LocalServer;

/// <summary>Which missions are open, and which expeditions at which difficulties.</summary>
static class MissionRequests
{
    // Sent after each configuration, which closes all missions in the client. No reply is awaited.
    [Request(RemoteEventName.missions_get)]
    static void Get(Turn turn, SimpleStringDto request) => turn.Refresh(RemoteEventName.missions);

    [View(RemoteEventName.missions)]
    static PlayerMissionDto Missions(Turn turn) => new() { PlayerMissions = turn.Account.Missions };

    [View(RemoteEventName.grind_battle_progression_list)]
    static PlayerBattleProgression Expeditions(Turn turn) => new()
    {
        GrindMissionProgressions =
        [
            .. turn.Config.GrindBattleProgressions.Select(place => new GrindMissionProgression
            {
                TemplateId = place.Key,
                IsUnlocked = true,
                LevelsMissionId =
                [
                    .. place.Value.Where(step => step.Type == UpgradeBattleType.DifficultyUp).Select(step => new GrindMissionInfo
                    {
                        MissionId = step.MissionId,
                        IsUnlocked = turn.Account.Victories(place.Key) >= step.Requirements,
                        Difficulty = step.Difficulty,
                    }),
                ],
            }),
        ],
    };

    /// <summary>Names every place, so that the client can tell a first victory from a first message.</summary>
    [View(RemoteEventName.grind_battle_statistic_list)]
    static PlayerBattleStatistic Victories(Turn turn) => new()
    {
        BattleStatistic =
        [
            .. turn.Config.GrindBattleProgressions.Keys.Select(place =>
                turn.Account.Expeditions.Find(e => e.TemplateId == place) ?? new() { TemplateId = place }),
        ],
    };

    /// <summary>The mission counts as won, without its rewards, and those that follow it open.</summary>
    [Gives(ItemType.MISSION)]
    static void Complete(Turn turn, ShortItemDto reward)
    {
        Reach(turn, reward.Id).Status = MissionState.Complete;
        turn.Config.GetMission(reward.Id).NextMissions.ForEach(next => Reach(turn, next));
        turn.Refresh(RemoteEventName.missions);
    }

    static AccountMission Reach(Turn turn, string id)
    {
        var mission = turn.Config.GetMission(id) ?? throw new ArgumentException($"The tables have no mission {id}.");
        if (turn.Account.Missions.Find(known => known.Tid == id) is not { } reached)
            turn.Account.Missions.Add(reached = new() { Tid = id, Type = mission.MissionType, Status = MissionState.Active, OpenTime = turn.UnixNow });
        return reached;
    }
}
