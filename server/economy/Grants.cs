namespace Korvo.LocalServer;

/// <summary>
/// The only way in which a player gets items and other rewards. The methods return what he has really received, to be
/// shown or sent in a reply. The client is updated automatically, as with <see cref="Payments"/>. Types that the
/// inventory does not store have a method with <see cref="GrantHandlerAttribute"/>.
/// </summary>
public static class Grants
{
    const int MaxPieces = 10_000;

    /// <summary>
    /// Grants rewards. Resources are granted only up to their storage limit, but single items even if the storage is
    /// full. Chests are opened and shown immediately, and the result contains all that was in them.
    /// </summary>
    public static List<InventoryItemDto> Grant(this Turn turn, params IEnumerable<ShortItemDto>? rewards) =>
        GrantRewards(turn, rewards, respectsLimits: true);

    /// <summary>Rolls the chances and amounts of rewards, and grants the result.</summary>
    public static List<InventoryItemDto> Grant(this Turn turn, IEnumerable<ChanceShortItemDto> chances) =>
        turn.Grant(turn.RollItems(chances));

    /// <summary>
    /// Grants rewards in full, even beyond the storage limits. For rewards that the player has paid for, or has already
    /// been shown.
    /// </summary>
    public static List<InventoryItemDto> GrantBeyondLimits(this Turn turn, params IEnumerable<ShortItemDto>? rewards) =>
        GrantRewards(turn, rewards, respectsLimits: false);

    /// <summary>Combines entries for equal items, so that they are shown as one.</summary>
    public static List<InventoryItemDto> MergeStacks(this List<InventoryItemDto> items) =>
        [
            .. items
                .GroupBy(item => AreShownTogether(item.Types) ? item.TemplateId : item.Id)
                .Select(same =>
                {
                    var all = Json.Copy(same.First());
                    all.Count = same.Sum(item => item.Count);
                    return all;
                }),
        ];

    /// <summary>
    /// Whether equal items of a type are combined although each has its own id. The client combines gear itself.
    /// </summary>
    static bool AreShownTogether(ItemType type) => type is ItemType.RUNE or ItemType.CATALYST or ItemType.ENCHANT_ITEM;

    /// <summary>Shows the player a reward that he has already been granted.</summary>
    internal static void PushReward(this Turn turn, BaseRewardContainer reward) =>
        turn.Push(RemoteEventName.reward, new RewardDto { RewardContainer = reward });

    static List<InventoryItemDto> GrantRewards(Turn turn, IEnumerable<ShortItemDto>? rewards, bool respectsLimits)
    {
        var all = new List<InventoryItemDto>();
        foreach (var reward in (rewards ?? []).Where(reward => reward is { Value: not 0 }))
        {
            turn.Require(reward.Value > 0);
            if (reward.Type == ItemType.LOOTBOX)
            {
                // The contents are granted like other rewards, so they have their own events.
                all.AddRange(OpenChests(turn, reward));
                continue;
            }

            var changes = GrantReward(turn, reward, respectsLimits);
            all.AddRange(changes);
            if (changes.Count > 0)
                turn.Publish(new ItemsGained(changes));
        }
        return all;
    }

    static List<InventoryItemDto> GrantReward(Turn turn, ShortItemDto reward, bool respectsLimits) =>
        reward.Type switch
        {
            { IsPiece: true } or ItemType.ARTIFACT_TYPE => GrantPieces(turn, reward),
            { IsAmount: true } => GrantAmount(turn, reward, respectsLimits),
            // Granting a known recipe again would undo its mastery.
            ItemType.RECIPE when turn.Account.KnowsRecipe(reward.Id) => [],
            _ => GrantByHandler(turn, reward),
        };

    static List<InventoryItemDto> OpenChests(Turn turn, ShortItemDto chests)
    {
        turn.Require(chests.Value <= MaxPieces, Refusal.TooMuch);
        var all = new List<InventoryItemDto>();
        for (int i = 0; i < chests.Value; i++)
        {
            var contents = turn.GrantBeyondLimits(turn.RollChest(chests.Id));
            turn.PushReward(new ChestRewardContainer { ChestId = chests.Id, Reward = contents.MergeStacks() });
            turn.RememberUntilSeen(contents); // in case the message gets lost
            all.AddRange(contents);
        }
        return all;
    }

    static List<InventoryItemDto> GrantPieces(Turn turn, ShortItemDto reward)
    {
        turn.Require(reward.Value <= MaxPieces, Refusal.TooMuch);
        var changes = new List<InventoryItemDto>();
        for (int i = 0; i < reward.Value; i++)
        {
            var (type, id) = reward switch
            {
                ItemTypeRewardItemDto anyGear => (ItemType.ITEM, turn.RollGearId(anyGear)),
                { Type: ItemType.BASE_ITEM } => (ItemType.ITEM, GetLowestGearId(turn.Config, reward)),
                _ => (reward.Type, reward.Id),
            };
            var piece = AddInventoryItem(turn, type, id);
            piece.Count = 1;
            changes.Add(turn.ReportChange(piece, 1));
        }
        return changes;
    }

