/*
 * Grants eight of each listed spell, then asks the server to put it into the deck slot that
 * matches its place in the list.
 */
namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>Fills the open spell slots, and adds some spare spells.</summary>
sealed class SpellSeeder : ISeeder
{
    public int Order => 60;

    public void SeedMiddleGame(Turn turn) => FillSpellSlots(turn, "spell_bomb_01");

    public void SeedLateGame(Turn turn) => FillSpellSlots(turn, "spell_bomb_01", "spell_heal_01", "spell_frost_01");

    static void FillSpellSlots(Turn turn, params string[] spells)
    {
        // Slots count from 0, so a late game has spell_heal_01 in slot 1 and spell_frost_01 in
        // slot 2.
        foreach (var (slot, spell) in spells.Index())
        {
            turn.Grant(ItemType.COIN.Of(spell, 8)); // Spells are stored like currencies.
            turn.ExecuteRequest(
                RemoteEventName.deck_update,
                new UpdatePlayerDeckModel { SlotIndex = slot, SpellId = spell }
            );
        }
    }
}
