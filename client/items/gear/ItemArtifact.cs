namespace Korvo.Game.DTO;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Craft;
using Korvo.Game.Player;
using Korvo.Game.Technology;
using Korvo.Protocol;
using Korvo.Settings.Content;
using Korvo.UI;

/// <summary>
/// A piece of gear for heroes or workers. Identical pieces are one item with a count. Other parts of this class
/// contain the rune, the enchantment and the perks, the changed appearance, and the gear score.
/// </summary>
public partial class ItemArtifact : ItemBaseStackable, INotificationBadge, IHaveItemAudioEvents
{
    /// <summary>
    /// True if a craft would use up this piece although a lower rarity is enough. The player must then confirm this.
    /// </summary>
    public bool IsRarityGreaterWhenRequired;

    readonly Services _services;
    readonly ItemType _itemType;
    readonly bool _isFakeItem;
    readonly bool _isMinimalRaritySetted;
    readonly long _fakeCount;
    readonly ArtifactConfig _visualConfig;
    INotificationBadge _parent;
    PlayerUnit _playerUnit;
    CharacteristicsContainer _characteristicsContainer;
    float _gearScore;

    /// <param name="data">
    /// The record of the piece. If it has no id, the player does not own the piece. It is then part of a price or a
    /// reward, for example.
    /// </param>
    /// <param name="minimalRarity">
    /// The required rarity, if the record only contains the id of a base item. Otherwise, it is not used.
    /// </param>
    public ItemArtifact(InventoryItemDto data, Rarity minimalRarity, ItemContext context, Services services)
        : base(context)
    {
        _serverData.Add(data);
        _services = services;
        _isFakeItem = string.IsNullOrEmpty(data.Id);
        _fakeCount = data.Count;

        bool isBaseItem = IsBaseItem(data.Types);
        _itemType = isBaseItem ? ItemType.BASE_ITEM : ItemType.ITEM;
        _isMinimalRaritySetted = isBaseItem && minimalRarity != Rarity.None;
        var lowestRarity = _isMinimalRaritySetted ? minimalRarity : Rarity.Common;
        Config = isBaseItem
            ? GetLowestArtifactWithBaseId(data.TemplateId, context.Config, lowestRarity)
            : context.Config.ArtifactsMap.GetValueOrDefault(data.TemplateId);
        if (Config == null)
        {
            // Never happens to a piece from the factory, which has checked this.
            LogError($"Config for {(isBaseItem ? "base " : "")}artifact {data.TemplateId} not found");
            return;
        }

        // A base item only represents a required piece. It never has a rune or an enchantment.
        if (!isBaseItem)
        {
            DetectRune();
            UpdateEnchantsData(updateOnly: false);
            _isRuneEffectExistForItem = IsRuneEffectExistForThisItem();
            _isEnchantsExistForItem = true; // IsItemCanHaveEnchant also checks the slot.
        }

        _visualConfig = context.Looks.ArtifactsConfig.GetArtifact(Config.VisualId);
        if (_visualConfig == null)
            LogError($"Visual config with id {Config.VisualId} for artifact {data.TemplateId} not found");
        _sellCount = ItemPrices.GetSellPrice(Config);
        CreateRunePerks();
        CalculateGearScore();
    }

    public ItemArtifactDTO Config { get; }

    [Unused]
    public List<InventoryItemDto> ServerData => _serverData;

    public override ItemType ItemType => _itemType;
    public override string ItemIcon => $"{CurrentVisualConfig?.Icon}";
    public override string ItemIconSmall => _visualConfig?.GetSmallIconString(Config) ?? "";
    public override long BaseItemCount => _isFakeItem ? _fakeCount : Count;
    public override Rarity ItemRarity => Config.Rarity;
    public override string Uid => First?.Id ?? "";
    public override string ItemId => Config.ID;
    public override bool IsSupportBaseId => true;
    public override string BaseId => Config.BID;
    public override string MainCategory => Config.MainCategory;
    public override string SubCatagory => Config.SubCategory;
    public override bool IsVisible => Config.IsVisible && !IsEquipped;
    public override int ItemLevel => Config.Level;
    public override string ItemNameLocalized => _visualConfig == null ? ItemId : GetNameOrId(_visualConfig.Name);
    public override string LocalizedDescription => GetText(_visualConfig?.Description);
    public override int RequestReplaceCost => Config.EnergyForReplacement;
    public override int AidRequestCost => Config.AidCost;
    public override bool IsConfirmRequired => Customizations != CustomizationKinds.Nothing;

