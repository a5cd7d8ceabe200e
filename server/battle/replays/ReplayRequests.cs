namespace Korvo.LocalServer;

using Korvo.Const.Battle;

/// <summary>Lets players watch their last battles again.</summary>
static class ReplayRequests
{
    const int MostKept = 10;

    /// <summary>How many steps the units wait at the start of a new round, until the camera has arrived.</summary>
    const int StepsToArrive = 3 * Fight.StepsPerSecond;

    /// <summary>Records a battle, unless it ended before its first fight.</summary>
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
        // Shows only those heroes of the opponent who took part in the fight.
        if (battle.IsBetweenPlayers)
            replay.EnemyVisualIds =
            [
                .. battle.Field.All.Where(who => who.Team != side.Team).Select(who => who.Fighter.VisualId),
            ];
        return replay;
    }

    /// <summary>The messages of a replay: the fights and the new rounds, without the placement of the heroes.</summary>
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
            // Only the first snapshot of a hero contains all his visual items. Later ones contain one of them, because
            // the client takes a unit without items for a monster.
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
        // The last message stands for the result, which the client creates itself.
        texts.Add("");
        return texts;
    }
}
