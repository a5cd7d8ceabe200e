namespace Korvo.LocalServer;

using Korvo.Const.Battle;

/// <summary>Lets players watch their last battles again.</summary>
static class ReplayRequests
{
    const int MaxRecordings = 10;

    /// <summary>How many steps the units wait at the start of a new round, until the camera has arrived.</summary>
    const int CameraTravelSteps = 3 * Fight.StepsPerSecond;

    /// <summary>Records a battle, unless it ended before its first fight.</summary>
    public static void SaveRecording(this Turn turn, Battle battle, Side side)
    {
        if (turn.Account.IsBot || battle.Fight == null && battle.Round == 0)
            return;
        turn.Account.Recordings.Insert(0, Recording.Create(turn, battle, side));
        if (turn.Account.Recordings.Count > MaxRecordings)
            turn.Account.Recordings.RemoveRange(MaxRecordings, turn.Account.Recordings.Count - MaxRecordings);
    }

    [Request(RemoteEventName.replay_list)]
    static ReplayListCallbackModel GetReplays(Turn turn, SimpleStringDto request) =>
        new() { Battles = [.. turn.GetPlayableRecordings().Select(recording => CreateReplayInfo(turn, recording))] };

    [Request(RemoteEventName.replay_data)]
    static ReplayDataCallbackModel GetReplay(Turn turn, SimpleStringDto request)
    {
        var recording =
            turn.GetPlayableRecordings().FirstOrDefault(recording => recording.Id == request.Data)
            ?? throw new Refusal("error_no_replay");
        return new() { Updates = CreateUpdates(turn, recording) };
    }

    static IEnumerable<Recording> GetPlayableRecordings(this Turn turn) =>
        turn.Account.Recordings.Where(recording => recording.CanPlay(turn.Content));

    static BattleInviteCallbackReplay CreateReplayInfo(Turn turn, Recording recording)
    {
        var battle = recording.Replay(turn.Content).First(battle => battle.Fight != null);
        var side = battle.Sides[recording.SideIndex];
        // Copies the invitation into a record of the derived type.
        var replay = Json.Read<BattleInviteCallbackReplay>(Json.Write(new BattleView(battle, side).CreateInvite()));
        replay.Title =
            replay.Type == BattleType.LABYRINTH
                ? "activities.labyrinth"
                : turn.Content.FindMission(replay.MissionName)?.Name;
        replay.Type = BattleType.replay;
        replay.MapStr = Json.Write(replay.Map); // where the client expects the map of a replay
        replay.Map = null;
        replay.DateTime = recording.EndTime;
        replay.IsWon = recording.IsWon;
        // Shows only those heroes of the opponent who took part in the fight.
        if (battle.IsBetweenPlayers)
            replay.EnemyVisualIds =
            [
                .. battle.Grid.Units.Where(unit => unit.Team != side.Team).Select(unit => unit.Fighter.VisualId),
            ];
        return replay;
    }

    /// <summary>The messages of a replay: the fights and the new rounds, without the placement of the heroes.</summary>
    static List<string> CreateUpdates(Turn turn, Recording recording)
    {
        var texts = new List<string>();
        int round = 0;
        var shownUnits = new HashSet<string>();
        foreach (var battle in recording.Replay(turn.Content))
        {
            var view = new BattleView(battle, battle.Sides[recording.SideIndex]);
            // The client already has the invitation to the first round, from the list of replays.
            if (battle.Round != round)
                texts.Add(Json.Write(view.CreateInvite()));
            round = battle.Round;
            if (battle.Status == BattleStatus.WaitingForOpponent)
                continue;

            var snapshot = view.CreateSnapshot();
            // Only the first snapshot of a hero contains all his visual items. Later ones contain a single item,
            // because the client takes a unit without items for a monster.
            foreach (var entity in snapshot.entities)
            {
                bool isFirstSnapshot = shownUnits.Add(entity.Id);
                if (!isFirstSnapshot && entity.VisualItemsData.Count > 1)
                    entity.VisualItemsData = entity.VisualItemsData[..1];
            }

            // After the first round, the units wait until the camera has reached the next arena.
            bool isNextRoundStarting = battle.Status == BattleStatus.UpdateStart && battle.Round > 0;
            if (isNextRoundStarting)
            {
                snapshot.status = BattleStatus.Prepare;
                texts.AddRange(Enumerable.Repeat(Json.WriteWithoutDefaults(snapshot), CameraTravelSteps));
                snapshot.status = battle.Status;
            }
            texts.Add(Json.WriteWithoutDefaults(snapshot));
        }
        // The empty last message marks the result, which the client creates itself.
        texts.Add("");
        return texts;
    }
}