    /// <summary>Whether the player would lose <see cref="LostItems"/> by selling or using up the piece.</summary>
    public bool IsAnythingLost => (Customizations & ~CustomizationKinds.Skins) != CustomizationKinds.Nothing;

    /// <summary>Everything that is lost together with the piece: all customizations except the skins.</summary>
    public List<ItemBase> LostItems
    {
        get
        {
            if (GetCustomizationData() is not { } customization)
                return [];

            var carried = new List<ShortItemDto>();
            if (customization.Enchantment != null)
                carried.Add(ItemType.ENCHANT_ITEM.Of(customization.Enchantment.Id));
            if (customization.Rune != null)
                carried.Add(ItemType.RUNE.Of(customization.Rune.Id));
            foreach (var dye in customization.Dyes ?? [])
                carried.Add(ItemType.DYE.Of(dye.DyeTemplate));
            if (IsHavePatternCustomization())
                carried.Add(ItemType.SHIELD_PATTERN.Of(customization.PatternId));

            var lost = CreateItems(_context.Factory, carried);
            if (_transmogData != null)
                lost.Add(_context.Factory.GetTransmogItem(_transmogData.ServerConfig));
            return lost;
        }
    }

    /// <summary>
    /// Whether the player does not own the piece. The flag of the same name in the base class is only true for what the
    /// shop sells.
    /// </summary>
    [Unused]
    public new bool IsFakeItem => _isFakeItem;

    /// <summary>
    /// The number of records. For a piece that the player does not own, use <see cref="ItemBase.ItemCount"/> instead.
    /// </summary>
    public int Count => _serverData.Count;
    public CustomizationKinds Customizations => First?.CustomizationKinds ?? CustomizationKinds.Nothing;
    public bool IsEquipped => First?.Status == ItemStatus.EQUIPPED;
    public ArtifactType ArtifactType => Config.Type;
    public bool IsPvP => Config.IsPvp;
    public string GroupId => Config.GroupId;

    /// <summary>A text key, like <see cref="TypeLocale"/>.</summary>
    public string SlotLocale => Config.Slot.ToString();
    public string TypeLocale => Config.Type.ToString();

    [Unused]
    public string LevelLocale => $"{"item_info_level".Translate()}: {Config.Level}";
    public CharacteristicsContainer CharacteristicsContainer => GetCharacteristicsContainer();

    /// <summary>
    /// Whether this represents a required piece for which any rarity is allowed, or any above a minimum.
    /// </summary>
    public bool BaseIdAsTemplate => _itemType == ItemType.BASE_ITEM;
    public override bool ShowMinimalRarityTooltip => _isMinimalRaritySetted;
    public override bool ShowAnyRarityTooltip => BaseIdAsTemplate && !_isMinimalRaritySetted;

    public bool IsWeapon =>
        Config.Type
            is (>= ArtifactType.Wpn_Sword and <= ArtifactType.Wpn_Handcanno and not ArtifactType.Wpn_Shield)
                or ArtifactType.Wpn_Orb;

    /// <summary>True for shields, armour and rings, but not for belts, gloves and amulets.</summary>
    [Unused]
    public bool IsArmor =>
        Config.Type
            is ArtifactType.Wpn_Shield
                or (>= ArtifactType.Armor_Light_Helmet and <= ArtifactType.Armor_Heavy_Legs)
                or ArtifactType.Armor_Ring
                or ArtifactType.Armor_Cloth_Helmet
                or ArtifactType.Armor_Cloth_Body;

    public bool IsCanHaveCustomization => IsCustomizable();

    [Unused]
    public bool IsNeedItemInfoPopupCorrection => _isFakeItem && IsCustomizable();

    [Unused]
    public bool IsAllCustomizationsComplete => false;

    [Unused]
    public bool IsTransmogConfirmRequired => IsConfirmRequired || IsRarityGreaterWhenRequired;

    /// <summary>The name of the hero who wears the item; null if no hero wears it.</summary>
    public string HeroName => _playerUnit?.NameLocale;
    public string HeroTemplateId => _playerUnit?.TemplateId;

    /// <summary>Whether a hero who has joined the player wears the piece.</summary>
    [Unused]
    public bool IsCanShowInRunes => _playerUnit?.IsAvailable ?? false;
    public UnitRoleConfig RoleConfig => _context.Looks.UnitRolesConfig.GetRoleByWeaponRoleName(Config.UnitRole);

