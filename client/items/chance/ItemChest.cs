/*
 * Joins three sources: the player's record, the server's template and the client's look of the
 * chest. The constructor loads the template first, then builds the possible rewards from its loot
 * text, and loads the look last. ChestItemsParser splits the text into groups by keyword, and the
 * item factory of the context turns the entries into items. The properties for single kinds of
 * reward look up these groups, and the gear group also yields the range of rarities. If a config
 * is missing, the object still exists and its properties return defaults.
 */
namespace Korvo.Game.DTO;

using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Settings.Content;
using static ChestItemsParser;

/// <summary>A chest with its possible contents. The server decides what the player really gets.</summary>
public sealed class ItemChest : ItemBase
{
    const string NO_CATEGORY = "other";

    readonly InventoryItemDto _serverData;
    readonly ChestTemplateDto _serverConfig;
    readonly ChestConfig _clientConfig;

    public ItemChest(InventoryItemDto record, ItemContext context)
        : base(context)
    {
        _serverData = record;
        // Without a template there is no loot text and no VisualId, so the constructor stops here.
        // The reward lists then stay empty, and the look stays null.
        if (!context.Config.TryGetChestTemplate(record.TemplateId, out _serverConfig))
        {
            LogError($"Config for chest {record.TemplateId} not found");
            return;
        }
        // Needs _serverConfig, also for the ItemId in its error message. It does not need the
        // look, so a chest without one still lists its rewards.
        InitPossibleRewards();
        if (!context.Looks.ChestsConfig.TryGetChest(_serverConfig.VisualId, out _clientConfig))
            LogError($"Client config for chest {_serverConfig.VisualId} not found");
    }

    public override ItemType ItemType => ItemType.LOOTBOX;
    /// <summary>
    /// The interpolation turns a missing look into an empty string instead of null.
    /// </summary>
    public override string ItemIcon => $"{_clientConfig?.Icon}";
    public override string ItemIconSmall => ItemIcon;
    public override long BaseItemCount
    {
        get => _serverData.Count;
        // Writes into the record itself, so whoever else holds this record object sees the new
        // count.
        set => _serverData.Count = value;
    }
    public override Rarity ItemRarity => _serverConfig?.Rarity ?? Rarity.None;
    public override string Uid => _serverData.Id;
    public override string ItemId => _serverConfig?.Id ?? "";
    public override string MainCategory => _serverConfig == null ? NO_CATEGORY : _serverConfig.MainCategory;
    public override string SubCatagory => _serverConfig == null ? NO_CATEGORY : _serverConfig.SubCategory;
    public override bool IsVisible => true;
    public override int ItemLevel => _serverConfig?.Level ?? 0;
    public override string ItemNameLocalized => GetText(_clientConfig?.Name);
    public override string LocalizedDescription => GetText(_clientConfig?.Description);

    public List<ItemBase> AllPossibleRewards { get; } = [];

    /// <summary>The possible contents, by the keywords of <see cref="ChestItemsParser"/>.</summary>
    public OrderedDictionary<string, List<ItemBase>> PossibleItems { get; } = [];

    /// <summary>
    /// The range of rarities of the gear in the chest. If there is no gear, Min is above Max.
    /// </summary>
    public Rarity MinArtifactsRarity { get; private set; } = Rarity.Astral;
    public Rarity MaxArtifactsRarity { get; private set; } = Rarity.Common;

    [Unused]
    public List<ItemBase> PossibleRecipes => FindItemGroup(RECIPE) ?? [];
    /// <summary>
    /// If the group is missing, each call returns a new empty list, so items added to that list are
    /// lost. Otherwise this is the stored list itself.
    /// </summary>
    public List<ItemBase> PossibleArtifacts => FindItemGroup(ITEM_ARTIFACT) ?? [];

    [Unused]
    public List<ItemBase> PossibleResources => FindItemGroup(COIN) ?? [];

    [Unused]
    public List<ItemBase> PossibleBlackStones => FindItemGroup(STONE) ?? [];

    [Unused]
    public List<ItemBase> PossibleCatalysts => FindItemGroup(CATALYST) ?? [];

    [Unused]
    public int PossibleRecipesCount => PossibleRecipes.Count;
    public int PossibleArtifactsCount => PossibleArtifacts.Count;

