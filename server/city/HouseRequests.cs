namespace Korvo.LocalServer;

using Korvo.Remote.RemoteData;

/// <summary>
/// Upgrades buildings. The time of an upgrade runs by itself, but the building gets its new level only when the player
/// completes the upgrade.
/// </summary>
static class HouseRequests
{
    const int AvailableStatus = 0;
    const int UpgradingStatus = 1;

    /// <summary>
    /// The client knows the server's time only to the second, and may complete an upgrade this many seconds too early.
    /// </summary>
    const int ClockToleranceSeconds = 1;

    [Request(RemoteEventName.upgrade_house)]
    static HouseUpdateModel StartUpgrade(Turn turn, UpgradeHouseData request)
    {
        var (house, level) = GetHouse(turn, request.HouseID);
        turn.Require(house.Status != UpgradingStatus, "error_house_busy");
        // A building with a third status cannot be upgraded by itself, only together with another one.
        bool canUpgrade = house.Status == AvailableStatus && turn.Config.GetHouseConfig(level.UpgradeToId) != null;
        turn.Require(canUpgrade, "error_house_at_top");
        turn.Require(level.Requirements);

        turn.SetPurpose(level.UpgradeToId).Pay(HouseUpgrades.GetUpgradePrice(turn.Account.CurrentModifiers, level));
        house.Status = UpgradingStatus;
        house.UpgradeTimeStart = turn.UnixNow;
        house.UpgradeTimeEnd = turn.UnixNow + HouseUpgrades.GetUpgradeSeconds(turn.Account.CurrentModifiers, level);

        turn.Refresh(RemoteEventName.player);
        return new() { FromId = level.Id, ToId = level.UpgradeToId };
    }

    [Request(RemoteEventName.force_upgrade_house)]
    static HouseUpdateModel SpeedUpUpgrade(Turn turn, UpgradeHouseData request)
    {
        var (house, level) = GetHouse(turn, request.HouseID);
        turn.Require(house.Status == UpgradingStatus, "error_house_idle");

        int secondsLeft = GetSecondsLeft(turn, house);
        var price = level.SpeedUpCost.Select(pricePerHour =>
        {
            long amount = HouseUpgrades.GetSpeedUpPrice(level, secondsLeft, pricePerHour.Value);
            return pricePerHour.Type.Of(pricePerHour.Id, amount);
        });
        turn.SetPurpose(level.UpgradeToId).Pay(price);
        return GrantNextLevel(turn, level);
    }

    [Request(RemoteEventName.complete_upgrade_house)]
    static HouseUpdateModel CompleteUpgrade(Turn turn, CompleteUpgradeHouseData request)
    {
        var (house, level) = GetHouse(turn, request.HouseID);
        turn.Require(house.Status == UpgradingStatus, "error_house_idle");
        turn.Require(GetSecondsLeft(turn, house) == 0, "error_house_not_ready");
        return GrantNextLevel(turn, level);
    }

    /// <summary>
    /// Sent by the client if it has calculated a different efficiency for a building. The modifiers are not sent again,
    /// because the client would then repeat this request.
    /// </summary>
    [Request(RemoteEventName.player_state_force)]
    static void RefreshBuildings(Turn turn, SimpleStringDto request)
    {
        turn.RecalculateEfficiency();
        turn.Refresh(RemoteEventName.player);
    }

    /// <summary>Raises a building to a level, and grants the rewards of each level that it reaches.</summary>
    [GrantHandler(ItemType.BUILD)]
    static void GrantHouseLevels(Turn turn, ShortItemDto reward)
    {
        var house = turn.Account.FindHouse(reward.Id) ?? throw new ArgumentException($"The town has no {reward.Id}.");
        while (house.Level < reward.Value)
        {
            var oldLevel = turn.Config.GetHouseConfig(house.ID);
            var newLevel =
                turn.Config.GetHouseConfig(oldLevel.UpgradeToId)
                ?? throw new ArgumentException($"{reward.Id} has no level {reward.Value}.");

            AddMaster(turn, newLevel.Type);
            // Counts what the building has produced until now, at the speed of its old level.
            turn.UpdateStock(newLevel.Type);

            house.ID = newLevel.Id;
            house.Level = newLevel.Level;
            house.UpgradeTimeStart = 0;
            house.UpgradeTimeEnd = 0;
            if (house.Status == UpgradingStatus)
                house.Status = AvailableStatus;

            // The tables list the rewards of an upgrade at the old level.
            oldLevel.BuildingUpgradeRewards.ForEach(turn.Account.Limits.IncreaseLimit);
            turn.StartProduction(newLevel);
            turn.Grant(oldLevel.UpgradeRewards);
            if (!IsUpgradedWithAnotherBuilding(turn, newLevel.Type))
                turn.Publish(new HouseUpgraded(newLevel.Type, newLevel.Level));
        }

        turn.RecalculateEfficiency();
        turn.Refresh(RemoteEventName.player, RemoteEventName.player_limit);
        turn.Publish(new PublicProfileChanged()); // The squad's power changes with the limit of heroes.
    }

