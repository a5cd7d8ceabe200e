namespace Korvo.LocalServer;

/// <summary>
/// The badges on things that the player has not looked at yet. New gear gets a badge if the player had none of its
/// kind. The badge stays until he looks at the gear or no longer has it.
/// </summary>
static class BadgeRequests
{
    /// <summary>Ignores ids without a badge: they may have been read before, or their item may be gone.</summary>
    [Request(RemoteEventName.notification_read)]
    static void MarkAsRead(Turn turn, ReadNotificationModel request)
    {
        var read = (request.Notifications ?? []).ToHashSet();
        turn.Account.UnseenGear.RemoveAll(read.Contains);
        turn.Account.NewPlaces.RemoveAll(read.Contains);
        turn.Refresh(RemoteEventName.notification_list);
    }

    [View(RemoteEventName.notification_list)]
    static PlayerNotificationViewContainer GetBadges(Turn turn)
    {
        // Gear that a hero wears occupies no slot in the storage, where the player would look at it.
        var unseenIds = turn.Account.UnseenGear.ToHashSet();
        var unseenGear = turn.Account.Inventory.Where(item => item.OccupiesSlot && unseenIds.Contains(item.Id));
        return new()
        {
            Notifications =
            [
                .. unseenGear.Select(item => CreateItemBadge(turn.Config, item)).Where(badge => badge != null),
                .. turn.Account.NewPlaces.Select(heroSlot => new NotificationBadgeData
                {
                    Id = heroSlot,
                    Type = NotificationBadgeType.UNIT_SLOT,
                    Hierarchy = heroSlot,
                }),
            ],
        };
    }

    public static void AddSlotBadge(this Turn turn, PlayerUnitDto hero, ArtifactSlot slot)
    {
        turn.Account.NewPlaces.Add($"{hero.Id};{slot}");
        turn.Refresh(RemoteEventName.notification_list);
    }

    /// <summary>Gives new gear a badge if the player had none of its kind.</summary>
    [EventHandler]
    static void OnItemsGained(Turn turn, ItemsGained gained)
    {
        var newGear = gained.Changes.FindAll(change => change.Types == ItemType.ITEM);
        // New items are at the end of the inventory, so those before the first new one are old.
        var knownTemplates = turn
            .Account.Inventory.TakeWhile(item => !newGear.Exists(change => change.Id == item.Id))
            .Select(item => item.TemplateId)
            .ToHashSet();
        newGear.RemoveAll(change => knownTemplates.Contains(change.TemplateId));
        if (newGear.Count == 0)
            return;

        turn.Account.UnseenGear.AddRange(newGear.Select(item => item.Id));
        turn.Refresh(RemoteEventName.notification_list);
    }

    [EventHandler]
    static void OnItemsSpent(Turn turn, ItemsSpent spent)
    {
        var gearIds = spent.Changes.Where(change => change.Types == ItemType.ITEM).Select(item => item.Id).ToHashSet();
        if (gearIds.Count == 0)
            return;

        int removedCount = turn.Account.UnseenGear.RemoveAll(gearIds.Contains);
        if (removedCount > 0)
            turn.Refresh(RemoteEventName.notification_list);
    }

    /// <summary>
    /// The hierarchy is the path to the item through the tabs of the storage. If a category has a tab for all its
    /// items, the path leads to that tab.
    /// </summary>
    static NotificationBadgeData? CreateItemBadge(DynamicConfig config, InventoryItemDto item)
    {
        if (!config.TryGetArtifactConfig(item.TemplateId, out var gear))
            return null;

        string? tabForAll = config.GetCategoryConfig(gear.MainCategory)?.AggregateCategory;
        string tab = string.IsNullOrEmpty(tabForAll) ? gear.SubCategory : tabForAll;
        return new()
        {
            Id = item.Id,
            Type = NotificationBadgeType.INVENTORY,
            Hierarchy = $"{gear.MainCategory};{tab};{item.Id}",
        };
    }
}