    [Unused]
    public int PossibleResourcesCount => PossibleResources.Count;

    [Unused]
    public int PossibleBlackStonesCount => PossibleBlackStones.Count;

    [Unused]
    public int PossibleCatalystsCount => PossibleCatalysts.Count;

    // The following lists are null if the chest cannot contain such items. The lists above are empty in this case.
    [Unused]
    public List<ItemBase> PossiblePremiums => FindItemGroup(PREMIUM);

    [Unused]
    public List<ItemBase> PossibleRunes => FindItemGroup(RUNE);

    [Unused]
    public List<ItemBase> PossibleEnchants => FindItemGroup(ENCHANT_ITEM);

    [Unused]
    public List<ItemBase> PossibleTimeScrolls => FindItemGroup(TIME_SCROLL);

    [Unused]
    public List<ItemBase> PossibleDye => FindItemGroup(DYE);

    [Unused]
    public List<ItemBase> PossibleSkins => FindItemGroup(SKIN);

    /// <summary>The interface message that shows how the chest is opened.</summary>
    public string OpenChestEvent => GetOpenChestEvent();

    /// <summary>The screen that shows how the chest is opened.</summary>
    [Unused]
    public ContentReference UIAsset => GetUIAsset();

    /// <summary>The model of the chest on the screen from <see cref="UIAsset"/>.</summary>
    [Unused]
    public ContentReference ChestAsset => GetChestAsset();

    public string GetOpenChestEvent() => _clientConfig?.OpenChestEvent ?? "";

    [Unused]
    public ContentReference GetUIAsset() => _clientConfig?.UITemplate;

    [Unused]
    public ContentReference GetChestAsset() => _clientConfig?.ChestTemplate;

    List<ItemBase> FindItemGroup(string keyword) => PossibleItems.GetValueOrDefault(keyword);

    /// <summary>
    /// Runs once, from the constructor. A second run would add the rewards to AllPossibleRewards
    /// again, because nothing clears that list.
    /// </summary>
    void InitPossibleRewards()
    {
        var loot = ChestItemsParser.ParseData(
            _serverConfig.PossibleLoot,
            entry => LogError($"Loot {entry} of chest {ItemId} cannot be read")
        );
        foreach (var (keyword, entries) in loot)
        {
            // Create returns null for an entry that lacks its range of counts. Such entries are
            // dropped here, so a group can exist and still be empty.
            var items = entries.Select(entry => Create(keyword, entry)).Where(item => item != null).ToList();
            // Stores the list object itself, so the sorting below also applies to the stored
            // group.
            PossibleItems[keyword] = items;
            if (keyword == ITEM_ARTIFACT)
                items.Sort();
            // Must follow the sorting, because AddRange copies the order. Groups keep the order in
            // which their keywords first appear in the loot text.
            AllPossibleRewards.AddRange(items);
        }

        // Only gear given as an ItemTypeRewardItem has a range of rarities. Other items in the
        // group do not affect the result.
        foreach (var gear in PossibleArtifacts.OfType<ItemTypeRewardItem>())
        {
            // Min starts at Astral and Max at Common, so the first entry can move both ends. Later
            // entries only widen the range: after one entry from Common to Common, an entry from
            // Astral to Astral leaves Min at Common and raises Max to Astral.
            if (gear.MinRarity < MinArtifactsRarity)
                MinArtifactsRarity = gear.MinRarity;
            if (gear.MaxRarity > MaxArtifactsRarity)
                MaxArtifactsRarity = gear.MaxRarity;
        }
    }

    /// <summary>
    /// The keyword, not the item, decides which half of the entry is used. A new kind of loot
    /// without a range of counts must be added to the first case, or its entries vanish from the
    /// lists without a message from here.
    /// </summary>
    ItemBase Create(string keyword, ItemWrapper entry)
    {
        if (keyword is RECIPE or ITEM_ARTIFACT)
            return _context.Factory.GetItem(entry.Item); // Unlike all others, these have no range of counts.
        return entry.ChanceItem == null ? null : _context.Factory.GetItem(entry.ChanceItem);
    }

    public sealed class Factory : Factory<InventoryItemDto, ItemChest>;
}
