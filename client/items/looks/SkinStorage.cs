namespace Korvo.Game.Skins;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Protocol;
using Korvo.Settings.Content;
using Korvo.UI;

/// <summary>
/// The customizations for a piece of gear: what the player can choose, and what he has selected but not applied
/// yet.
/// </summary>
[DataRoot("SkinStorage")]
public sealed class SkinStorage : IDisposable
{
    /// <summary>In rubies. The player must always confirm a higher price.</summary>
    const int MaxLowPrice = 49;

    readonly DynamicConfig _dynamicConfig;
    readonly Lazy<ItemFactory> _itemFactory;
    readonly CacheDataController _cacheDataController;
    readonly SpecialReactiveProperty<ClientConfigs> _clientConfigs;
    readonly (string Entry, Action<string, object> Handler)[] _selectionHandlers;
    HashSet<string> _hidden = [];

    /// <summary>
    /// Null until it is first used after an update of the config, because the player may never need it.
    /// </summary>
    SkinCatalogue _catalogue;
    ItemArtifact _selectedArtifact;
    List<SkinGroup> _skinGroups = [];

    public SkinStorage(
        DynamicConfig dynamicConfig,
        Lazy<ItemFactory> itemFactory,
        CacheDataController cacheDataController,
        SpecialReactiveProperty<ClientConfigs> clientConfigs,
        Lazy<ArtifactsStorage> artifactsStorage
    )
    {
        _dynamicConfig = dynamicConfig;
        _itemFactory = itemFactory;
        _cacheDataController = cacheDataController;
        _clientConfigs = clientConfigs;
        OperationPrice = new(artifactsStorage, itemFactory);
        _selectionHandlers =
        [
            (UIConst.SELECTED_SELECTED_SKIN_ITEM_CACHE_NAME, CreateSelectHandler<ItemSkin>(SelectSkin)),
            (UIConst.SELECTED_DYE_ITEM_CACHE_NAME, CreateSelectHandler<ItemDye>(UpdateSelectedDye)),
            (UIConst.SELECTED_TRANSMOG_ITEM_CACHE_NAME, CreateSelectHandler<ItemTransmog>(UpdateSelectedTransmog)),
            (UIConst.SELECTED_PATTERN_ITEM_CACHE_NAME, CreateSelectHandler<ItemShieldPattern>(UpdateSelectedPattern)),
        ];
        dynamicConfig.OnDataUpdated += ClearCatalogue;
        foreach (var (entry, handler) in _selectionHandlers)
            cacheDataController.SubscribeOnUpdate(entry, handler);

        // The handlers are stored, because Dispose needs the same objects.
        static Action<string, object> CreateSelectHandler<T>(Action<T> select) =>
            (_, picked) =>
            {
                if (picked is T item)
                    select(item);
            };
    }

    public void Dispose()
    {
        _dynamicConfig.OnDataUpdated -= ClearCatalogue;
        foreach (var (entry, handler) in _selectionHandlers)
            _cacheDataController.UnsubscribeOnUpdate(entry, handler);
    }

    /// <summary>
    /// The skins that the player has selected but not applied yet, by slot. Null for a skin that does not fit the
    /// selected transmog.
    /// </summary>
    public OrderedDictionary<string, ItemSkin> SelectedSkins { get; } = [];
    public ItemTransmog SelectedTransmog { get; private set; }
    public ItemDye SelectedDye { get; private set; }
    public ItemShieldPattern SelectedPattern { get; private set; }
    public CustomizationComplexPrice OperationPrice { get; }

    public List<ItemTransmog> TransmogItems { get; private set; } = [];
    public bool IsHaveOtherLooks => TransmogItems.Count > 1;
    public bool IsHaveSkinSlots => _skinGroups.Count > 0;
    public List<ItemDye> Dyes => Catalogue.Dyes;
    public List<ItemShieldPattern> Patterns => Catalogue.Patterns;

    /// <summary>The skins for the selected piece, by slot. They depend on the selected transmog.</summary>
    public List<SkinGroup> SkinGroups
    {
        get
        {
            foreach (var group in _skinGroups)
                group.SetTargetItemVisualId(TargetVisualId);
            return _skinGroups;
        }
    }

    /// <summary>The visual id that the selected piece would have after the selected changes.</summary>
    public string TargetVisualId =>
        SelectedTransmog switch
        {
            null => _selectedArtifact?.GetVisualId(),
            ItemTransmog_clear => _selectedArtifact?.Config.VisualId,
            _ => SelectedTransmog.GetTransmogVisualId(),
        };

    public bool IsBuySkinButtonInteractable =>
        OperationPrice
            is {
                IsHaveAnyChanges: true,
                IsSkinOperationFree: false,
                IsHaveResourcesToCompleteSkinOperation: true,
                IsContainsLockedSkin: false
            };
    public bool IsNeedShowApplySkinButton => OperationPrice is { IsHaveAnyChanges: true, IsSkinOperationFree: true };

    [Unused]
    public bool IsSkinOperationFree => OperationPrice.IsSkinOperationFree;
    public bool IsSkinOperationHighPriceInRuby => OperationPrice.GetPriceInRubies() > MaxLowPrice;
    public bool IsShowComplexPrice => OperationPrice.ComplexPrice is { Count: > 0 };
    public bool IsNeedShowPatterns => _selectedArtifact?.Config.Type == ArtifactType.Wpn_Shield;

