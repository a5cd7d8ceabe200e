/*
 * Adds a drop chance and a count range to a spell. The count, the display flags and the texts are
 * computed from one DropRange on each access, so they follow Update without further work.
 */
namespace Korvo.Game.DTO;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Settings.Content;

/// <summary>A spell as a possible reward, for example in a chest.</summary>
public sealed class ChanceSpellItem(
    InventoryItemDto record,
    ChanceShortItemDto chance,
    PlayerSpellDTO spellConfig,
    CurrencyTemplateDto currencyConfig,
    SpellConfig clientSpellConfig,
    ItemContext context,
    ItemHelper itemHelper
) : SpellItem(record, spellConfig, currencyConfig, clientSpellConfig, context, itemHelper)
{
    DropRange _drop = new(chance);

    /// <summary>
    /// A possible reward has no single count, so the lowest one stands in: a drop of 2 to 5 counts
    /// as 2.
    /// </summary>
    public override long BaseItemCount => MinCount;

    public override bool IsMinEqualMax => _drop.IsCertain;

    public override bool IsShowMinCount => _drop.IsCountShown;

    public float DropChance => _drop.Chance;
    public int MinCount => _drop.Min;

    [Unused]
    public int MaxCount => _drop.Max;

    [Unused]
    public List<int> MinMaxCount => [MinCount, MaxCount];

    [Unused]
    public string MinMaxCountString => _drop.Format("{0} - {1}");
    /// <summary>
    /// The translated format is used only for a real range; 5 to 5 gives just "5". It is looked up
    /// on each access, not stored.
    /// </summary>
    public string MinMaxCountShortString => _drop.Format("format.span".Translate());

    [Unused]
    public bool ShowCount => _drop.IsCountShown;

    public override void Update(ChanceShortItemDto dto) => _drop = new(dto);

    public sealed class FactoryChance
        : Factory<
            InventoryItemDto,
            ChanceShortItemDto,
            PlayerSpellDTO,
            CurrencyTemplateDto,
            SpellConfig,
            ChanceSpellItem
        >;
}
