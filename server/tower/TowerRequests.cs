namespace Korvo.LocalServer;

/// <summary>The battles of the tower. Only the floor after the last victory can be fought.</summary>
static class TowerRequests
{
    [Request(RemoteEventName.try_tower_start)]
    static void StartBattle(Turn turn, TryBattleStartData request)
    {
        int nextFloor = turn.Account.Info.TowerLevel;
        bool isOpen = nextFloor > 1 || turn.Account.MeetsAll(turn.Account.Limits.TowerLimits);
        turn.Require(isOpen, "error_tower_closed");
        var floor = FindFloor(turn, request.MissionId) ?? throw new Refusal("incorrect_mission");
        turn.Require(floor.Level <= nextFloor, "error_floor_locked");
        turn.Require(floor.Level == nextFloor, "error_floor_won");

        turn.SetPurpose(floor.Id).Pay(floor.Price);
        var plan = turn.Content.CreateBattlePlan(
            floor,
            turn.CreateParty(),
            turn.Account.CreateUid(),
            turn.Random.Next()
        );
        turn.StartBattle(plan, paidPrice: floor.Price, isDebug: request.Debug, isStepByStep: request.Step);
    }

    [EventHandler]
    static void OnBattleEnded(Turn turn, BattleEnded ended)
    {
        if (!ended.IsWon || ended.Result.BattleType != BattleType.TOWER)
            return;
        var floor = FindFloor(turn, ended.Result.MissionId);
        if (floor == null)
            return;

        // The client must know the next floor before it gets the result, because the result screen offers that floor.
        turn.Account.Info.TowerLevel = floor.Level + 1;
        turn.Refresh(RemoteEventName.player);

        var victory = turn.GrantBattleRewards(
            floor.PossibleItems,
            turn.Content.Tables.Floors[floor.Id].HeroExperience,
            ended.Heroes.Select(turn.GetHero)
        );
        // The result is sent after the handlers of this event.
        ended.Result.Reward = victory.Rewards;
        ended.Result.Lootbox = victory.Chest;
        ended.Result.UnitExps = victory.Experience;
        turn.Publish(new TowerFloorWon(floor.Level));
    }

    /// <summary>Starts the tower at floor 1 for games that were saved before the tower existed.</summary>
    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn) =>
        turn.Account.Info.TowerLevel = Math.Max(turn.Account.Info.TowerLevel, 1);

    static TowerMissionClientView? FindFloor(Turn turn, string id) =>
        turn.Config.TowerMissions.Find(floor => floor.Id == id);
}

public sealed record TowerFloorWon(int Floor) : DomainEvent;
