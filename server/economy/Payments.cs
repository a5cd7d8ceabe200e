namespace Korvo.LocalServer;

/// <summary>
/// The only way in which items leave an inventory. If the player does not have enough, the turn is refused. The methods
/// return the changes, with negative counts, for the reply to the client. If a request has no such reply, the client
/// gets its whole state instead.
/// </summary>
public static class Payments
{
    /// <summary>Takes a price, and uses the cheapest matching items. Worn, locked and customized items stay.</summary>
    public static List<InventoryItemDto> Pay(this Turn turn, params IEnumerable<ShortItemDto>? price) =>
        turn.Pay(price, []);

    /// <inheritdoc cref="Pay(Turn, IEnumerable{ShortItemDto})"/>
    /// <param name="chosenIds">
    /// The ids of items that the player has selected. They are taken first, even if they are customized. Those that do
    /// not match the price are ignored.
    /// </param>
    public static List<InventoryItemDto> Pay(
        this Turn turn,
        IEnumerable<ShortItemDto>? price,
        IEnumerable<string> chosenIds
    )
    {
        var changes = new List<InventoryItemDto>();
        var chosen = chosenIds.ToHashSet();
        // Parts of the price that need a specific item are paid first, because the others accept items of any rarity.
        foreach (var part in (price ?? []).Where(part => part != null).OrderBy(part => part.Type == ItemType.BASE_ITEM))
        {
            turn.Require(part.Value >= 0);
            if (!part.Type.IsAmount && !part.Type.IsPiece)
                throw new ArgumentException($"{part.Type} {part.Id} cannot be part of a price.");

            long owed = part.Value;
            foreach (var item in FindPayableItems(turn, part, chosen))
            {
                if (owed == 0)
                    break;
                long count = Math.Min(owed, item.Count);
                changes.Add(RemoveItem(turn, item, count));
                owed -= count;
            }

            if (owed > 0)
                throw new Refusal(GetShortageError(turn, part, chosen));
        }
        if (changes.Count > 0)
            turn.Publish(new ItemsSpent(changes));
        return changes;
    }

    /// <summary>Returns the error if the player cannot pay a part of a price.</summary>
    static string GetShortageError(Turn turn, ShortItemDto part, HashSet<string> chosenIds)
    {
        if (part.Type == ItemType.COIN)
            return ServerError.ERROR_NO_MONEY;
        bool areReserved = FindMatchingItems(turn, part, chosenIds)
            .Exists(item => turn.IsReservedForLesson(item, chosenIds));
        return areReserved ? TutorialItems.ReservedItemError : "error_not_enough_items";
    }

    /// <summary>Takes the item that the player has selected, or some of its count.</summary>
    public static InventoryItemDto SpendItem(this Turn turn, string uid, long count = 1)
    {
        var item = turn.Account.GetItem(uid);
        turn.Require(count > 0);
        turn.Require(!item.Locked, "error_item_locked");
        turn.Require(item.Status != ItemStatus.EQUIPPED, "error_item_worn");
        turn.Require(!turn.IsReservedForLesson(item), TutorialItems.ReservedItemError);
        turn.Require(!turn.IsSpellInBattle(item), "error_spell_in_battle");
        turn.Require(item.Count >= count, "error_not_enough_items");

        var change = RemoveItem(turn, item, count);
        turn.Publish(new ItemsSpent([change]));
        return change;
    }

    /// <summary>Counts the items that the player could use for one part of a price.</summary>
    public static long CountAvailable(this Turn turn, ShortItemDto part, HashSet<string> chosenIds) =>
        FindPayableItems(turn, part, chosenIds).Sum(item => item.Count);

    /// <summary>Finds the items that can pay a part of a price: the selected ones first, then the cheapest.</summary>
    static List<InventoryItemDto> FindPayableItems(Turn turn, ShortItemDto part, HashSet<string> chosenIds) =>
        FindMatchingItems(turn, part, chosenIds).FindAll(item => !turn.IsReservedForLesson(item, chosenIds));

    /// <summary>Like <see cref="FindPayableItems"/>, but includes items that a lesson needs.</summary>
    static List<InventoryItemDto> FindMatchingItems(Turn turn, ShortItemDto part, HashSet<string> chosenIds)
    {
        var minRarity = (part as ShortItemDtoWithRarity)?.MinimalRarity ?? Rarity.None;
        var items = turn.Account.Inventory.FindAll(item =>
            MatchesPart(item)
            && item is { Count: > 0, Locked: false, Status: not ItemStatus.EQUIPPED }
            // Spells in a battle are only selected to take what was cast. The player himself cannot select them.
            && (chosenIds.Contains(item.Id) || !item.IsCustomized && !turn.IsSpellInBattle(item))
        );
        var cheapestFirst = items.OrderByCheapest(
            item => item.CustomizationKinds,
            item => FindGear(item)?.Rarity ?? Rarity.None
        );
        return [.. cheapestFirst.OrderByDescending(item => chosenIds.Contains(item.Id))];

        bool MatchesPart(InventoryItemDto item)
        {
            if (part.Type == ItemType.BASE_ITEM)
                return FindGear(item) is { } gear && gear.BID == part.Id && gear.Rarity >= minRarity;

            // Like rewards, amounts of all types are recognised by their id alone.
            bool areAmounts = item.Types.IsAmount && part.Type.IsAmount;
            return item.TemplateId == part.Id && (areAmounts || item.Types == part.Type);
        }

        ItemArtifactDTO? FindGear(InventoryItemDto item) =>
            item.Types == ItemType.ITEM ? turn.Config.ArtifactsMap.GetValueOrDefault(item.TemplateId) : null;
    }

    static InventoryItemDto RemoveItem(Turn turn, InventoryItemDto item, long count)
    {
        item.Count -= count;
        if (item.Count == 0 && item.Types.IsPiece)
            turn.Account.Inventory.Remove(item);

        // Only gear has skins, and it is always removed as a whole. Its skins return to the inventory. The returned
        // change cannot express that, so the client gets its whole state.
        foreach (var skin in item.Customization?.Skins ?? [])
        {
            turn.Account.Inventory.Find(other => other.Id == skin.SkinUid)?.Status = ItemStatus.NORMAL;
            turn.Refresh(RemoteEventName.player);
        }
        return turn.ReportChange(item, -count);
    }
}

/// <summary>Items have left the player's inventory, for any reason. Their counts are negative.</summary>
public sealed record ItemsSpent(List<InventoryItemDto> Changes) : DomainEvent;
