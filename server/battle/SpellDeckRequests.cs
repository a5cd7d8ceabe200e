namespace Korvo.LocalServer;

using Korvo.Game.DTO;

/// <summary>
/// The slots in which a player takes spells into battle. The client moves the spells at once, so it is told the truth
/// after a refusal.
/// </summary>
static class SpellDeckRequests
{
    [Request(RemoteEventName.deck_update)]
    static void Fill(Turn turn, UpdatePlayerDeckModel request)
    {
        turn.Refresh(RemoteEventName.player);
        turn.Require(request.DeckId == 0);
        var slot = turn.OpenSlot(request.SlotIndex);
        if (string.IsNullOrEmpty(request.SpellId))
            slot.SpellId = null;
        else
        {
            turn.Require(turn.Account.StockOf(request.SpellId) > 0, "error_no_such_spell");
            slot.SpellId = request.SpellId;
        }
    }

    [Request(RemoteEventName.swap_spells)]
    static void Swap(Turn turn, SwapSpellModel request)
    {
        turn.Refresh(RemoteEventName.player);
        var from = turn.OpenSlot(request.SlotIndexFrom);
        var to = turn.OpenSlot(request.SlotIndexTo);
        (from.SpellId, to.SpellId) = (to.SpellId, from.SpellId);
    }

    /// <summary>The spells that go into a battle now.</summary>
    public static List<Spell> SpellsToTake(this Turn turn) =>
        [
            .. from slot in turn.Account.Spells.DeckSlots
            where turn.Account.IsOpen(slot) && turn.Account.StockOf(slot.SpellId) > 0
            orderby slot.Pos
            select Spell.Of(turn.Content, slot, turn.Account.StockOf(slot.SpellId)),
        ];

    /// <summary>
    /// Whether heroes have taken a spell into a battle that is not over yet. It is paid for at the end, so until then
    /// it must not go elsewhere.
    /// </summary>
    public static bool IsInBattle(this Turn turn, InventoryItemDto item) =>
        item.Subtypes == ItemType.SPELL && turn.Server.Battles.IsTaken(turn.Player, item.TemplateId);

    /// <summary>Takes away what was cast in a battle, as far as it is still there.</summary>
    public static void UseUp(this Turn turn, Dictionary<string, int> casts)
    {
        foreach (var (spell, count) in casts)
        {
            turn.Pay(
                [ItemType.COIN.Of(spell, Math.Min(count, turn.Account.StockOf(spell)))],
                turn.Account.Inventory.Where(item => item.TemplateId == spell).Select(item => item.Id)
            );
            turn.Announce(new SpellsCast(spell, count));
        }
    }

    /// <summary>The slots as the client gets them.</summary>
    public static SpellDeckClientView DescribeSpells(this Account account) =>
        new()
        {
            Id = account.Spells.Id,
            DeckSlots = account.Spells.DeckSlots.ConvertAll(slot => new SpellSlotDto
            {
                Pos = slot.Pos,
                SpellId = slot.SpellId,
                IsUnlocked = account.IsOpen(slot),
            }),
        };

    static SpellSlotDto OpenSlot(this Turn turn, int position)
    {
        var slot = turn.Account.Spells.DeckSlots.Find(slot => slot.Pos == position);
        turn.Require(slot != null);
        turn.Require(turn.Account.IsOpen(slot), "error_spell_slot_closed");
        return slot;
    }

    static long StockOf(this Account account, string spell) =>
        account
            .Inventory.Where(item => item.Subtypes == ItemType.SPELL && item.TemplateId == spell)
            .Sum(item => item.Count);
}

/// <summary>A battle is over in which the player has cast a spell so many times.</summary>
public sealed record SpellsCast(string Spell, int Count) : DomainEvent;
