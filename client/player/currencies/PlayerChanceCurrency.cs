/*
 * Extends the ordinary currency with a range of possible counts and a drop chance, which are all
 * read from one DropRange. The base class receives the minimum as its count and no player limits,
 * so Limit is -1 however much the player can store.
 */
namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>A currency as a possible reward, for example in a chest.</summary>
public sealed class PlayerChanceCurrency(
    CurrencyTemplateDto config,
    ChanceShortItemDto chance,
    InventoryItemDto itemDto,
    ItemContext context,
    ItemHelper itemHelper
) : PlayerCurrency(config, itemDto, chance.MinCount, usePlayerLimits: false, context, itemHelper)
{
    DropRange _drop = new(chance);

    public override bool IsMinEqualMax => _drop.IsCertain;

    public override bool IsShowMinCount => _drop.IsCountShown;

    public float DropChance => _drop.Chance;
    public int MinCount => _drop.Min;
    public int MaxCount => _drop.Max;

    [Unused]
    public List<int> MinMaxCount => [MinCount, MaxCount];

    [Unused]
    public string MinMaxCountString => _drop.Format("{0} - {1}");
    public string MinMaxCountShortString => _drop.Format("format.span".Translate());

    [Unused]
    public bool ShowCount => _drop.IsCountShown;

    /// <summary>
    /// Replaces the whole range at once, so chance, minimum and maximum always come from the same
    /// record. The base class's Count is not touched here.
    /// </summary>
    public override void Update(ChanceShortItemDto dto) => _drop = new(dto);

    public sealed class FactoryChance
        : Factory<CurrencyTemplateDto, ChanceShortItemDto, InventoryItemDto, PlayerChanceCurrency>;
}
