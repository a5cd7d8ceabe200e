namespace Korvo.LocalServer;

/// <summary>
/// Expeditions are missions that the player can repeat. Victories unlock the next step of an expedition: a harder level
/// or, for the hardest level, a better mission.
/// </summary>
public static class ExpeditionRequests
{
    const int MaxRuns = 500;

    /// <summary>
    /// Runs automatic expeditions many times at once. Only battles with a sure victory are allowed. The reply contains
    /// the number of runs with doubled rewards.
    /// </summary>
    [Request(RemoteEventName.run_multiple_grind)]
    static MultipleGrindResponseModel RunExpeditions(Turn turn, MultipleGrindRequestModel request)
    {
        turn.Require(request.Missions is { Count: > 0 } && request.Missions.Values.All(runs => runs > 0));
        turn.Require(turn.Account.Info.IsPremiumSuper, "error_needs_super_premium");

        // Everything is paid first, so that the rewards of one run cannot pay for another one.
        var orders = request
            .Missions.Select(order =>
                (Mission: turn.EnterMission(order.Key, isAutoBattle: true, runs: order.Value), Runs: order.Value)
            )
            .ToList();
        turn.Require(orders.Sum(order => order.Runs) <= MaxRuns, Refusal.TooMuch);
        turn.Require(orders.TrueForAll(order => IsVictorySure(order.Mission)), "error_win_not_sure");

        var loot = new List<InventoryItemDto>();
        var doubled = new Dictionary<string, int>();
        foreach (var mission in orders.SelectMany(order => Enumerable.Repeat(order.Mission, order.Runs)))
        {
            var heroes = turn.Account.GetStrongestHeroes(mission);
            var victory = turn.GrantMissionVictory(mission, heroes);
            var result = BattleLifecycle.CreateResult(
                turn.Account.CreateUid(),
                BattleType.GRIND,
                mission.Id,
                isWon: true
            );
            result.Reward = victory.Rewards;
            result.Lootbox = victory.Chest;
            turn.Publish(
                new BattleEnded(result, IsWon: true, heroes.ConvertAll(hero => hero.Id)) { IsAlreadyRewarded = true }
            );
            loot.AddRange(victory.Rewards);
            if (victory.IsDoubled)
                doubled[mission.Id] = doubled.GetValueOrDefault(mission.Id) + 1;
        }

        turn.Push(
            RemoteEventName.reward,
            new RewardDto { RewardContainer = new SimpleRewardContainer { Reward = loot.MergeStacks() } }
        );
        return new() { MissionIds = doubled };

        bool IsVictorySure(MissionDTO mission) =>
            mission.GetAutoBattleProbability(turn.Account.GetSquadPower(mission)).IsSureWin();
    }

    [Request(RemoteEventName.grind_buy_resource, RepliesWithChanges = true)]
    static BuyResourceResultModel BuyResources(Turn turn, GrindBuyResourceRequestDto request)
    {
        turn.Require(request.BuyRequest is { Count: > 0 });
        var reply = new BuyResourceResultModel { SpentItems = [], AddedItems = [] };
        foreach (var order in request.BuyRequest)
        {
            var offer = turn.Config.GrindBuyResourcesMap.GetValueOrDefault(order.ResourceId ?? "");
            turn.Require(offer != null && order.Amount > 0);
            turn.Require(offer.Requirements);

            var price = offer.Price.Multiply(order.Amount);
            reply.SpentItems.AddRange(turn.SetPurpose(offer.ResourceId).Pay(price));
            reply.AddedItems.AddRange(turn.GrantBeyondLimits(ItemType.COIN.Of(offer.ResourceId, order.Amount)));
        }
        return reply;
    }

