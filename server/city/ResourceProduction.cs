namespace Korvo.LocalServer;

/// <summary>
/// The resources that buildings produce. No timer is needed: the stock is calculated when the player collects it, or
/// before the speed of the production changes.
/// </summary>
public static class ResourceProduction
{
    /// <summary>
    /// Collects all resources of a building at once, because the client shows only one bubble for all of them. What
    /// exceeds the storage limit stays in the building.
    /// </summary>
    [Request(RemoteEventName.house_collect_res)]
    static ExtractedResourcesCollectResultModel CollectResources(
        Turn turn,
        ExtractedResourcesCollectRequestModel request
    )
    {
        var shownResource =
            GetProducedResources(turn, request.HouseType)
                .Find(production => production.ResourceTemplate == request.ResourceId)
            ?? throw new Refusal("error_house_changed");
        turn.UpdateStock(request.HouseType);

        List<InventoryItemDto> reward = [];
        foreach (var stored in GetStock(turn, request.HouseType))
        {
            var granted = turn.Grant(ItemType.COIN.Of(stored.Id, stored.Value));
            bool hasNoRoom = stored.Value != 0 && granted.Count == 0;
            // Only the resource in the bubble needs room. The others can stay in the building.
            if (hasNoRoom && stored.Id == request.ResourceId)
                throw new Refusal("error_no_room_for_resource");
            stored.Value -= granted.Sum(item => item.Count);
            reward.AddRange(granted);
        }

        if (reward.Count > 0)
            turn.Publish(new ResourcesCollected(request.HouseType, reward));
        turn.Refresh(RemoteEventName.player);
        return new()
        {
            HouseType = request.HouseType,
            Uid = shownResource.Uid,
            Reward = reward,
        };
    }

    /// <summary>Adds to a building's stock what it has produced until now.</summary>
    /// <param name="modifiers">The modifiers during this time, if they were not the current ones.</param>
    public static void UpdateStock(this Turn turn, string building, IModifiers? modifiers = null)
    {
        modifiers ??= turn.Account.CurrentModifiers;
        foreach (var production in GetProducedResources(turn, building))
        {
            var speed = Production.GetSpeed(modifiers, building, production.Speed);
            var limit = Production.GetLimit(modifiers, building, production.Limit);
            long stock = Production.GetStoredAmount(
                production.Count,
                turn.Now - DateTimeOffset.FromUnixTimeSeconds(production.CountUpdateTime),
                speed,
                limit
            );
            GetStock(turn, building).First(stored => stored.Id == production.ResourceTemplate).Value = stock;

            var process = turn.Account.HouseProduction.First(process => process.ProcessId == production.Uid);
            bool isProducing = stock < limit && speed > 0;
            if (isProducing)
            {
                // LastCollect is the time until which the stock was counted. Only the time for complete resources is
                // added. The time that was spent on the next one would otherwise be lost with each update.
                int usedSeconds = (int)Math.Ceiling((stock - production.Count) * 3600.0 / speed);
                process.LastCollect = Math.Min(process.LastCollect + usedSeconds, turn.UnixNow);
            }
            else
                process.LastCollect = turn.UnixNow;
        }
    }

    /// <summary>Starts to produce the resources that are new on this level of a building.</summary>
    public static void StartProduction(this Turn turn, CityHouseUpgradeDTO level)
    {
        var stores = turn.Account.HouseStorage;
        var processes = turn.Account.HouseProduction;
        foreach (var production in turn.Config.HouseResources.Where(production => production.BuildId == level.Id))
        {
            bool isNew = !processes.Exists(process => process.ProcessId == production.ProcessId);
            if (!isNew)
                continue;

            processes.Add(
                new()
                {
                    BuildType = level.Type,
                    ProcessId = production.ProcessId,
                    LastCollect = turn.UnixNow,
                }
            );
            if (!stores.Exists(store => store.HouseType == level.Type))
                stores.Add(new() { HouseType = level.Type });
            // Resources have the same type as coins.
            GetStock(turn, level.Type).Add(ItemType.COIN.Of(production.RewardPerHour.DefaultValue.Id, 0));
        }
    }

    /// <summary>Lets a new town start with the production of one hour, so that there is something to collect.</summary>
    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn)
    {
        const int InitialProductionSeconds = 3600;
        foreach (var process in turn.Account.HouseProduction.Where(process => process.LastCollect == 0))
            process.LastCollect = turn.UnixNow - InitialProductionSeconds;
    }

    [EventHandler]
    static void OnModifiersChanged(Turn turn, ModifiersChanged changed)
    {
        // Counts what was produced until now, with the previous modifiers.
        foreach (var store in turn.Account.HouseStorage)
            turn.UpdateStock(store.HouseType, changed.Before);
        turn.Refresh(RemoteEventName.player);
    }

    static List<ShortItemDto> GetStock(Turn turn, string buildingType) =>
        turn.Account.HouseStorage.First(store => store.HouseType == buildingType).Storage;

    /// <summary>The resources that a building produces, calculated by the same code as in the client.</summary>
    static List<ExtractResourceDto> GetProducedResources(Turn turn, string buildingType) =>
        new PlayerDTO
        {
            CityHouses = turn.Account.Houses,
            BuildStorage = turn.Account.HouseStorage,
            BuildPassiveResource = turn.Account.HouseProduction,
            TechsHelper = turn.Account.TechnologyEffects,
        }
            .GetExtractedResources(turn.Config, turn.Account.Info.ABTestGroups)
            .GetValueOrDefault(buildingType ?? "", []);
}

/// <summary>The player has collected the resources of a building.</summary>
public sealed record ResourcesCollected(string Building, List<InventoryItemDto> Reward) : DomainEvent;