    SkinCatalogue Catalogue => _catalogue ??= new(_dynamicConfig, _itemFactory.Value, IsHidden);

    // ---- selected piece ----

    /// <summary>
    /// Selects a piece, prepares all lists for it, and marks the customizations that it has now. Does not change those
    /// that the player has selected.
    /// </summary>
    public void SetSkinItemType(ItemArtifact selectedArtifact)
    {
        _selectedArtifact = selectedArtifact;
        TransmogItems = GetTransmogs(selectedArtifact);
        Catalogue.MarkApplied(selectedArtifact);

        string originalIcon = $"{selectedArtifact.GetVisualArtifactConfig()?.Icon}";
        foreach (var clear in TransmogItems.OfType<ItemTransmog_clear>())
            clear.SetIcon(originalIcon);

        // Last, because the groups only contain visible skins, and those with a mark are always visible.
        _skinGroups = [.. selectedArtifact.Config.SkinSlots.Where(Catalogue.Skins.Contains).Select(CreateGroup)];
    }

    List<ItemTransmog> GetTransmogs(ItemArtifact piece)
    {
        if (!Catalogue.Transmogs.Contains(piece.Config.Type))
            return [];
        var candidates = Catalogue.Transmogs[piece.Config.Type].Where(IsOffered);
        return [_itemFactory.Value.GetResetTransmogItem(), .. candidates.Order().Reverse()];

        bool IsOffered(ItemTransmog transmog)
        {
            string model = transmog.GetModelName(piece.IsArtifactForWoman());
            bool isWorn = piece.GetApplyedTransmogId() != "" && model == piece.GetPartModelName();
            return isWorn || transmog.BaseItemCount > 0 && model != piece.GetOriginalPartModelName();
        }
    }

    SkinGroup CreateGroup(string slot)
    {
        // Several rows can be for this slot. The first one with a look counts.
        var look = _dynamicConfig
            .ItemSkinSlotTemplate.Where(template => template.Id == slot)
            .Select(template =>
                _clientConfigs.Value.SkinSlotsConfig.TryGetSkinSlot(template.VisualId, out var found) ? found : null
            )
            .FirstOrDefault(found => found != null);
        var group = new SkinGroup { GroupName = look?.Name, GroupIcon = look?.Icon };
        group.SetSkins([.. Catalogue.Skins[slot].Where(skin => skin.IsVisible)]);
        group.InsertSkin(0, _itemFactory.Value.GetResetSkin(slot));
        return group;
    }

    // ---- selected customizations ----

    public void ClearSelectedData()
    {
        SelectedSkins.Clear();
        SelectedTransmog = null;
        SelectedDye = null;
        SelectedPattern = null;
    }

    public void UpdateSelectedSkin(string slotKey, ItemSkin itemSkin) => SelectedSkins[slotKey] = itemSkin;

    public void UpdateSelectedDye(ItemDye item) => SelectedDye = item;

    public void UpdateSelectedPattern(ItemShieldPattern pattern) => SelectedPattern = pattern;

    /// <summary>Selects a transmog, and deselects the skins that do not fit it.</summary>
    public void UpdateSelectedTransmog(ItemTransmog item)
    {
        SelectedTransmog = item;
        string newVisualId = TargetVisualId; // With the new transmog.
        foreach (var (slot, skin) in SelectedSkins.ToArray())
            if (skin?.IsSkinCanByApplyedToItem(newVisualId) == false)
                SelectedSkins[slot] = null;
    }

    void SelectSkin(ItemSkin skin)
    {
        if (skin.GetUsedSkinSlot(_selectedArtifact?.Config.SkinSlots, out string slot))
            UpdateSelectedSkin(slot, skin);
    }

    /// <summary>Returns the selection for the first of these slots that has one. It can be null.</summary>
    public ItemSkin GetSelectedItem(List<string> slotIds) =>
        slotIds.Find(SelectedSkins.ContainsKey) is { } slot ? SelectedSkins[slot] : null;

    /// <param name="resetSkins">The visual ids of the skins that are removed from the piece.</param>
    /// <param name="returnedItems">The skins that the player gets back.</param>
    public void UpdatePrice(ItemArtifact selectedArtifact, List<string> resetSkins, List<ItemBase> returnedItems) =>
        OperationPrice.UpdatePrice(
            selectedArtifact,
            SelectedSkins,
            SelectedDye,
            SelectedTransmog,
            SelectedPattern,
            resetSkins,
            returnedItems
        );

    // ---- the catalogue ----

    /// <summary>Finds a dye in the catalogue, also if the player owns none.</summary>
    public ItemDye GetDyeItem(string dyeTemplateId) => Dyes.Find(dye => dye.ItemId == dyeTemplateId);

    [Unused]
    public ItemShieldPattern GetPatternItem(string patternTemplateId) =>
        Patterns.Find(pattern => pattern.ItemId == patternTemplateId);

    public bool IsHidden(string itemId) => _hidden.Contains(itemId);

    /// <summary>
    /// Hides these skins, unless the selected piece has one of them. If the list is null, nothing changes.
    /// </summary>
    public void UpdateSkinItems(List<string> itemsToHide)
    {
        if (itemsToHide == null)
            return;

        _hidden = itemsToHide.ToHashSet();
        _catalogue?.HideSkins(IsHidden);
    }

    // The lists for the selected piece stay until the screen selects a piece again.
    void ClearCatalogue() => _catalogue = null;
}
