/*
 * Adds up pieces per item template and state before comparing, so it does not matter how a side
 * splits them into stacks. Sentences are compared as sets, so two equal stacks told one by one
 * would look like one.
 */
namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>How many pieces there are of each item: free, locked and worn.</summary>
sealed class ItemAgreement : IAgreement
{
    /// <summary>
    /// Entries that are not stackable are skipped. Worn items are named so whether or not they are
    /// locked.
    /// </summary>
    public IEnumerable<string> Known(Player player)
    {
        var stored = player.ArtifactsStorage.AllItems.Values.OfType<ItemBaseStackable>();
        var worn = player.ArtifactsStorage.EquippedItems.Values.OfType<ItemBaseStackable>();
        return Counted([
            .. stored.Select(item => (Name(item, item.IsLocked ? "locked" : "free"), item.ItemCount)),
            .. worn.Select(item => (Name(item, "worn"), item.ItemCount)),
        ]);
    }

    /// <summary>
    /// Coins, rarity tokens and spells are not compared, nor are records in any other status. As on
    /// the client, worn outranks locked.
    /// </summary>
    public IEnumerable<string> Real(Account account) =>
        Counted(
            from record in account.Inventory
            where
                record.Types is not (ItemType.COIN or ItemType.TOKEN_RARITY or ItemType.SPELL)
                && record.Status is ItemStatus.NORMAL or ItemStatus.EQUIPPED
            let unworn = record.Locked ? "locked" : "free"
            let state = record.Status == ItemStatus.EQUIPPED ? "worn" : unworn
            select ($"{state} {record.TemplateId}", record.Count)
        );

    static string Name(ItemBaseStackable item, string state) => $"{state} {item.GetFirstItem().TemplateId}";

    /// <summary>
    /// Free stacks of 3 and 4 of one template become "7 free" and its id. Sums of 0 vanish, so an
    /// empty stack equals none.
    /// </summary>
    static IEnumerable<string> Counted(IEnumerable<(string Name, long Count)> pieces) =>
        pieces
            .AggregateBy(piece => piece.Name, 0L, (sum, piece) => sum + piece.Count)
            .Where(all => all.Value != 0)
            .Select(all => $"{all.Value} {all.Key}");
}
