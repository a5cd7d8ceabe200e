/*
 * Wraps the inventory record of a time scroll together with its template and the first modifier of
 * that template. The constructor resolves the modifier once, and the getters combine the three on
 * each read: id and count come from the record, name and icons from the template, duration and
 * strength from the modifier. If the template or the modifier is missing, the getters that need it
 * fall back to empty texts and zeros.
 */
namespace Korvo.Game.DTO;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.EconomicModifiers;
using Korvo.Game.Player;

/// <summary>A scroll that speeds up the work in the city for a limited time.</summary>
public sealed class AccelerationScrollItem : ItemBaseStackable, IHaveItemAudioEvents
{
    readonly TimeScrollTemplate _template;
    readonly ModifierTemplateClientView _modifierConfig;

    public AccelerationScrollItem(InventoryItemDto record, TimeScrollTemplate template, ItemContext context)
        : base(context)
    {
        // Comes before the template check, because the id and the count are read from this record
        // without a null check.
        _serverData.Add(record);
        _template = template;
        if (template == null)
            LogError($"Config for scroll {record.TemplateId} not found");
        else if (template.ModifierTemplates is [var modifier, ..]) // A scroll has only one modifier.
            _modifierConfig = context.Config.GetModifierConfig(modifier.Id);
    }

    public override ItemType ItemType => ItemType.TIME_SCROLL;
    public override string ItemIcon => _template?.Icon ?? "";
    public override string ItemIconSmall => _template?.IconSmall ?? "";
    public override long BaseItemCount
    {
        // The count is a field of the record, not the number of records, so setting it changes the
        // record itself.
        get => ServerData.Count;
        set => ServerData.Count = value;
    }
    public override Rarity ItemRarity => _template?.Rarity ?? Rarity.None;
    public override string Uid => ServerData.Id;
    public override string ItemId => _template?.Id ?? "";
    public override string MainCategory => _template?.MainCategory ?? "";
    public override string SubCatagory => _template?.SubCategory ?? "";
    public override bool IsVisible => true;
    public override int ItemLevel => _template?.Level ?? 0;
    public override string ItemNameLocalized => GetText(_template?.Name);
    public override string LocalizedDescription => DescriptionLocalized;
    public override string LocalizedShortDescription => "scroll_booster_shortdesc".Translate();

    public InventoryItemDto ServerData => First;
    public string DescriptionLocalized => GetText(_template?.Description);
    public int BoostTime => _modifierConfig?.ActionDuration ?? 0;
    public double BoostValue => _modifierConfig?.MathValue ?? 0;
    /// <summary>
    /// A value of 2 is shown as "+2" if it is added and as "X2" if it multiplies. Without a
    /// modifier the text is empty.
    /// </summary>
    public string BoostStringValue =>
        _modifierConfig?.MathType switch
        {
            ModifierMathType.ADDITIVE => Localization.Format("+{0}", BoostValue),
            ModifierMathType.MULTIPLY => Localization.Format("X{0}", BoostValue),
            _ => "",
        };
    /// <summary>
    /// Calculated on each read. With a stack limit of 2, one active boost gives false and two give
    /// true; without a modifier it is false.
    /// </summary>
    public bool IsFullStacked => IsStackFull();

    [Unused]
    public string BackIcon => "acceleration_card_base_scrolls";

    /// <summary>The number of scrolls that are used up at once.</summary>
    public int Price => 1;

    /// <summary>Whether as many scrolls of this category are active as are allowed at the same time.</summary>
    public bool IsStackFull() =>
        _modifierConfig is { } modifier
        && _context.Formulas.TryGetAllBoosts(modifier.TargetType, modifier.Category, out var boosts)
        && boosts.Count >= modifier.StackLimit;

    public EventReference GetSoundEvent(ItemSoundEventType type) => type.ChooseSound(_context.Looks.AudioConfig);

    public sealed class Factory : Factory<InventoryItemDto, TimeScrollTemplate, AccelerationScrollItem>;
}