    /// <summary>The roles that can wear the piece; empty if every hero can, because "any" is not a role.</summary>
    public List<UnitRoleTemplateDTO> Roles =>
        [.. Config.ForRoles.Select(_context.Config.GetRoleConfig).Where(role => role != null)];
    public bool IsForSomeRoles => Roles.Count > 0;
    public bool IsForWorkers => IsWorkerItem();

    [Unused]
    public string UnitRoleSlotIcon => $"{RoleConfig?.WeaponSlotBackgroundIcon}";

    [Unused]
    public bool WillChangeRole => CheckCurrentArtifactRoleDifference();

    [Unused]
    public INotificationBadge BadgeInterface => this;

    public List<string> GetId() => GetIdslist(Count);

    public INotificationBadge GetParent() => _parent;

    public void SetParent(INotificationBadge parent) => _parent = parent;

    public EventReference GetSoundEvent(ItemSoundEventType type) =>
        type.ChooseSound(_visualConfig?.StartCollectSoundEvent, _visualConfig?.EndCollectSoundEvent);

    public void SetHero(PlayerUnit playerUnit) => _playerUnit = playerUnit;

    /// <summary>Returns the base id, because the price of a request changes for all rarities at once.</summary>
    public override string GetIdForPriceMultiplier() => BaseId;

    [Unused]
    public override bool IsCanStack() => Customizations == CustomizationKinds.Nothing && !IsLocked;

    [Unused]
    public bool IsStatusChanged(string uid, ItemStatus status) =>
        _serverData.Find(record => record.Id == uid) is { } found && found.Status != status;

    public bool IsWorkerItem() => Config.Slot is >= ArtifactSlot.Smith_Tool and <= ArtifactSlot.Alchimist_Cloth;

    public bool IsCustomizable() =>
        (IsWeapon || Config.Type == ArtifactType.Wpn_Shield || Config.SkinSlots.Count > 0)
        && _services.CampaignStorage.IsTutorialCampaignCompleted;

    public bool IsCompatibleWithRole(string role) => Config.ForRoles.Contains(role) || Config.ForRoles.Contains("any");

    /// <summary>Whether the selected hero's role would change with this piece instead of the current one.</summary>
    [Unused]
    public bool CheckCurrentArtifactRoleDifference()
    {
        var hero = _context.Cache.GetData(UIConst.SELECTED_UNIT_CACHE_NAME) as PlayerUnit;
        var weapon = hero?.ItemBySlot(ArtifactSlot.MAIN_HAND);
        bool hasTwoHandedWeapon = weapon != null && BaseUnit.IsTwoHandedWeapon(weapon.ArtifactType);

        // The hero would have to put such a weapon away to carry a shield.
        if (hasTwoHandedWeapon && ArtifactType == ArtifactType.Wpn_Shield)
            return true;

        bool determinesRole = IsWeapon || ArtifactType == ArtifactType.Unarmed;
        if (!determinesRole)
            return false;

        var worn = _context.Cache.GetData<ItemArtifact>(UIConst.OLD_SELECTED_ITEM_CACHE_NAME);
        return worn == null || worn.RoleConfig != RoleConfig;
    }

    public CharacteristicsContainer GetCharacteristicsContainer() =>
        _characteristicsContainer ??=
            Config == null
                ? new()
                : new(
                    _context.Config,
                    _context.Formulas,
                    Config.Parameters,
                    isNeedShowCompareValuesAsResultValues: false,
                    isNeedReplaceValueByLabel: true
                );

    /// <summary>
    /// Finds the template with this base id and exactly this rarity. If there is none, returns the first template with
    /// the base id, which has the lowest rarity.
    /// </summary>
    public static ItemArtifactDTO GetLowestArtifactWithBaseId(string baseId, DynamicConfig cfg, Rarity minimalRarity) =>
        cfg.ItemArtifacts.Find(template => template.BID == baseId && template.Rarity == minimalRarity)
        ?? cfg.ItemArtifacts.Find(template => template.BID == baseId);

    /// <summary>The services that gear uses to check the player's progress.</summary>
    public sealed record Services(
        RequirementsController RequirementsController,
        RuneController RuneController,
        TechnologyStorage TechnologyStorage,
        CampaignStorage CampaignStorage,
        CraftStorage CraftStorage
    );

    public sealed class Factory : Factory<InventoryItemDto, Rarity, ItemArtifact>;
}
