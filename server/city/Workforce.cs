namespace Korvo.LocalServer;

/// <summary>
/// Who works where, and how much each building gets done with them. How far he has come as a builder helps a worker
/// everywhere. What he adds in a trade, by birth, skill and tools, is his characteristic for it. It counts where that
/// trade is asked for, as a modifier without an end, because client and server add up workers by their modifiers.
/// </summary>
public static class Workforce
{
    /// <summary>A worker settles in for so long before he can be moved again.</summary>
    const int SettlingSeconds = 10;

    [View(RemoteEventName.player_state_workers)]
    static List<AccountWorkerModel> Workers(Turn turn) => turn.Account.Workers;

    [View(RemoteEventName.player_state_buildings_effectiveness)]
    static Dictionary<string, int> Efficiency(Turn turn) =>
        (
            from house in turn.Account.Houses
            let type = turn.Config.GetHouseConfig(house.ID)?.Type
            where type != null
            select (type, house.CraftEffective)
        ).ToDictionary();

    /// <summary>
    /// Brings each building's <c>CraftEffective</c> up to date. For whoever has changed a level, a master or a worker.
    /// </summary>
    public static void RecountEfficiency(this Turn turn)
    {
        var account = turn.Account;
        var config = turn.Config;
        foreach (var worker in account.Workers)
            if (config.GetModifierConfig(WorkEfficiency.TradeModifier(worker.TemplateId)) is { } trade)
                turn.SetPermanentModifier(trade, AddedByTrade(worker));
        var economy = account.Economy;
        foreach (var house in account.Houses)
        {
            if (config.GetHouseConfig(house.ID) is not { } level)
                continue;
            int before = house.CraftEffective;
            house.CraftEffective =
                level.CraftEffective
                + WorkEfficiency.OfMaster(config.GetBuildingMaster(level.Type, account.MasterLevel(level.Type) ?? 0))
                + account
                    .WorkersIn(level.Type)
                    .Sum(worker =>
                        WorkEfficiency.OfWorker(
                            economy,
                            worker.TemplateId,
                            WorkEfficiency.OfSkills(config, worker) ?? 0
                        )
                    );
            if (house.CraftEffective == before)
                continue;
            turn.Announce(new EfficiencyChanged(level.Type, before));
            turn.Refresh(
                RemoteEventName.player_state_buildings_effectiveness,
                RemoteEventName.player_state_craft_slots
            );
        }
    }

    /// <summary>
    /// Lets those who work in a building learn from what is made there, as far as the school has taught them.
    /// </summary>
    public static void TrainWorkers(this Turn turn, string building, int experience)
    {
        var trade = TradeIn(building);
        foreach (var worker in turn.Account.WorkersIn(building))
        {
            foreach (var skill in worker.Parameters)
                if (skill.WorkerParamType == trade || skill.WorkerParamType == WorkerParamType.General)
                    Learn(turn, worker, skill, experience);
            worker.CalculateParameters = turn.WorkerParameters(worker, worker.Equip);
            turn.Refresh(RemoteEventName.player_state_workers);
        }
        turn.RecountEfficiency();
    }

    static WorkerParamType TradeIn(string building) =>
        building switch
        {
            HousesConst.FORGE_HOUSE or HousesConst.MINE_HOUSE => WorkerParamType.Smith,
            HousesConst.LABORATORY_HOUSE => WorkerParamType.Alchemist,
            _ => WorkerParamType.General,
        };

    /// <summary>Whoever is free is shown at his best.</summary>
    static float AddedByTrade(AccountWorkerModel worker)
    {
        return string.IsNullOrEmpty(worker.WorkBuildId)
            ? Enum.GetValues<WorkerParamType>().Max(In)
            : In(TradeIn(worker.WorkBuildId));

        float In(WorkerParamType trade) =>
            worker.CalculateParameters.Find(x => x.Id == WorkEfficiency.TradeCharacteristic(trade))?.Value ?? 0;
    }

    static void Learn(Turn turn, AccountWorkerModel worker, AccountWorkerParamModel skill, int experience)
    {
        skill.Exp += experience;
        int highest = turn.Account.Limits.WorkerMaxLevelLimit;
        while (Next() is { } next && skill.Exp >= next.ExpNeeded && skill.Level < highest)
        {
            skill.Level = next.Level;
            skill.Exp -= next.ExpNeeded;
        }
        skill.Exp = Math.Min(skill.Exp, Next()?.ExpNeeded ?? 0);

        WorkerLevelParamTemplateModel Next() => WorkEfficiency.SkillLevel(turn.Config, worker, skill.Level + 1);
    }

    /// <summary>Gives a worker a place in a building. A request that names none sets him free.</summary>
    [Request(RemoteEventName.worket_set)]
    static void Move(Turn turn, WorkerSlotModel request)
    {
        // The client has moved him already; after a refusal only the whole state puts him back.
        turn.Refresh(RemoteEventName.player);
        var worker =
            turn.Account.Workers.Find(worker => worker.Id == request.WorkerId)
            ?? throw new Refusal("error_no_such_worker");
        string building = request.HouseType ?? "";
        if (building == (worker.WorkBuildId ?? ""))
            return;
        turn.Require(worker.CooldownTimeEnd - 1 <= turn.UnixNow, "error_worker_settling");
        if (building != "")
        {
            var level = turn.Config.GetHouseConfig(turn.Account.House(building)?.ID ?? "");
            turn.Require(
                level is { IsCraftAvailable: true } && turn.Account.WorkersIn(building).Count() < level.SlotLimit,
                "error_no_place_for_worker"
            );
        }
        worker.WorkBuildId = building;
        worker.CooldownTimeEnd = building == "" ? 0 : turn.UnixNow + SettlingSeconds;
        worker.MaxCooldownTime = SettlingSeconds;
        turn.RecountEfficiency();
    }

    [GrantHandler(ItemType.WORK)]
    static void Hire(Turn turn, ShortItemDto reward)
    {
        var template =
            turn.Config.GetWorkerConfig(reward.Id)
            ?? throw new ArgumentException($"The tables have no worker {reward.Id}.");
        if (turn.Account.Workers.Exists(worker => worker.TemplateId == reward.Id))
            return;
        turn.Account.Workers.Add(AccountWorkerModel.Beginner(template));
        turn.RecountEfficiency();
        turn.Refresh(RemoteEventName.player);
        turn.Push(
            RemoteEventName.reward,
            new RewardDto
            {
                RewardContainer = new WorkerRewardContainer
                {
                    WorkerId = template.Id,
                    TemplateId = template.Id,
                    Reward = [],
                },
            }
        );
    }

    /// <summary>The tables may have changed while the player was away.</summary>
    [EventHandler]
    static void CatchUp(Turn turn, PlayerArrived arrived)
    {
        foreach (var worker in turn.Account.Workers)
            worker.CalculateParameters = turn.WorkerParameters(worker, worker.Equip);
        turn.RecountEfficiency();
    }

    /// <summary>
    /// The client checks the buildings' numbers as soon as it hears of the modifiers, so they must be there first.
    /// </summary>
    [EventHandler]
    static void FollowModifiers(Turn turn, ModifiersChanged changed)
    {
        turn.RecountEfficiency();
        turn.Refresh(RemoteEventName.player);
    }
}

/// <summary>A building's <c>CraftEffective</c> has changed.</summary>
/// <param name="Before">What held until now, for work that has gone on at the old speed.</param>
public sealed record EfficiencyChanged(string Building, int Before) : DomainEvent;
