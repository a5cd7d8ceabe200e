/*
 * Adds a drop chance and a count range to a piece of gear. Both live in one DropRange, which the
 * properties read and Update replaces as a whole, so they cannot come from different updates.
 */
namespace Korvo.Game.DTO;

using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>A piece of gear as a possible reward, for example in a chest.</summary>
public sealed class ChanceItemArtifact(
    InventoryItemDto record,
    ChanceShortItemDto chance,
    ItemContext context,
    ItemArtifact.Services services
) : ItemArtifact(record, Rarity.None, context, services)
{
    DropRange _drop = new(chance);

    /// <summary>
    /// In whole per cent: 0.256 from the server becomes 26.
    /// </summary>
    public float DropChance => _drop.Chance;

    [Unused]
    public int MinCount => _drop.Min;

    [Unused]
    public int MaxCount => _drop.Max;

    [Unused]
    public List<int> MinMaxCount => [MinCount, MaxCount];

    public override void Update(ChanceShortItemDto dto) => _drop = new(dto);

    public sealed class FactoryChance : Factory<InventoryItemDto, ChanceShortItemDto, ChanceItemArtifact>;
}
