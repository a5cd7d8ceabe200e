/*
 * Writes one sentence per unlocked hero, once from the client's unit storage and once from the
 * server's account. The two queries share no helper, so a change to the wording of one must be
 * repeated in the other. Sorting the worn gear keeps the order of slots from counting as a
 * difference.
 */
namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>
/// Checks that client and server agree on the level, rarity, experience and gear of each unlocked hero.
/// </summary>
sealed class HeroConsistencyCheck : IConsistencyCheck
{
    public IEnumerable<string> DescribeClientState(Player player) =>
        from hero in player.UnitStorage.BattleUnits.Cast<PlayerUnit>()
        where hero.GetRealAvailableStatus()
        let worn = hero
            .UnitSlots.Select(hero.OriginalItemBySlot)
            .Where(item => item != null)
            .Select(item => item.Config.ID)
        select $"{hero.Id} at level {hero.Level}, {hero.Rarity}, with {hero.Exp} experience, in {string.Join(' ', worn.Order())}";

    /// <summary>
    /// Gear is held as record ids, so each is looked up in the inventory for its template id. An id
    /// without a record gives null, which joins as empty text.
    /// </summary>
    public IEnumerable<string> DescribeServerState(Account account) =>
        from hero in account.Heroes
        where hero.IsAvailable
        let worn = hero.EquippedArtifacts.Select(id => account.Inventory.Find(record => record.Id == id)?.TemplateId)
        select $"{hero.Id} at level {hero.Level}, {hero.Rarity}, with {hero.Exp} experience, in {string.Join(' ', worn.Order())}";
}
