/*
 * Combines the inventory records of an enchantment with its template, its visual config and its
 * optional perk. The constructor looks these up once and builds the install cost and the list of
 * effects from them, so later reads only return prepared data. Rarity, level and categories come
 * from the template, while icon, name and description come from the visual config. Either can be
 * missing, and the getters are written to cope with that.
 */
namespace Korvo.Game.DTO;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Settings.Content;

/// <summary>
/// An enchantment that is not applied yet. Its characteristics are ranges: the final values are rolled when it is
/// applied.
/// </summary>
public sealed class EnchantmentItem : ItemBaseStackable, IHaveItemAudioEvents
{
    readonly EnchantmentTemplate _enchantTemplate;
    readonly EnchantConfig _enchantConfig;
    readonly PerkDto _perk;

    public EnchantmentItem(InventoryItemDto record, EnchantmentTemplate template, ItemContext context)
        : base(context)
    {
        // Added before the template is checked, so that the item has its record even if the
        // constructor returns early.
        AddRecord(record);
        _enchantTemplate = template;
        if (template == null)
        {
            LogError($"Config for enchantment {record.TemplateId} not found");
            // InsertCost and EffectsList then keep their empty initial lists, so callers can still
            // loop over them.
            return;
        }
        // A missing visual config is only logged and does not stop the setup, because the cost,
        // the effects and the sell price do not depend on it.
        if (!context.Looks.EnchantsConfig.TryGetEnchant(template.VisualId, out _enchantConfig))
            LogError($"Visual config {template.VisualId} for enchantment {template.Id} not found");
        if (!string.IsNullOrEmpty(template.Perk))
            context.Config.TryGetPerkTemplate(template.Perk, out _perk);
        InsertCost = CreateItems(context.Factory, template.InstallCost);
        EffectsList = CreateEffectsCollection(template); // After the perk, which it includes.
        _sellCount = template.SellPrice;
    }

    public override ItemType ItemType => ItemType.ENCHANT_ITEM;
    public override string ItemIcon => $"{_enchantConfig?.Icon}";
    public override string ItemIconSmall => ItemIcon;
    public override Rarity ItemRarity => _enchantTemplate?.Rarity ?? Rarity.None;
    public override string Uid => First?.Id;
    public override string ItemId => _enchantTemplate?.Id ?? "";
    public override string MainCategory => _enchantTemplate?.MainCategory ?? "";
    public override string SubCatagory => _enchantTemplate?.SubCategory ?? "";
    public override bool IsVisible => true;
    public override int ItemLevel => _enchantTemplate?.Level ?? 0;
    public override string ItemNameLocalized => GetNameOrId(_enchantConfig?.Name);
    public override string LocalizedDescription => DescriptionLocalized;
    public override string LocalizedShortDescription => "ench_shortdesc".Translate();
    public override long Limit => StorageLimit;

    public string DescriptionLocalized => GetText(_enchantConfig?.Description);

    [Unused]
    public string FactionIcon => (_enchantTemplate?.Faction ?? FactionType.None).ToString();
    public bool IsHaveEnchantPerk => _perk != null;
    public string PerkName => _perk?.Name ?? "";
    public string PerkDescription => _perk?.Description ?? "";
    public string PerkIcon => _perk?.Icon ?? "";
    /// <summary>
    /// Null if the template is missing, unlike the lists that the constructor fills.
    /// </summary>
    public List<ArtifactType> ValidArtifactTypes => _enchantTemplate?.ItemTypes;
    public List<EnchantmentEffect> EffectsList { get; } = [];

    /// <summary>The characteristics, which are the same for all types of gear.</summary>
    public List<CharacteristicItem> Characteristics => EffectsList.FirstOrDefault()?.Characteristics;
    public List<ItemBase> InsertCost { get; } = [];

    public EventReference GetSoundEvent(ItemSoundEventType type) => type.ChooseSound(_context.Looks.AudioConfig);

    /// <summary>
    /// Creates an effect for each type of gear, with the perk if there is one. If there is a perk and exactly two
    /// types, creates a single effect for both.
    /// </summary>
    List<EnchantmentEffect> CreateEffectsCollection(EnchantmentTemplate template)
    {
        // Without characteristics there is no effect at all, not even for a perk, and the
        // Characteristics property then returns null.
        if (template.Characteristics.Count == 0)
            return [];

        // All effects share this one sorted list, so a change made through one of them shows up in
        // the others.
        List<CharacteristicItem> stats = [.. template.Characteristics.Select(CreateCharacteristic).Order()];
        // A type without settings stays in the list as null. The number of entries therefore still
        // equals the number of types, which the choice below depends on.
        var kinds = template.ItemTypes.ConvertAll(type =>
            _context.UISettings.TryGetAtrifactTypeSettings(type, out var settings) ? settings : null
        );
        // With a perk, two types give one merged effect and three types give three effects.
        // Without a perk, two types give two.
        if (!IsHaveEnchantPerk || kinds is not [var first, var second])
            return kinds.ConvertAll(kind => Fill(new(), kind));

        var merged = new EnchantmentEffectMerged
        {
            ItemTypeLocalization2 = second?.Localization,
            ItemTypeIcon2 = second?.Icon,
        };
        // The first type goes into the inherited fields, the second is already in the extra ones.
        return [Fill(merged, first)];

        // Returns the same object that it fills, so it serves both the plain and the merged
        // effect.
        EnchantmentEffect Fill(EnchantmentEffect effect, ArtifactTypeSettings kind)
        {
            effect.Characteristics = stats;
            effect.ItemTypeLocalization = kind?.Localization;
            effect.ItemTypeIcon = kind?.Icon;
            effect.IsHavePerk = IsHaveEnchantPerk;
            effect.PerkIcon = PerkIcon;
            effect.PerkName = PerkName;
            effect.PerkDescription = PerkDescription;
            return effect;
        }
    }

    CharacteristicItem CreateCharacteristic(CharacteristicEnchantment range)
    {
        // The empty string replaces null because a dictionary lookup with a null key throws.
        var config = _context.Config.Characteristics.GetValueOrDefault(range.CharacteristicType ?? "");
        // An unknown characteristic still gets a config, marked as hidden, so that Config is never
        // null here.
        var stat = new CharacteristicItem { Config = config ?? new() { Id = range.Id, IsHidden = true } };
        // A range from 5 to 5 becomes the single value 5, while 5 to 8 is kept as a minimum and a
        // maximum.
        if (range.MinValue == range.MaxValue)
            stat.Values = [range.MinValue];
        else
            stat.SetMinMax(range.MinValue, range.MaxValue, "format.span");
        return stat;
    }

    public sealed class Factory : Factory<InventoryItemDto, EnchantmentTemplate, EnchantmentItem>;
}
