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
        var unseen = turn.Account.UnseenGear.ToHashSet();
        var gear = turn.Account.Inventory.Where(item => item.OccupiesSlot && unseen.Contains(item.Id));
        return new()
        {
            Notifications =
            [
                .. gear.Select(item => CreateItemBadge(turn.Config, item)).Where(badge => badge != null),
                .. turn.Account.NewPlaces.Select(place => new NotificationBadgeData
                {
                    Id = place,
                    Type = NotificationBadgeType.UNIT_SLOT,
                    Hierarchy = place,
                }),
            ],
        };
    }

    public static void AddSlotBadge(this Turn turn, PlayerUnitDto hero, ArtifactSlot slot)
    {
        turn.Account.NewPlaces.Add($"{hero.Id};{slot}");
        turn.Refresh(RemoteEventName.notification_list);
    }

    [EventHandler]
    static void OnItemsGained(Turn turn, ItemsGained gained)
    {
        var gear = gained.Changes.FindAll(change => change.Types == ItemType.ITEM);
        // New items are at the end of the inventory, so those before the first new one are old.
        var known = turn
            .Account.Inventory.TakeWhile(item => !gear.Exists(change => change.Id == item.Id))
            .Select(item => item.TemplateId)
            .ToHashSet();
        gear.RemoveAll(change => known.Contains(change.TemplateId));
        if (gear.Count == 0)
            return;
        turn.Account.UnseenGear.AddRange(gear.Select(item => item.Id));
        turn.Refresh(RemoteEventName.notification_list);
    }

    [EventHandler]
    static void OnItemsSpent(Turn turn, ItemsSpent spent)
    {
        var gear = spent.Changes.Where(change => change.Types == ItemType.ITEM).Select(item => item.Id).ToHashSet();
        if (gear.Count > 0 && turn.Account.UnseenGear.RemoveAll(gear.Contains) > 0)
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
        string tab = config.GetCategoryConfig(gear.MainCategory)?.AggregateCategory is { Length: > 0 } all
            ? all
            : gear.SubCategory;
        return new()
        {
            Id = item.Id,
            Type = NotificationBadgeType.INVENTORY,
            Hierarchy = $"{gear.MainCategory};{tab};{item.Id}",
        };
    }
}
