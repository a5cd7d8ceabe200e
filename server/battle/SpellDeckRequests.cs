namespace Korvo.LocalServer;

using Korvo.Game.DTO;

/// <summary>
/// Changes the spells in the player's deck. The client shows each change without waiting for the server, so the server
/// always sends back the actual deck, also after a refusal.
/// </summary>
static class SpellDeckRequests
{
    [Request(RemoteEventName.deck_update)]
    static void SetSpell(Turn turn, UpdatePlayerDeckModel request)
    {
        turn.Refresh(RemoteEventName.player); // also sent after a refusal
        turn.Require(request.DeckId == 0); // there is only one deck
        var slot = turn.GetOpenSlot(request.SlotIndex);
        if (string.IsNullOrEmpty(request.SpellId))
            slot.SpellId = null;
        else
        {
            turn.Require(turn.Account.CountSpells(request.SpellId) > 0, "error_no_such_spell");
            slot.SpellId = request.SpellId;
        }
    }

    [Request(RemoteEventName.swap_spells)]
    static void SwapSpells(Turn turn, SwapSpellModel request)
    {
        turn.Refresh(RemoteEventName.player); // also sent after a refusal
        var from = turn.GetOpenSlot(request.SlotIndexFrom);
        var to = turn.GetOpenSlot(request.SlotIndexTo);
        (from.SpellId, to.SpellId) = (to.SpellId, from.SpellId);
    }

    /// <summary>The spells that the player takes with him if a battle starts now.</summary>
    public static List<Spell> GetBattleSpells(this Turn turn) =>
        [
            .. from slot in turn.Account.Spells.DeckSlots
            where turn.Account.IsSpellSlotOpen(slot) && turn.Account.CountSpells(slot.SpellId) > 0
            orderby slot.Pos
            select Spell.Create(turn.Content, slot, turn.Account.CountSpells(slot.SpellId)),
        ];

    /// <summary>
    /// Whether the player has taken a spell into an unfinished battle. The spells that he casts are removed only at the
    /// end of the battle, so he must not spend them elsewhere before that.
    /// </summary>
    public static bool IsSpellInBattle(this Turn turn, InventoryItemDto item) =>
        item.Subtypes == ItemType.SPELL && turn.Server.Battles.IsSpellInUse(turn.Player, item.TemplateId);

    /// <summary>Removes spells that were cast in a battle from the inventory, if the player still has them.</summary>
    public static void PayForCasts(this Turn turn, Dictionary<string, int> casts)
    {
        foreach (var (spell, count) in casts)
        {
            // The battle still reserves its spells, so Pay only takes them if they are selected by their ids.
            var spellItems = turn.Account.Inventory.FindAll(item => item.TemplateId == spell);
            long ownedCount = Math.Min(count, turn.Account.CountSpells(spell));
            turn.Pay([ItemType.COIN.Of(spell, ownedCount)], chosenIds: spellItems.Select(item => item.Id));
            turn.Publish(new SpellsCast(spell, count));
        }
    }

    public static SpellDeckClientView CreateSpellDeckView(this Account account) =>
        new()
        {
            Id = account.Spells.Id,
            DeckSlots = account.Spells.DeckSlots.ConvertAll(slot => new SpellSlotDto
            {
                Pos = slot.Pos,
                SpellId = slot.SpellId,
                IsUnlocked = account.IsSpellSlotOpen(slot),
            }),
        };

    static SpellSlotDto GetOpenSlot(this Turn turn, int position)
    {
        var slot = turn.Account.Spells.DeckSlots.Find(slot => slot.Pos == position);
        turn.Require(slot != null);
        turn.Require(turn.Account.IsSpellSlotOpen(slot), "error_spell_slot_closed");
        return slot;
    }

    static long CountSpells(this Account account, string spellId) =>
        account
            .Inventory.Where(item => item.Subtypes == ItemType.SPELL && item.TemplateId == spellId)
            .Sum(item => item.Count);
}

/// <summary>Published after a battle, for each spell that the player has cast in it.</summary>
public sealed record SpellsCast(string Spell, int Count) : DomainEvent;
