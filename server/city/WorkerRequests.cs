namespace Korvo.LocalServer;

/// <summary>
/// Assigns workers to buildings, and calculates the buildings' efficiency. A worker's general skill helps in every
/// building. His bonus for a trade such as smithing comes from his talent, skill and tools, and helps only in buildings
/// of this trade. It is stored as a permanent modifier, because client and server calculate the efficiency from
/// modifiers.
/// </summary>
public static class WorkerRequests
{
    /// <summary>How long a worker must stay in a building before he can be moved again.</summary>
    const int MoveCooldownSeconds = 10;

    /// <summary>
    /// The client knows the server's time only to the second, and may move a worker this many seconds too early.
    /// </summary>
    const int ClockToleranceSeconds = 1;

    [View(RemoteEventName.player_state_workers)]
    static List<AccountWorkerModel> GetWorkers(Turn turn) => turn.Account.Workers;

    [View(RemoteEventName.player_state_buildings_effectiveness)]
    static Dictionary<string, int> GetBuildingEfficiencies(Turn turn) =>
        (
            from house in turn.Account.Houses
            let type = turn.Config.GetHouseConfig(house.ID)?.Type
            where type != null
            select (type, house.CraftEffective)
        ).ToDictionary();

    /// <summary>
    /// Updates the efficiency of all buildings. Must be called after a change of a level, a master or a worker.
    /// </summary>
    public static void RecalculateEfficiency(this Turn turn)
    {
        var account = turn.Account;
        var config = turn.Config;
        foreach (var worker in account.Workers)
        {
            var modifier = config.GetModifierConfig(EfficiencyRules.GetProfessionModifierId(worker.TemplateId));
            if (modifier != null)
                turn.SetPermanentModifier(modifier, GetProfessionBonus(worker));
        }

        var modifiers = account.CurrentModifiers;
        foreach (var house in account.Houses)
        {
            var level = config.GetHouseConfig(house.ID);
            if (level == null)
                continue;

            var master = config.GetBuildingMaster(level.Type, account.GetMasterLevel(level.Type) ?? 0);
            int masterEfficiency = EfficiencyRules.GetMasterEfficiency(master);
            int workerEfficiency = account.GetWorkers(level.Type).Sum(GetWorkerEfficiency);
            int efficiencyBefore = house.CraftEffective;
            house.CraftEffective = level.CraftEffective + masterEfficiency + workerEfficiency;
            if (house.CraftEffective == efficiencyBefore)
                continue;

            turn.Publish(new EfficiencyChanged(level.Type, efficiencyBefore));
            turn.Refresh(
                RemoteEventName.player_state_buildings_effectiveness,
                RemoteEventName.player_state_craft_slots
            );
        }

        int GetWorkerEfficiency(AccountWorkerModel worker)
        {
            int skillEfficiency = EfficiencyRules.GetSkillEfficiency(config, worker) ?? 0;
            return EfficiencyRules.GetWorkerEfficiency(modifiers, worker.TemplateId, skillEfficiency);
        }
    }

    /// <summary>Gives the workers of a building experience for a craft, up to their current maximum level.</summary>
    public static void TrainWorkers(this Turn turn, string buildingType, int experience)
    {
        var profession = GetProfession(buildingType);
        foreach (var worker in turn.Account.GetWorkers(buildingType))
        {
            foreach (var skill in worker.Parameters)
            {
                if (skill.WorkerParamType == profession || skill.WorkerParamType == WorkerParamType.General)
                    AddSkillExperience(turn, worker, skill, experience);
            }
            worker.CalculateParameters = turn.CalculateWorkerParameters(worker, worker.Equip);
            turn.Refresh(RemoteEventName.player_state_workers);
        }
        turn.RecalculateEfficiency();
    }

    static WorkerParamType GetProfession(string buildingType) =>
        buildingType switch
        {
            HousesConst.FORGE_HOUSE or HousesConst.MINE_HOUSE => WorkerParamType.Smith,
            HousesConst.LABORATORY_HOUSE => WorkerParamType.Alchemist,
            _ => WorkerParamType.General,
        };