    [View(RemoteEventName.grind_battle_progression_list)]
    static PlayerBattleProgression GetExpeditionLevels(Turn turn) =>
        new()
        {
            GrindMissionProgressions =
            [
                .. turn.Config.GrindBattleProgressions.Select(place => new GrindMissionProgression
                {
                    TemplateId = place.Key,
                    IsUnlocked = turn.IsExpeditionStepOpen(place.Value[0]),
                    LevelsMissionId =
                    [
                        .. from level in place.Value.GroupBy(step => step.Difficulty)
                        let step = level.LastOrDefault(turn.IsExpeditionStepOpen, level.First())
                        select new GrindMissionInfo
                        {
                            MissionId = step.MissionId,
                            Difficulty = step.Difficulty,
                            IsUnlocked = turn.IsExpeditionStepOpen(step),
                            AutoBattle = turn.CanAutoBattle(step),
                        },
                    ],
                }),
            ],
        };

    /// <summary>
    /// Also lists expeditions without a victory, so that the client recognises the player's first victory in each of
    /// them.
    /// </summary>
    [View(RemoteEventName.grind_battle_statistic_list)]
    static PlayerBattleStatistic GetExpeditionVictories(Turn turn) =>
        new()
        {
            BattleStatistic =
            [
                .. turn.Config.GrindBattleProgressions.Keys.Select(place =>
                    turn.Account.Expeditions.Find(e => e.TemplateId == place) ?? new() { TemplateId = place }
                ),
            ],
        };

    /// <summary>Finds the expedition step of a mission; null if the mission is not part of an expedition.</summary>
    public static GrindBattleProgressionDTO? FindExpeditionStep(this Turn turn, MissionDTO mission) =>
        turn
            .Config.GrindBattleProgressions.Values.SelectMany(steps => steps)
            .FirstOrDefault(step => step.MissionId == mission.Id);

    /// <summary>Whether a step is open. On the map, the first mission stands for the whole expedition.</summary>
    public static bool IsExpeditionStepOpen(this Turn turn, GrindBattleProgressionDTO step)
    {
        long neededVictories = step.Requirements;
        string firstMission = turn.Config.GrindBattleProgressions[step.TemplateId][0].MissionId;
        return turn.Account.GetVictoryCount(step.TemplateId) >= neededVictories
            && turn.Account.GetMissionState(firstMission) != MissionState.Close;
    }

    /// <summary>Whether an automatic battle is allowed. This needs an earlier victory on this difficulty.</summary>
    public static bool CanAutoBattle(this Turn turn, GrindBattleProgressionDTO step) =>
        turn.Account.HardestWon.GetValueOrDefault(step.TemplateId) >= step.Difficulty;

    public static void RecordExpeditionWin(this Turn turn, GrindBattleProgressionDTO step)
    {
        var account = turn.Account;
        string expedition = step.TemplateId;
        account.HardestWon[expedition] = Math.Max(account.HardestWon.GetValueOrDefault(expedition), step.Difficulty);
        turn.Refresh(RemoteEventName.grind_battle_progression_list);
        RecordExpeditionBattle(turn, step, isWon: true);
    }

    /// <summary>Records defeats, too, because the client opens an expedition on the level that was fought last.</summary>
    [EventHandler]
    static void OnBattleEnded(Turn turn, BattleEnded ended)
    {
        var mission = turn.Config.GetMission(ended.Result.MissionId);
        if (!ended.IsWon && mission != null && turn.FindExpeditionStep(mission) is { } step)
            RecordExpeditionBattle(turn, step, isWon: false);
    }

    static void RecordExpeditionBattle(Turn turn, GrindBattleProgressionDTO step, bool isWon)
    {
        var expeditions = turn.Account.Expeditions;
        var statistic = expeditions.Find(known => known.TemplateId == step.TemplateId);
        if (statistic == null)
        {
            statistic = new() { TemplateId = step.TemplateId };
            expeditions.Add(statistic);
        }
        if (isWon)
            statistic.WinCount++;
        statistic.LastMissionId = step.MissionId;

        // Sends each victory separately, as a copy. The client celebrates a step only if it receives the exact number
        // of victories for it.
        var copy = new PlayerBattleStatistic.Statistic();
        copy.Set(statistic);
        turn.Push(RemoteEventName.grind_battle_statistic_list, new PlayerBattleStatistic { BattleStatistic = [copy] });
    }
}