    /// <summary>True if another building's upgrade includes this one, so that only one event is published.</summary>
    static bool IsUpgradedWithAnotherBuilding(Turn turn, string buildingType) =>
        turn.Config.HouseUpgrades.Exists(level =>
            level.UpgradeRewards.Exists(reward => reward.Type == ItemType.BUILD && reward.Id == buildingType)
        );

    /// <summary>Adds the master of a building when it gets its first level. Until then, he has level 0.</summary>
    static void AddMaster(Turn turn, string buildingType)
    {
        if (turn.Account.GetMasterLevel(buildingType) > 0)
            return;
        var firstLevel = turn.Config.GetBuildingMaster(buildingType, masterLevel: 1);
        if (firstLevel == null)
            return;

        turn.Account.Masters.RemoveAll(master => master.BuildType == buildingType);
        turn.Account.Masters.Add(
            new()
            {
                BuildType = buildingType,
                Id = firstLevel.Id,
                Level = firstLevel.Level,
                CraftEffective = firstLevel.CraftEffective,
            }
        );
    }

    /// <summary>Adds buildings that are missing in an older saved game, as a new player would have them.</summary>
    [EventHandler]
    static void AddMissingBuildings(Turn turn, PlayerSignedIn signedIn)
    {
        foreach (var house in turn.Content.CreateNewPlayer().Player.CityHouses)
        {
            var level = turn.Config.GetHouseConfig(house.ID);
            if (level != null && turn.Account.FindHouse(level.Type) == null)
                turn.Account.Houses.Add(house);
        }
    }

    /// <summary>
    /// Finds a building by the id of its current level. Each upgrade changes this id, so a repeated request is refused.
    /// </summary>
    static (PlayerCityHouseDTO House, CityHouseUpgradeDTO Level) GetHouse(Turn turn, string levelId)
    {
        var house = turn.Account.Houses.Find(house => house.ID == levelId);
        var level = turn.Config.GetHouseConfig(levelId);
        if (house == null || level == null)
            throw new Refusal("error_house_changed");
        return (house, level);
    }

    static int GetSecondsLeft(Turn turn, PlayerCityHouseDTO house)
    {
        var timeLeft = DateTimeOffset.FromUnixTimeSeconds(house.UpgradeTimeEnd) - turn.Now;
        return Math.Max((int)timeLeft.TotalSeconds - ClockToleranceSeconds, 0);
    }

    static HouseUpdateModel GrantNextLevel(Turn turn, CityHouseUpgradeDTO level)
    {
        turn.Grant(ItemType.BUILD.Of(level.Type, level.Level + 1));
        return new() { FromId = level.Id, ToId = level.UpgradeToId };
    }

    /// <summary>Raises the player's limits by the reward for a building's new level.</summary>
    public static void IncreaseLimit(this PlayerLimitClientView limits, BuildingUpdateRewardClientView reward)
    {
        switch (reward.Type)
        {
            case BuildingUpdateRewardType.ARTIFACT_LIMIT:
                limits.InventorySizeLimit += reward.Value;
                break;
            case BuildingUpdateRewardType.UNIT_MAX_LEVEL:
                limits.HeroMaxLevelLimit += reward.Value;
                break;
            case BuildingUpdateRewardType.WORKER_MAX_LEVEL:
                limits.WorkerMaxLevelLimit += reward.Value;
                break;
            case BuildingUpdateRewardType.BATTLE_UNIT_LIMIT:
                limits.BattleHeroLimit += reward.Value;
                break;
            case BuildingUpdateRewardType.RESOURCE_LIMIT:
                // Unlike the others, this value is the new limit itself.
                limits.ResourceLimits[reward.Id] = reward.Value;
                break;
        }
    }
}

/// <summary>A building has reached a new level. The player's limits are already updated.</summary>
public sealed record HouseUpgraded(string Building, int Level) : DomainEvent;
