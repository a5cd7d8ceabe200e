/*
 * Adds a drop chance and a count range to a craft booster. The overrides and the texts read the
 * same DropRange, so one call of Update changes them together.
 */
namespace Korvo.Game.Player.Items;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>A black stone as a possible reward, for example in a chest.</summary>
public sealed class ChanceItemCraftBooster(InventoryItemDto record, ChanceShortItemDto chance, ItemContext context)
    : ItemCraftBooster(record, context)
{
    DropRange _drop = new(chance);

    public override bool IsMinEqualMax => _drop.IsCertain;

    /// <summary>
    /// False only if the highest count equals the lowest and is not above 1: 1 to 1 hides the
    /// count, 3 to 3 and 1 to 2 show it.
    /// </summary>
    public override bool IsShowMinCount => _drop.IsCountShown;

    public float DropChance => _drop.Chance;

    [Unused]
    public int MinCount => _drop.Min;

    [Unused]
    public int MaxCount => _drop.Max;

    [Unused]
    public List<int> MinMaxCount => [MinCount, MaxCount];

    [Unused]
    public string MinMaxCountString => _drop.Format("{0} - {1}");
    public string MinMaxCountShortString => _drop.Format("format.span".Translate());

    [Unused]
    public bool ShowCount => _drop.IsCountShown;

    public override void Update(ChanceShortItemDto dto) => _drop = new(dto);

    public sealed class FactoryChance : Factory<InventoryItemDto, ChanceShortItemDto, ChanceItemCraftBooster>;
}
