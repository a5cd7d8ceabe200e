namespace Korvo.LocalServer;

using Korvo.Remote.RemoteData;

/// <summary>
/// Upgrades buildings. The time of an upgrade runs by itself, but the building gets its new level only when the player
/// completes the upgrade.
/// </summary>
static class HouseRequests
{
    const int Available = 0;
    const int Upgrading = 1;

    /// <summary>
    /// The client knows the server's time only to the second, and may complete an upgrade this much too early.
    /// </summary>
    const int Leeway = 1;

    [Request(RemoteEventName.upgrade_house)]
    static HouseUpdateModel Start(Turn turn, UpgradeHouseData request)
    {
        var (house, level) = Find(turn, request.HouseID);
        turn.Require(house.Status != Upgrading, "error_house_busy");
        turn.Require(
            house.Status == Available && turn.Config.GetHouseConfig(level.UpgradeToId) != null,
            "error_house_at_top"
        );
        turn.Require(level.Requirements);
        turn.SetPurpose(level.UpgradeToId).Pay(HouseUpgrades.Price(turn.Account.Economy, level));
        house.Status = Upgrading;
        house.UpgradeTimeStart = turn.UnixNow;
        house.UpgradeTimeEnd = turn.UnixNow + HouseUpgrades.Seconds(turn.Account.Economy, level);
        turn.Refresh(RemoteEventName.player);
        return new() { FromId = level.Id, ToId = level.UpgradeToId };
    }

    [Request(RemoteEventName.force_upgrade_house)]
    static HouseUpdateModel Hurry(Turn turn, UpgradeHouseData request)
    {
        var (house, level) = Find(turn, request.HouseID);
        int seconds = SecondsLeft(turn, house);
        turn.SetPurpose(level.UpgradeToId)
            .Pay(
                level.SpeedUpCost.Select(hour =>
                    hour.Type.Of(hour.Id, HouseUpgrades.GetSpeedUpPrice(level, seconds, hour.Value))
                )
            );
        return Finish(turn, level);
    }

    [Request(RemoteEventName.complete_upgrade_house)]
    static HouseUpdateModel Complete(Turn turn, CompleteUpgradeHouseData request)
    {
        var (house, level) = Find(turn, request.HouseID);
        turn.Require(SecondsLeft(turn, house) == 0, "error_house_not_ready");
        return Finish(turn, level);
    }

    /// <summary>
    /// Sent by the client if it has calculated a different efficiency for a building. The modifiers are not sent again,
    /// because the client would then repeat this request.
    /// </summary>
    [Request(RemoteEventName.player_state_force)]
    static void Resend(Turn turn, SimpleStringDto request)
    {
        turn.RecountEfficiency();
        turn.Refresh(RemoteEventName.player);
    }

    /// <summary>Raises a building to a level, and grants the rewards of all levels on the way.</summary>
    [GrantHandler(ItemType.BUILD)]
    static void Raise(Turn turn, ShortItemDto reward)
    {
        var house = turn.Account.House(reward.Id) ?? throw new ArgumentException($"The town has no {reward.Id}.");
        while (house.Level < reward.Value)
        {
            var left = turn.Config.GetHouseConfig(house.ID);
            var reached =
                turn.Config.GetHouseConfig(left.UpgradeToId)
                ?? throw new ArgumentException($"{reward.Id} has no level {reward.Value}.");
            BringMaster(turn, reached.Type);
            turn.CountStock(reached.Type);
            house.ID = reached.Id;
            house.Level = reached.Level;
            house.UpgradeTimeStart = 0;
            house.UpgradeTimeEnd = 0;
            if (house.Status == Upgrading)
                house.Status = Available;
            left.BuildingUpgradeRewards.ForEach(turn.Account.Limits.Widen);
            turn.BeginProduction(reached);
            turn.Grant(left.UpgradeRewards);
            if (!GrowsWithAnother(turn, reached.Type))
                turn.Announce(new HouseUpgraded(reached.Type, reached.Level));
        }
        turn.RecountEfficiency();
        turn.Refresh(RemoteEventName.player, RemoteEventName.player_limit);
        turn.Announce(new SeenOtherwise()); // The squad's power changes with the limit of heroes.
    }

    /// <summary>Whether a building is upgraded together with another one, which publishes the event for both.</summary>
    static bool GrowsWithAnother(Turn turn, string building) =>
        turn.Config.HouseUpgrades.Exists(level =>
            level.UpgradeRewards.Exists(reward => reward.Type == ItemType.BUILD && reward.Id == building)
        );

    /// <summary>Adds the master of a building when it gets its first level. Until then, he has level 0.</summary>
    static void BringMaster(Turn turn, string building)
    {
        if (turn.Account.MasterLevel(building) > 0 || turn.Config.GetBuildingMaster(building, 1) is not { } first)
            return;
        turn.Account.Masters.RemoveAll(master => master.BuildType == building);
        turn.Account.Masters.Add(
            new()
            {
                BuildType = building,
                Id = first.Id,
                Level = first.Level,
                CraftEffective = first.CraftEffective,
            }
        );
    }

    /// <summary>Adds buildings that are missing in an older saved game, as a new player would have them.</summary>
    [EventHandler]
    static void AddNewBuildings(Turn turn, PlayerArrived arrived)
    {
        foreach (var house in turn.Content.NewPlayer().Player.CityHouses)
            if (turn.Config.GetHouseConfig(house.ID) is { } level && turn.Account.House(level.Type) == null)
                turn.Account.Houses.Add(house);
    }

    static (PlayerCityHouseDTO House, CityHouseUpgradeDTO Level) Find(Turn turn, string levelId) =>
        turn.Account.Houses.Find(house => house.ID == levelId) is { } house
        && turn.Config.GetHouseConfig(levelId) is { } level
            ? (house, level)
            : throw new Refusal("error_house_changed");

    static int SecondsLeft(Turn turn, PlayerCityHouseDTO house)
    {
        turn.Require(house.Status == Upgrading, "error_house_idle");
        return Math.Max(
            (int)(DateTimeOffset.FromUnixTimeSeconds(house.UpgradeTimeEnd) - turn.Now).TotalSeconds - Leeway,
            0
        );
    }

    static HouseUpdateModel Finish(Turn turn, CityHouseUpgradeDTO level)
    {
        turn.Grant(ItemType.BUILD.Of(level.Type, level.Level + 1));
        return new() { FromId = level.Id, ToId = level.UpgradeToId };
    }

    /// <summary>Raises the player's limits by the reward for a building's new level.</summary>
    public static void Widen(this PlayerLimitClientView limits, BuildingUpdateRewardClientView gain)
    {
        switch (gain.Type)
        {
            case BuildingUpdateRewardType.ARTIFACT_LIMIT:
                limits.InventorySizeLimit += gain.Value;
                break;
            case BuildingUpdateRewardType.UNIT_MAX_LEVEL:
                limits.HeroMaxLevelLimit += gain.Value;
                break;
            case BuildingUpdateRewardType.WORKER_MAX_LEVEL:
                limits.WorkerMaxLevelLimit += gain.Value;
                break;
            case BuildingUpdateRewardType.BATTLE_UNIT_LIMIT:
                limits.BattleHeroLimit += gain.Value;
                break;
            case BuildingUpdateRewardType.RESOURCE_LIMIT:
                limits.ResourceLimits[gain.Id] = gain.Value;
                break;
        }
    }
}

/// <summary>A building has reached a new level. The player's limits are already updated.</summary>
public sealed record HouseUpgraded(string Building, int Level) : DomainEvent;
