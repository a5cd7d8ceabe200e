namespace Korvo.LocalServer;

/// <summary>Starts the battles on the map, and decides automatic battles, which are not simulated.</summary>
static class MissionBattleRequests
{
    [Request(RemoteEventName.try_battle_start)]
    static void StartBattle(Turn turn, TryBattleStartData request)
    {
        var mission = turn.EnterMission(request.MissionId, isAutoBattle: false);
        var plan = turn.Content.CreateBattlePlan(
            mission,
            turn.CreateParty(mission.DeckSizeUnit),
            turn.Account.CreateUid(),
            turn.Random.Next()
        );
        turn.StartBattle(plan, paidPrice: mission.Price, isDebug: request.Debug, isStepByStep: request.Step);
    }

    [Request(RemoteEventName.run_auto_battle)]
    static void RunAutoBattle(Turn turn, TryAutoBattleStartData request)
    {
        var mission = turn.EnterMission(request.MissionId, isAutoBattle: true);
        bool isWon = turn.RollAutoBattleVictory(mission);
        // Only expeditions have automatic battles.
        var result = BattleLifecycle.CreateResult(turn.Account.CreateUid(), BattleType.GRIND, mission.Id, isWon);
        result.IsAutoBattle = true;

        // The result is sent at the end of the turn, when the handlers of this event have added the rewards.
        var heroes = turn.Account.GetStrongestHeroes(mission).ConvertAll(hero => hero.Id);
        turn.Publish(new BattleEnded(result, isWon, heroes));
        turn.Push(RemoteEventName.battle_result, result);
        if (isWon)
            turn.RememberVictory(result, canClientShowIt: true); // in case the result gets lost
    }

    [EventHandler]
    static void OnBattleEnded(Turn turn, BattleEnded ended)
    {
        bool isMission =
            ended.Result.BattleType
            is BattleType.PVE
                or BattleType.GRIND
                or BattleType.EVENT
                or BattleType.DAILY
                or BattleType.SMALL_QUEST;
        if (!ended.IsWon || !isMission || ended.IsAlreadyRewarded)
            return;
        var mission = turn.Content.FindMission(ended.Result.MissionId);
        if (mission == null)
            return;

        var victory = turn.GrantMissionVictory(mission, ended.Heroes.Select(turn.GetHero));
        // The result is sent after the handlers of this event.
        ended.Result.Reward = victory.Rewards;
        ended.Result.Lootbox = victory.Chest;
        ended.Result.UnitExps = victory.Experience;
        ended.Result.IsDoubleRewards = victory.IsDoubled;
    }
}
