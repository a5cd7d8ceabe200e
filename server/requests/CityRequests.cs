/*
 * Shows the workers and the effectiveness of buildings, and carries out grants of building levels
 * and workers. A building climbs one level at a time, since each level has its own config entry,
 * which names the next. Each step updates the house, its master, the limits and the production in
 * the account, then grants the rewards of that step.
 */
namespace Korvo.LocalServer;

/// <summary>The buildings, and those who work in them.</summary>
static class CityRequests
{
    [View(RemoteEventName.player_state_workers)]
    static List<AccountWorkerModel> Workers(Turn turn) => turn.Account.Workers;

    /// <summary>A building's own number already holds what its master adds. Workers cannot be put to work yet.</summary>
    [View(RemoteEventName.player_state_buildings_effectiveness)]
    static Dictionary<string, int> Efficiency(Turn turn) =>
        (from house in turn.Account.Houses
         let type = turn.Config.GetHouseConfig(house.ID)?.Type
         where type != null
         select (type, house.CraftEffective)).ToDictionary();

    /// <summary>Raises a building to a level, with all that each level on the way brings.</summary>
    [Gives(ItemType.BUILD)]
    static void Raise(Turn turn, ShortItemDto reward)
    {
        var house = turn.Account.House(reward.Id) ?? throw new ArgumentException($"The town has no {reward.Id}.");
        // From level 1 to a reward of 3 this runs twice, 1 to 2 and 2 to 3. A house already at
        // that level gains nothing.
        while (house.Level < reward.Value)
        {
            // Read before the ID changes, because the gains of a step are stored with the level it
            // leaves.
            var left = turn.Config.GetHouseConfig(house.ID);
            var reached = turn.Config.GetHouseConfig(left.UpgradeToId) ?? throw new ArgumentException($"{reward.Id} has no level {reward.Value}.");
            // Must come before the effectiveness is set, which includes the master's share. A
            // master already there is kept.
            if (turn.Account.Master(reached.Type) == null && turn.Config.GetBuildingMaster(reached.Type, 1) is { } master)
                turn.Account.Masters.Add(new() { BuildType = reached.Type, Id = master.Id, Level = master.Level, CraftEffective = master.CraftEffective });
            (house.ID, house.Level) = (reached.Id, reached.Level);
            // Set anew rather than added to, so the master's share counts once: a level with 20
            // and a master with 5 give 25.
            house.CraftEffective = reached.CraftEffective + (turn.Account.Master(reached.Type)?.CraftEffective ?? 0);
            left.BuildingUpgradeRewards.ForEach(gain => Widen(turn.Account.Limits, gain));
            BeginProduction(turn, reached);
            turn.Grant(left.UpgradeRewards);
        }
        turn.Refresh(RemoteEventName.player, RemoteEventName.player_limit);
    }

    [Gives(ItemType.WORK)]
    static void Hire(Turn turn, ShortItemDto reward)
    {
        var template = turn.Config.GetWorkerConfig(reward.Id) ?? throw new ArgumentException($"The tables have no worker {reward.Id}.");
        // A second grant of the same worker changes nothing.
        if (turn.Account.Workers.Exists(worker => worker.TemplateId == reward.Id)) return;
        turn.Account.Workers.Add(AccountWorkerModel.Beginner(template));
        turn.Refresh(RemoteEventName.player);
    }

    /// <summary>
    /// Gains are increments, so each may be applied only once: a limit of 100 with a gain of 20
    /// becomes 120. Types without a case change no limit.
    /// </summary>
    static void Widen(PlayerLimitClientView limits, BuildingUpdateRewardClientView gain)
    {
        switch (gain.Type)
        {
            case BuildingUpdateRewardType.ARTIFACT_LIMIT: limits.InventorySizeLimit += gain.Value; break;
            case BuildingUpdateRewardType.UNIT_MAX_LEVEL: limits.HeroMaxLevelLimit += gain.Value; break;
            case BuildingUpdateRewardType.WORKER_MAX_LEVEL: limits.WorkerMaxLevelLimit += gain.Value; break;
            case BuildingUpdateRewardType.BATTLE_UNIT_LIMIT: limits.BattleHeroLimit += gain.Value; break;
        }
    }

    static void BeginProduction(Turn turn, CityHouseUpgradeDTO level)
    {
        var (stores, processes) = (turn.Account.HouseStorage, turn.Account.HouseProduction);
        // The filter runs lazily, so it also sees processes added by earlier passes of this loop,
        // and a ProcessId is never added twice.
        foreach (var made in turn.Config.HouseResources.Where(x => x.BuildId == level.Id && !processes.Exists(known => known.ProcessId == x.ProcessId)))
        {
            processes.Add(new() { BuildType = level.Type, ProcessId = made.ProcessId, LastCollect = turn.UnixNow });
            // Processes of one building type share a store, which has to exist before the next
            // line looks it up.
            if (!stores.Exists(store => store.HouseType == level.Type)) stores.Add(new() { HouseType = level.Type });
            stores.Find(store => store.HouseType == level.Type).Storage.Add(ItemType.COIN.Of(made.RewardPerHour.DefaultValue.Id, 0));
        }
    }
}
