/*
 * Names each item that carries a rune or an enchantment. The client keeps stored and equipped
 * items apart, so both collections are joined, while the server has one inventory. Both sides pass
 * through the same formatter.
 */
namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>Checks that client and server agree on the rune and the enchantment of each item.</summary>
sealed class ImprovementConsistencyCheck : IConsistencyCheck
{
    public IEnumerable<string> DescribeClientState(Player player) =>
        from piece in player
            .ArtifactsStorage.AllItems.Values.Concat(player.ArtifactsStorage.EquippedItems.Values)
            .OfType<ItemArtifact>()
        where piece.IsHaveRune || piece.IsHaveEnchant
        select DescribePiece(piece.Uid, piece.RuneId, piece.EnchantId);

    /// <summary>
    /// A record without customization fails both patterns, so the select never dereferences null.
    /// </summary>
    public IEnumerable<string> DescribeServerState(Account account) =>
        from record in account.Inventory
        where record.Customization is { Rune: not null } or { Enchantment: not null }
        select DescribePiece(record.Id, record.Customization.Rune?.Id, record.Customization.Enchantment?.Id);

    /// <summary>
    /// Null leaves its place empty: only a rune "r1" gives "with r1 ", and only an enchantment "e1"
    /// gives "with  e1".
    /// </summary>
    static string DescribePiece(string uid, string rune, string enchantment) =>
        $"the piece {uid} with {rune} {enchantment}";
}
