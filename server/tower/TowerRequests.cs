namespace Korvo.LocalServer;

/// <summary>The battles of the tower. Only the floor after the last victory can be fought.</summary>
static class TowerRequests
{
    [Request(RemoteEventName.try_tower_start)]
    static void Start(Turn turn, TryBattleStartData request)
    {
        int reached = turn.Account.Info.TowerLevel;
        turn.Require(reached > 1 || turn.Account.MeetsAll(turn.Account.Limits.TowerLimits), "error_tower_closed");
        var floor = Floor(turn, request.MissionId) ?? throw new Refusal("incorrect_mission");
        turn.Require(floor.Level <= reached, "error_floor_locked");
        turn.Require(floor.Level == reached, "error_floor_won");
        turn.SetPurpose(floor.Id).Pay(floor.Price);
        var plan = turn.Content.PlanOf(floor, turn.PartyOf(), turn.Account.NewUid(), turn.Random.Next());
        turn.BeginBattle(plan, floor.Price, request.Debug, request.Step);
    }

    [EventHandler]
    static void Climb(Turn turn, BattleEnded ended)
    {
        if (
            !ended.IsWon
            || ended.Result.BattleType != BattleType.TOWER
            || Floor(turn, ended.Result.MissionId) is not { } floor
        )
            return;
        // The client must know the next floor before it gets the result, because the result screen offers that floor.
        turn.Account.Info.TowerLevel = floor.Level + 1;
        turn.Refresh(RemoteEventName.player);
        var spoils = turn.TakeSpoils(
            floor.PossibleItems,
            turn.Content.Rules.Floors[floor.Id].HeroExperience,
            ended.Heroes.Select(turn.Hero)
        );
        ended.Result.Reward = spoils.Rewards;
        ended.Result.Lootbox = spoils.Chest;
        ended.Result.UnitExps = spoils.Experience;
        turn.Announce(new FloorWon(floor.Level));
    }

    /// <summary>Starts the tower at floor 1 for games that were saved before the tower existed.</summary>
    [EventHandler]
    static void SetUp(Turn turn, PlayerArrived arrived) =>
        turn.Account.Info.TowerLevel = Math.Max(turn.Account.Info.TowerLevel, 1);

    static TowerMissionClientView? Floor(Turn turn, string id) =>
        turn.Config.TowerMissions.Find(floor => floor.Id == id);
}

public sealed record FloorWon(int Floor) : DomainEvent;
