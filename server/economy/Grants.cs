namespace Korvo.LocalServer;

/// <summary>
/// The one way in which a player comes by anything. The result is what he really got, as records that a reward shows
/// and a reply carries; as with <see cref="Payments"/>, the client is told without more ado. Kinds that no inventory
/// holds have a method marked <see cref="GrantHandlerAttribute"/>.
/// </summary>
public static class Grants
{
    const int MaxPieces = 10_000;

    /// <summary>
    /// Gives rewards. An amount is cut at its storage limit; a piece is never lost for want of room. A chest is opened
    /// and shown at once, and all of its contents are among the result.
    /// </summary>
    public static List<InventoryItemDto> Grant(this Turn turn, params IEnumerable<ShortItemDto>? rewards) =>
        GrantAll(turn, rewards, isLimited: true);

    /// <summary>Rolls each chance and range, and gives what comes of it.</summary>
    public static List<InventoryItemDto> Grant(this Turn turn, IEnumerable<ChanceShortItemDto> chances) =>
        turn.Grant(turn.Roll(chances));

    /// <summary>
    /// For what the player has paid for, and for what he sees come out of a chest: he gets all of it, whatever his
    /// storage holds.
    /// </summary>
    public static List<InventoryItemDto> GrantBeyondLimits(this Turn turn, params IEnumerable<ShortItemDto>? rewards) =>
        GrantAll(turn, rewards, isLimited: false);

    /// <summary>For showing: what was given several times stands there once.</summary>
    public static List<InventoryItemDto> MergeStacks(this List<InventoryItemDto> given) =>
        [
            .. given
                .GroupBy(item => IsStackable(item.Types) ? item.TemplateId : item.Id)
                .Select(same =>
                {
                    var all = Json.Copy(same.First());
                    all.Count = same.Sum(item => item.Count);
                    return all;
                }),
        ];

    /// <summary>Each piece has a record of its own, but all are alike. Gear is added up by the client.</summary>
    static bool IsStackable(ItemType kind) => kind is ItemType.RUNE or ItemType.CATALYST or ItemType.ENCHANT_ITEM;

    static List<InventoryItemDto> GrantAll(Turn turn, IEnumerable<ShortItemDto>? rewards, bool isLimited)
    {
        var all = new List<InventoryItemDto>();
        foreach (var reward in (rewards ?? []).Where(reward => reward is { Value: not 0 }))
        {
            turn.Require(reward.Value > 0);
            if (reward.Type == ItemType.LOOTBOX)
                all.AddRange(OpenChests(turn, reward));
            else if (GrantOne(turn, reward, isLimited) is { Count: > 0 } changes)
            {
                all.AddRange(changes);
                turn.Announce(new ItemsGained(changes));
            }
        }
        return all;
    }

    static List<InventoryItemDto> GrantOne(Turn turn, ShortItemDto reward, bool isLimited) =>
        reward.Type switch
        {
            { IsPiece: true } or ItemType.ARTIFACT_TYPE =>
            [
                .. EnumeratePieces(turn, reward).Select(_ => GrantPiece(turn, reward)),
            ],
            { IsAmount: true } => GrantAmount(turn, reward, isLimited),
            ItemType.RECIPE when turn.Account.Knows(reward.Id) => [],
            _ => GrantByHandler(turn, reward),
        };

    static List<InventoryItemDto> OpenChests(Turn turn, ShortItemDto chests) =>
        [
            .. EnumeratePieces(turn, chests)
                .SelectMany(_ =>
                {
                    var contents = turn.GrantBeyondLimits(turn.RollChest(chests.Id));
                    turn.Push(
                        RemoteEventName.reward,
                        new RewardDto
                        {
                            RewardContainer = new ChestRewardContainer
                            {
                                ChestId = chests.Id,
                                Reward = contents.MergeStacks(),
                            },
                        }
                    );
                    turn.RememberChest(contents);
                    return contents;
                }),
        ];

    static IEnumerable<int> EnumeratePieces(Turn turn, ShortItemDto reward)
    {
        turn.Require(reward.Value <= MaxPieces, Refusal.TooMuch);
        return Enumerable.Range(0, (int)reward.Value);
    }

