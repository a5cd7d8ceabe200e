/*
 * Turns an inventory record of a rune into an item by joining two configs: the template, with
 * rarity, costs and effects, and the visual config, with icon, name, description and sounds. The
 * constructor does these lookups once, and the properties read the results. Callers then pass a
 * weapon's role to TryGetEffectEntity to get the matching effect. A missing config is logged and
 * not thrown, so an incomplete rune can exist.
 */
namespace Korvo.Game.DTO;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Settings.Content;

/// <summary>A rune that is not in a weapon yet. Its effect depends on the role of the weapon.</summary>
public sealed class RuneItem : ItemBaseStackable, IHaveItemAudioEvents
{
    /// <summary>Whether this is only a placeholder object in a view, and not a real rune.</summary>
    [Unused]
    public bool IsFakeRune;

    /// <summary>
    /// Null if the template is unknown. The properties then fall back to values such as
    /// Rarity.None, level 0 and not visible.
    /// </summary>
    readonly RuneTemplate _runeTemplate;
    readonly RuneConfig _runeConfig;

    public RuneItem(InventoryItemDto record, ItemContext context, RuneEffectEntity.Factory effectFactory)
        : base(context)
    {
        // Comes before the lookups, so that even a rune without a template holds its record.
        AddRecord(record);
        _runeTemplate = context.Config.GetRuneConfig(record.TemplateId);
        if (_runeTemplate == null)
        {
            LogError($"Config for rune {record.TemplateId} not found");
            // RuneEffects and InsertCost stay empty lists here, not null.
            return;
        }
        // Needs the template for the visual id. A failure does not stop the construction, so
        // effects and costs are still filled in.
        if (!context.Looks.RunesConfig.TryGetRune(_runeTemplate.VisualId, out _runeConfig))
            LogError($"Visual config {_runeTemplate.VisualId} for rune {_runeTemplate.Id} not found");
        // The iterator is lazy and reads _runeTemplate. The spread runs it to the end here, so its
        // errors are logged once.
        RuneEffects = [.. CreateEffectsEnities(effectFactory).Order()];
        InsertCost = CreateItems(context.Factory, _runeTemplate.Cost);
        _sellCount = _runeTemplate.SellCost;
    }

    public override ItemType ItemType => ItemType.RUNE;
    /// <summary>
    /// The interpolation turns a missing icon into an empty string instead of null.
    /// </summary>
    public override string ItemIcon => $"{_runeConfig?.Icon}";
    public override string ItemIconSmall => ItemIcon;
    public override Rarity ItemRarity => _runeTemplate?.Rarity ?? Rarity.None;
    public override string Uid => First?.Id;
    public override string ItemId => _runeTemplate?.Id ?? "";
    public override string MainCategory => _runeTemplate?.MainCategory ?? "";
    public override string SubCatagory => _runeTemplate?.SubCategory ?? "";
    public override bool IsVisible => _runeTemplate?.IsVisible ?? false;
    public override int ItemLevel => _runeTemplate?.Level ?? 0;
    public override string ItemNameLocalized => GetNameOrId(_runeConfig?.Name);
    public override string LocalizedDescription => DescriptionLocalized;
    public override string LocalizedShortDescription => "rune_shortdesc".Translate();
    public override int RequestReplaceCost => _runeTemplate?.EnergyForReplacement ?? 0;
    public override int AidRequestCost => _runeTemplate?.AidCost ?? 0;

    public string DescriptionLocalized => GetText(_runeConfig?.Description);

    [Unused]
    public string FactionIcon => (_runeTemplate?.Faction ?? FactionType.None).ToString();
    public List<RuneEffectEntity> RuneEffects { get; } = [];
    public List<ItemBase> InsertCost { get; } = [];

    /// <param name="roleId">The "UnitRole" of the weapon.</param>
    public bool TryGetEffectEntity(string roleId, out RuneEffectEntity runeEffect)
    {
        // If several effects share a role, the first in sorted order wins.
        runeEffect = RuneEffects.Find(x => x.RoleConfig.Id == roleId);
        return runeEffect != null;
    }

    public EventReference GetSoundEvent(ItemSoundEventType type) =>
        type.ChooseSound(_runeConfig?.StartCollectSoundEvent, _runeConfig?.EndCollectSoundEvent);

    IEnumerable<RuneEffectEntity> CreateEffectsEnities(RuneEffectEntity.Factory effectFactory)
    {
        foreach (var effect in _runeTemplate.Effects)
        {
            // An effect with an unknown role is skipped, so three effects with one such role give
            // two entities.
            if (_context.Config.GetRoleConfig(effect.UnitRole) is { } role)
                yield return effectFactory.Create(effect, role);
            else
                LogError(
                    $"Error when create RuneItem. Role id {effect.UnitRole} not found for effect {effect.EffectId} in rune {effect.RuneTemplateId}"
                );
        }
    }

    public sealed class Factory : Factory<InventoryItemDto, RuneItem>;
}