    /// <summary>A worker's bonus for the profession of his building, or his highest bonus if he has no building.</summary>
    static float GetProfessionBonus(AccountWorkerModel worker)
    {
        return string.IsNullOrEmpty(worker.WorkBuildId)
            ? Enum.GetValues<WorkerParamType>().Max(GetBonus)
            : GetBonus(GetProfession(worker.WorkBuildId));

        float GetBonus(WorkerParamType profession) =>
            worker
                .CalculateParameters.Find(x => x.Id == EfficiencyRules.GetProfessionCharacteristicId(profession))
                ?.Value
            ?? 0;
    }

    static void AddSkillExperience(Turn turn, AccountWorkerModel worker, AccountWorkerParamModel skill, int experience)
    {
        skill.Exp += experience;
        int maxLevel = turn.Account.Limits.WorkerMaxLevelLimit;
        while (FindNextLevel() is { } next && skill.Exp >= next.ExpNeeded && skill.Level < maxLevel)
        {
            skill.Level = next.Level;
            skill.Exp -= next.ExpNeeded;
        }

        // At the maximum level, a worker collects only as much experience as the next level needs.
        skill.Exp = Math.Min(skill.Exp, FindNextLevel()?.ExpNeeded ?? 0);

        WorkerLevelParamTemplateModel FindNextLevel() =>
            EfficiencyRules.FindSkillLevel(turn.Config, worker, skill.Level + 1);
    }

    /// <summary>Moves a worker to a building, or takes him out of his building if the request names none.</summary>
    [Request(RemoteEventName.worket_set)]
    static void AssignWorker(Turn turn, WorkerSlotModel request)
    {
        // The client has already moved the worker. After a refusal, it needs the whole state to move him back.
        turn.Refresh(RemoteEventName.player);
        var worker =
            turn.Account.Workers.Find(worker => worker.Id == request.WorkerId)
            ?? throw new Refusal("error_no_such_worker");
        string building = request.HouseType ?? "";
        if (building == (worker.WorkBuildId ?? ""))
            return;

        turn.Require(worker.CooldownTimeEnd - ClockToleranceSeconds <= turn.UnixNow, "error_worker_settling");
        if (building != "")
        {
            var level = turn.Config.GetHouseConfig(turn.Account.FindHouse(building)?.ID ?? "");
            turn.Require(
                level is { IsCraftAvailable: true } && turn.Account.GetWorkers(building).Count() < level.SlotLimit,
                "error_no_place_for_worker"
            );
        }

        worker.WorkBuildId = building;
        worker.CooldownTimeEnd = building == "" ? 0 : turn.UnixNow + MoveCooldownSeconds;
        worker.MaxCooldownTime = MoveCooldownSeconds;
        turn.RecalculateEfficiency();
    }

    [GrantHandler(ItemType.WORK)]
    static void GrantWorker(Turn turn, ShortItemDto reward)
    {
        var template =
            turn.Config.GetWorkerConfig(reward.Id)
            ?? throw new ArgumentException($"The tables have no worker {reward.Id}.");
        if (turn.Account.Workers.Exists(worker => worker.TemplateId == reward.Id))
            return;

        var worker = AccountWorkerModel.CreateBeginner(template);
        turn.Account.Workers.Add(worker);
        turn.RecalculateEfficiency();
        turn.Refresh(RemoteEventName.player);
        turn.Push(
            RemoteEventName.reward,
            new RewardDto
            {
                RewardContainer = new WorkerRewardContainer
                {
                    WorkerId = worker.Id,
                    TemplateId = worker.TemplateId,
                    Reward = [],
                },
            }
        );
    }

    /// <summary>Updates workers and buildings, because the tables may have changed since the last visit.</summary>
    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn)
    {
        foreach (var worker in turn.Account.Workers)
            worker.CalculateParameters = turn.CalculateWorkerParameters(worker, worker.Equip);
        turn.RecalculateEfficiency();
    }

    /// <summary>Updates the efficiencies first, because the client checks them when it gets the modifiers.</summary>
    [EventHandler]
    static void OnModifiersChanged(Turn turn, ModifiersChanged changed)
    {
        turn.RecalculateEfficiency();
        turn.Refresh(RemoteEventName.player);
    }
}

/// <summary>A building's <c>CraftEffective</c> has changed.</summary>
/// <param name="Before">The previous efficiency, to calculate the progress until now.</param>
public sealed record EfficiencyChanged(string Building, int Before) : DomainEvent;
