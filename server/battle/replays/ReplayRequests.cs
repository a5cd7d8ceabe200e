namespace Korvo.LocalServer;

using Korvo.Const.Battle;

/// <summary>Lets players watch their last battles again.</summary>
static class ReplayRequests
{
    const int MostKept = 10;

    /// <summary>
    /// For so long all stand on the field of a new round and wait, as the camera has to get there first.
    /// </summary>
    const int StepsToArrive = 3 * Fight.StepsPerSecond;

    /// <summary>Remembers a battle that has come to blows.</summary>
    public static void Keep(this Turn turn, Battle battle, Side side)
    {
        if (turn.Account.IsBot || battle.Fight == null && battle.Round == 0)
            return;
        turn.Account.Recordings.Insert(0, Recording.Of(turn, battle, side));
        if (turn.Account.Recordings.Count > MostKept)
            turn.Account.Recordings.RemoveRange(MostKept, turn.Account.Recordings.Count - MostKept);
    }

    [Request(RemoteEventName.replay_list)]
    static ReplayListCallbackModel List(Turn turn, SimpleStringDto request) =>
        new() { Battles = [.. turn.Watchable().Select(recording => Describe(turn, recording))] };

    [Request(RemoteEventName.replay_data)]
    static ReplayDataCallbackModel Play(Turn turn, SimpleStringDto request)
    {
        var recording =
            turn.Watchable().FirstOrDefault(recording => recording.Id == request.Data)
            ?? throw new Refusal("error_no_replay");
        return new() { Updates = Play(turn, recording) };
    }

    static IEnumerable<Recording> Watchable(this Turn turn) =>
        turn.Account.Recordings.Where(recording => recording.Rules == Recording.RulesOf(turn.Content));

    static BattleInviteCallbackReplay Describe(Turn turn, Recording recording)
    {
        var battle = recording.Replay(turn.Content).First(battle => battle.Fight != null);
        var side = battle.Sides[recording.Side];
        var replay = Json.Read<BattleInviteCallbackReplay>(Json.Write(new BattleView(battle, side).Invite()));
        replay.Title =
            replay.Type == BattleType.LABYRINTH
                ? "activities.labyrinth"
                : turn.Content.FindMission(replay.MissionName)?.Name;
        replay.Type = BattleType.replay;
        replay.MapStr = Json.Write(replay.Map);
        replay.Map = null;
        replay.DateTime = recording.Milliseconds;
        replay.IsWon = recording.IsWon;
        // Of another player's heroes those count whom he has led into the fight.
        if (battle.IsBetweenPlayers)
            replay.EnemyVisualIds =
            [
                .. battle.Field.All.Where(who => who.Team != side.Team).Select(who => who.Fighter.VisualId),
            ];
        return replay;
    }

    /// <summary>The fights and the new rounds. Of the preparations between them only the outcome is shown.</summary>
    static List<string> Play(Turn turn, Recording recording)
    {
        var texts = new List<string>();
        var round = 0;
        var known = new HashSet<string>();
        foreach (var battle in recording.Replay(turn.Content))
        {
            var view = new BattleView(battle, battle.Sides[recording.Side]);
            if (battle.Round != round)
                texts.Add(Json.Write(view.Invite()));
            round = battle.Round;
            if (battle.Status == BattleStatus.WaitingForOpponent)
                continue;
            var snapshot = view.Snapshot();
            // The first snapshot with somebody tells all that he wears. Later ones need one piece, by which the client knows a
            // hero from a monster.
            foreach (var entity in snapshot.entities)
                if (!known.Add(entity.Id) && entity.VisualItemsData.Count > 1)
                    entity.VisualItemsData = entity.VisualItemsData[..1];
            if (battle.Status == BattleStatus.UpdateStart && battle.Round > 0)
            {
                snapshot.status = BattleStatus.Prepare;
                texts.AddRange(Enumerable.Repeat(Json.WriteBriefly(snapshot), StepsToArrive));
                snapshot.status = battle.Status;
            }
            texts.Add(Json.WriteBriefly(snapshot));
        }
        // The client makes up a result in place of the last text.
        texts.Add("");
        return texts;
    }
}