    /// <summary>The id of a base item in the lowest rarity that the reward allows.</summary>
    static string GetLowestGearId(DynamicConfig config, ShortItemDto baseItem)
    {
        var minRarity = (baseItem as ShortItemDtoWithRarity)?.MinimalRarity ?? Rarity.None;
        var gear = config
            .ItemArtifacts.Where(gear => gear.BID == baseItem.Id && gear.Rarity >= minRarity)
            .MinBy(gear => gear.Rarity);
        return gear?.ID ?? baseItem.Id; // if there is none, the error names the base item
    }

    static List<InventoryItemDto> GrantAmount(Turn turn, ShortItemDto reward, bool respectsLimits)
    {
        var item =
            turn.Account.Inventory.Find(item => item.TemplateId == reward.Id && item.Types.IsAmount)
            ?? AddInventoryItem(turn, reward.Type, reward.Id);
        int limit = turn.Account.GetResourceLimit(reward.Id); // negative if there is none
        bool isLimited = respectsLimits && limit >= 0;
        long count = isLimited ? Math.Min(reward.Value, limit - item.Count) : reward.Value;
        if (count <= 0)
            return [];

        item.Count += count;
        return [turn.ReportChange(item, count)];
    }

    /// <summary>Adds an empty record to the inventory.</summary>
    static InventoryItemDto AddInventoryItem(Turn turn, ItemType type, string templateId)
    {
        if (!IsInTables(turn.Config, type, templateId))
            throw new ArgumentException($"The tables have no {type} {templateId}.");

        // The tables define hero tokens and spells like money. The client expects tokens to have their own type, and
        // spells to be coins with their own subtype.
        bool isCurrency = type is ItemType.COIN or ItemType.TOKEN_RARITY;
        CurrencyType? currency = isCurrency ? turn.Config.GetCurrencyConfig(templateId).Type : null;
        var (storedType, subtype) = currency switch
        {
            CurrencyType.RarityToken => (ItemType.TOKEN_RARITY, ItemType.TOKEN_RARITY),
            CurrencyType.Spell => (type, ItemType.SPELL),
            _ => (type, type),
        };

        var item = new InventoryItemDto
        {
            Id = turn.Account.CreateUid(),
            Types = storedType,
            Subtypes = subtype,
            TemplateId = templateId,
            Status = ItemStatus.NORMAL,
        };
        turn.Account.Inventory.Add(item);
        return item;
    }

    static bool IsInTables(DynamicConfig config, ItemType type, string id) =>
        type switch
        {
            ItemType.ITEM => config.TryGetArtifactConfig(id, out _),
            ItemType.RUNE => config.RuneTemplate.Exists(rune => rune.Id == id),
            ItemType.CATALYST => config.TryGetCatalystItemTemplate(id, out _),
            ItemType.SKIN => config.TryGetVisualItemTemplate(id, out _),
            ItemType.ENCHANT_ITEM => config.EnchantmentTemplates.Exists(enchantment => enchantment.Id == id),
            ItemType.DYE => config.TryGetDyeTemplate(id, out _),
            ItemType.CRAFT_BOOSTER => config.TryGetCraftBooster(id, out _),
            ItemType.TIME_SCROLL => config.TimeScrollTemplates.Exists(scroll => scroll.Id == id),
            ItemType.SHIELD_PATTERN => config.TryGetPatternTemplate(id, out _),
            _ => config.GetCurrencyConfig(id) != null,
        };

    /// <summary>Types that the inventory does not store, but that have an image in a list of rewards.</summary>
    static readonly ItemType[] TypesWithImage =
    [
        ItemType.PLAYER,
        ItemType.RECIPE,
        ItemType.MODIFIER,
        ItemType.PREMIUM,
        ItemType.SUPER_PREMIUM,
    ];

    /// <summary>Grants a reward that the inventory does not store. Returns it only if its type has an image.</summary>
    static List<InventoryItemDto> GrantByHandler(Turn turn, ShortItemDto reward)
    {
        if (!turn.Server.Handlers.GrantHandlers.TryGetValue(reward.Type, out var handler))
            throw new ArgumentException($"There is no grant handler for {reward.Type} {reward.Id}.");
        handler(turn, reward);
        if (!TypesWithImage.Contains(reward.Type))
            return [];

        // The client expects recipes as coins. It recognises them by their subtype.
        var type = reward.Type == ItemType.RECIPE ? ItemType.COIN : reward.Type;
        return
        [
            new()
            {
                Id = reward.Id,
                Types = type,
                Subtypes = reward.Type,
                TemplateId = reward.Id,
                Count = reward.Value,
                Status = ItemStatus.NORMAL,
            },
        ];
    }
}

/// <summary>The player has received items or resources, from any source.</summary>
public sealed record ItemsGained(List<InventoryItemDto> Changes) : DomainEvent;