    static InventoryItemDto GrantPiece(Turn turn, ShortItemDto reward)
    {
        var lowest = (reward as ShortItemDtoWithRarity)?.MinimalRarity ?? Rarity.None;
        var item = reward switch
        {
            ItemTypeRewardItemDto kind => AddRecord(turn, ItemType.ITEM, turn.RollGear(kind)),
            { Type: ItemType.BASE_ITEM } => AddRecord(
                turn,
                ItemType.ITEM,
                turn.Config.ItemArtifacts.Where(gear => gear.BID == reward.Id && gear.Rarity >= lowest)
                    .MinBy(gear => gear.Rarity)
                    ?.ID
                    ?? reward.Id
            ),
            _ => AddRecord(turn, reward.Type, reward.Id),
        };
        item.Count = 1;
        return turn.ReportChange(item, 1);
    }

    static List<InventoryItemDto> GrantAmount(Turn turn, ShortItemDto reward, bool isLimited)
    {
        var item =
            turn.Account.Inventory.Find(item => item.TemplateId == reward.Id && item.Types.IsAmount)
            ?? AddRecord(turn, reward.Type, reward.Id);
        int limit = turn.Account.Limits.ResourceLimits.GetValueOrDefault(reward.Id, -1);
        long count = isLimited && limit >= 0 ? Math.Min(reward.Value, limit - item.Count) : reward.Value;
        if (count <= 0)
            return [];
        item.Count += count;
        return [turn.ReportChange(item, count)];
    }

    /// <summary>
    /// Makes an empty record for what the player has had none of. Spells and the tokens of heroes are named like money
    /// in the tables, but the client tells them by their marks.
    /// </summary>
    static InventoryItemDto AddRecord(Turn turn, ItemType kind, string template)
    {
        if (!IsInTables(turn.Config, kind, template))
            throw new ArgumentException($"The tables have no {kind} {template}.");
        var currency = kind is ItemType.COIN or ItemType.TOKEN_RARITY
            ? turn.Config.GetCurrencyConfig(template).Type
            : default;
        if (currency == CurrencyType.RarityToken)
            kind = ItemType.TOKEN_RARITY;
        turn.Account.Inventory.Add(
            new()
            {
                Id = turn.Account.NewUid(),
                Types = kind,
                Subtypes = currency == CurrencyType.Spell ? ItemType.SPELL : kind,
                TemplateId = template,
                Status = ItemStatus.NORMAL,
            }
        );
        return turn.Account.Inventory[^1];
    }

    static bool IsInTables(DynamicConfig config, ItemType kind, string id) =>
        kind switch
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

    /// <summary>What no inventory holds, but has a picture among the rewards.</summary>
    static readonly ItemType[] Pictured =
    [
        ItemType.PLAYER,
        ItemType.RECIPE,
        ItemType.MODIFIER,
        ItemType.PREMIUM,
        ItemType.SUPER_PREMIUM,
    ];

    /// <summary>
    /// Gives what no inventory holds. Some of it has a picture among the rewards, and so a record for the reply; the
    /// rest is seen in the town.
    /// </summary>
    static List<InventoryItemDto> GrantByHandler(Turn turn, ShortItemDto reward)
    {
        if (!turn.Server.Handlers.GrantHandlers.TryGetValue(reward.Type, out var give))
            throw new ArgumentException($"Nothing gives {reward.Type} {reward.Id}.");
        give(turn, reward);
        if (!Pictured.Contains(reward.Type))
            return [];
        var kind = reward.Type == ItemType.RECIPE ? ItemType.COIN : reward.Type;
        return
        [
            new()
            {
                Id = reward.Id,
                Types = kind,
                Subtypes = reward.Type,
                TemplateId = reward.Id,
                Count = reward.Value,
                Status = ItemStatus.NORMAL,
            },
        ];
    }
}

/// <summary>The player has got something, from wherever.</summary>
public sealed record ItemsGained(List<InventoryItemDto> Changes) : DomainEvent;
