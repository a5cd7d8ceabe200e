/*
 * Reduces both inventories to totals per state and template, so that it does not matter how items
 * are split into stacks. Each side first yields pairs of a name, such as "free ore", and a count.
 * SumByName then merges equal names and writes the sentences, so both sides must build their names
 * alike.
 */
namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>
/// Checks that client and server agree on how many of each item the player has: free, locked and worn.
/// </summary>
sealed class ItemConsistencyCheck : IConsistencyCheck
{
    public IEnumerable<string> DescribeClientState(Player player)
    {
        var stored = player.ArtifactsStorage.AllItems.Values.OfType<ItemBaseStackable>();
        var worn = player.ArtifactsStorage.EquippedItems.Values.OfType<ItemBaseStackable>();
        return SumByName([
            .. stored.Select(item => (DescribeItem(item, item.IsLocked ? "locked" : "free"), item.ItemCount)),
            .. worn.Select(item => (DescribeItem(item, "worn"), item.ItemCount)),
        ]);
    }

    /// <summary>
    /// The last "or" belongs to the status pattern, so the exclusion of types applies to equipped
    /// records too. A record that is both locked and equipped counts as worn.
    /// </summary>
    public IEnumerable<string> DescribeServerState(Account account) =>
        SumByName(
            from record in account.Inventory
            where
                record.Types is not (ItemType.COIN or ItemType.TOKEN_RARITY or ItemType.SPELL)
                && record.Status is ItemStatus.NORMAL or ItemStatus.EQUIPPED
            let unworn = record.Locked ? "locked" : "free"
            let state = record.Status == ItemStatus.EQUIPPED ? "worn" : unworn
            select ($"{state} {record.TemplateId}", record.Count)
        );

    static string DescribeItem(ItemBaseStackable item, string state) => $"{state} {item.GetFirstItem().TemplateId}";

    /// <summary>
    /// Stacks of 3 and 4 named "free ore" become "7 free ore". A total of zero is dropped, so an
    /// empty stack equals a missing one.
    /// </summary>
    static IEnumerable<string> SumByName(IEnumerable<(string Name, long Count)> counts) =>
        counts
            .AggregateBy(piece => piece.Name, 0L, (sum, piece) => sum + piece.Count)
            .Where(all => all.Value != 0)
            .Select(all => $"{all.Value} {all.Key}");
}
