namespace Korvo.LocalServer;

/// <summary>The states of the player's missions, and the rules by which they open.</summary>
static class MissionRequests
{
    // Sends all missions again. The client requests this after it has read a new configuration, because that locks all
    // its missions. It expects no reply.
    [Request(RemoteEventName.missions_get)]
    static void RefreshMissions(Turn turn, SimpleStringDto request) =>
        turn.Refresh(RemoteEventName.missions, RemoteEventName.grind_battle_progression_list);

    [View(RemoteEventName.missions)]
    static PlayerMissionDto GetMissions(Turn turn) =>
        new() { PlayerMissions = [.. turn.Account.Missions, .. turn.Account.DailyMission.Battles] };

    /// <summary>
    /// Sends the missions whose state has changed. The battles of the daily mission are always included, because the
    /// client remembers only the last list until the player accepts the daily mission.
    /// </summary>
    static void PushMissions(Turn turn, params IEnumerable<AccountMission> missions) =>
        turn.Push(
            RemoteEventName.missions_update,
            new PlayerMissionDto { PlayerMissions = [.. missions, .. turn.Account.DailyMission.Battles] }
        );

    /// <summary>Marks a mission as won without granting its rewards, and unlocks the missions that follow.</summary>
    [GrantHandler(ItemType.MISSION)]
    static void CompleteMission(Turn turn, ShortItemDto reward)
    {
        var won = turn.UnlockMission(reward.Id); // creates its record if the player has not reached the mission
        won.Status = MissionState.Complete;
        var terms = turn.Content.Tables.MissionTerms[reward.Id];
        if (terms.ReopensAfter > 0)
            ScheduleOpening(turn, won, terms.ReopensAfter);

        var next = turn.Config.GetMission(reward.Id).NextMissions.ConvertAll(turn.UnlockMission);
        turn.Account.Progress.Stage = Math.Max(turn.Account.Progress.Stage, terms.Stage);
        PushMissions(turn, [won, .. next]);
        turn.Refresh(RemoteEventName.grind_battle_progression_list);
    }

    /// <summary>Unlocks a mission that is still locked. Some missions open only after a delay.</summary>
    public static AccountMission UnlockMission(this Turn turn, string id)
    {
        var mission = turn.Config.GetMission(id) ?? throw new ArgumentException($"The tables have no mission {id}.");
        var reached = turn.Account.Missions.Find(known => known.Tid == id);
        if (reached == null)
        {
            reached = new() { Tid = id, Type = mission.MissionType };
            turn.Account.Missions.Add(reached);
        }

        bool isLocked = reached.Status == MissionState.Close;
        bool isScheduled = reached.OpenTime != 0;
        if (!isLocked || isScheduled)
            return reached;

        int delay = turn.Content.Tables.MissionTerms[id].OpensAfter;
        if (delay > 0)
            ScheduleOpening(turn, reached, delay);
        else
            reached.Status = MissionState.Active;
        return reached;
    }

    static void ScheduleOpening(Turn turn, AccountMission mission, int seconds)
    {
        mission.OpenTime = turn.UnixNow + seconds;
        turn.Schedule(DateTimeOffset.FromUnixTimeSeconds(mission.OpenTime), OpenMission, mission.Tid);
    }

    [TimerHandler("mission_opens")]
    static void OpenMission(Turn turn, string id)
    {
        var mission = turn.Account.Missions.First(known => known.Tid == id);
        if (mission.OpenTime == 0)
            return; // The mission's event has ended.
        mission.Status = MissionState.Active;
        mission.OpenTime = 0;
        PushMissions(turn, mission);
    }
}
