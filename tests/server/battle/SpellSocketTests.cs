/*
 * Tests the spell deck and the casting of spells with Ada as the player. What she owns and the
 * level of her laboratory are set directly on the server through RunTurn, while deck changes,
 * sales and casts are sent as requests and judged by the error in the reply. In a battle, casts go
 * through the socket of the BattleTestClient, and the other requests through Ada's own. The tests
 * with a battle fill the deck before they request it.
 */
namespace Korvo.Tests.Server;

using Korvo.Const.Battle;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using static Korvo.Remote.RemoteEventName;

/// <summary>Puts spells into slots, casts them and uses them up, like a client.</summary>
public sealed class SpellSocketTests() : ServerFixture(BuiltContent.Game)
{
    const string Bomb = "spell_bomb_01";

    /// <summary>
    /// Reads the deck on the server, not from a reply, so it also shows whether a refused request
    /// has changed anything. A slot whose spell is null appears as "-".
    /// </summary>
    string[] Deck =>
        RunTurn(Ada, turn => turn.Account.Spells.DeckSlots.ConvertAll(slot => slot.SpellId ?? "-")).ToArray();
    /// <summary>
    /// Adds up all stacks of the bomb in the account, and gives 0 if there are none.
    /// </summary>
    long Bombs =>
        RunTurn(Ada, turn => turn.Account.Inventory.Where(item => item.TemplateId == Bomb).Sum(item => item.Count));

    void GrantBombs(int count) => RunTurn(Ada, turn => turn.Grant(ItemType.COIN.Of(Bomb, count)));

    string SetDeckSlot(int slot, string spell, int deck = 0) =>
        Ada.SendRequest(
            deck_update,
            new UpdatePlayerDeckModel
            {
                DeckId = deck,
                SlotIndex = slot,
                SpellId = spell,
            }
        ).Error;

    [Fact]
    public void Only_owned_spells_fit_into_open_slots_and_refusals_resend_the_state()
    {
        GrantBombs(2);
        // Drops what the grant has pushed, so that the count of "player" events below covers the
        // refusals alone.
        Ada.SkipEvents();
        Assert.Equal("error_no_such_spell", SetDeckSlot(0, "spell_heal_01")); // She has only bombs.
        Assert.Equal("error_no_such_spell", SetDeckSlot(0, "soft"));
        Assert.Equal("error_spell_slot_closed", SetDeckSlot(1, Bomb));
        // For slots or decks that do not exist, any refusal will do, so no particular error is
        // expected.
        Assert.All(
            [SetDeckSlot(9, Bomb), SetDeckSlot(-1, Bomb), SetDeckSlot(0, Bomb, deck: 1)],
            error => Assert.NotEqual("ok", error)
        );

        // Each of these six refusals has sent the state again.
        Assert.Equal(3 + 3, Ada.TakeEventNames().Count(name => name == "player"));

        Assert.Equal("ok", SetDeckSlot(0, Bomb));
        Assert.Equal([Bomb, "-", "-", "-"], Deck);
    }

    [Fact]
    public void Spells_can_be_swapped_only_between_open_slots()
    {
        GrantBombs(2);
        SetDeckSlot(0, Bomb);
        // With the second slot closed, the swap has to fail as a whole: the bomb must stay in slot
        // 0 and not get lost.
        Assert.Equal("error_spell_slot_closed", SwapFirstTwoSlots());
        Assert.Equal([Bomb, "-", "-", "-"], Deck);

        OpenSecondSlot();
        Assert.Equal("ok", SwapFirstTwoSlots());
        Assert.Equal(["-", Bomb, "-", "-"], Deck);

        string SwapFirstTwoSlots() =>
            Ada.SendRequest(swap_spells, new SwapSpellModel { SlotIndexFrom = 0, SlotIndexTo = 1 }).Error;
    }

    [Fact]
    public void A_slot_can_be_emptied_even_if_it_is_empty_already()
    {
        GrantBombs(2);
        OpenSecondSlot();
        SetDeckSlot(0, Bomb);
        SetDeckSlot(1, Bomb);
        Assert.Equal("ok", SetDeckSlot(0, ""));
        // The slot is empty by now, and the repeated request must still succeed and leave slot 1
        // alone.
        Assert.Equal("ok", SetDeckSlot(0, ""));
        Assert.Equal(["-", Bomb, "-", "-"], Deck);
    }

    /// <summary>The second slot of the deck needs a laboratory of level 2.</summary>
    void OpenSecondSlot() => RunTurn(Ada, turn => turn.Account.FindHouse("house_laboratory").Level = 2);

    /// <summary>
    /// Call this after the deck is filled. The battle is requested through Ada first, then the
    /// battle client joins, starts the round, and waits until the fight is running and three steps
    /// have passed.
    /// </summary>
    BattleTestClient StartFight()
    {
        Ada.SendRequest(try_battle_start, new TryBattleStartData { MissionId = "camp_1_1" });
        return new BattleTestClient(Server, Ada).StartRound().WaitForStatus(BattleStatus.Update).WaitSteps(3);
    }

    [Fact]
    public void The_last_spell_can_be_cast_only_once_even_from_two_slots()
    {
        GrantBombs(1);
        OpenSecondSlot();
        Assert.Equal("ok", SetDeckSlot(0, Bomb));
        // One bomb may lie in two slots, since a slot does not use up the item. The limit applies
        // only when casting.
        Assert.Equal("ok", SetDeckSlot(1, Bomb));

        var fight = StartFight();
        Assert.Equal("ok", CastFromSlot(0));
        // Both slots draw on the same single bomb. The first cast has taken it, so the second slot
        // has nothing left although it was never used.
        Assert.Equal("error_spell_used_up", CastFromSlot(1));

        string CastFromSlot(int slot) =>
            fight
                .Socket.SendRequest(
                    battle_spell_cast,
                    new SpellCastModel
                    {
                        SpellId = Bomb,
                        SlotIndex = slot,
                        Position = new(6, 3),
                    }
                )
                .Error;
    }

    [Fact]
    public void Spells_in_a_battle_cannot_be_sold()
    {
        RunTurn(Ada, turn => turn.Grant(ItemType.COIN.Of(Bomb, 3)));
        SetDeckSlot(0, Bomb);
        var fight = StartFight();
        var cast = new SpellCastModel { SpellId = Bomb, Position = new(6, 3) };
        Assert.Equal("ok", fight.Socket.SendRequest(battle_spell_cast, cast).Error);
        // One of three bombs is cast, so two are left, exactly as many as are to be sold. The
        // refusal therefore comes from the battle and not from a lack of bombs.
        Assert.Equal("error_spell_in_battle", SellTwo());

        // After the battle, the two that were not cast can be sold.
        fight.PlayToTheEnd();
        Assert.Equal(3 - 1, Bombs);
        Assert.Equal("ok", SellTwo());

        string SellTwo()
        {
            // Looks up the item again for each sale, because the request needs the id of the stack
            // and not the template.
            var bombs = RunTurn(Ada, turn => turn.Account.Inventory.Find(item => item.TemplateId == Bomb));
            return Ada.SendRequest(currency_sell, new SellCurrencyDto { CurrencyToSell = bombs.Id, Count = 2 }).Error;
        }
    }

    [Fact]
    public void A_spell_appears_in_the_next_snapshot_and_is_deducted_after_the_battle()
    {
        RunTurn(Ada, turn => turn.Grant(ItemType.COIN.Of(Bomb, 2)));
        SetDeckSlot(0, Bomb);
        Ada.SendRequest(try_battle_start, new TryBattleStartData { MissionId = "camp_1_1" });
        var fight = new BattleTestClient(Server, Ada);
        // The client has joined, but the round has not started, so even a valid cast is refused.
        Assert.Equal("error_battle_phase", Cast(new(6, 3)).Error);
        fight.StartRound().WaitForStatus(BattleStatus.Update).WaitSteps(3);

        // The replies in order: two cells outside the field, a slot without a spell, a spell that
        // is not in slot 0, and a unit that does not exist. None of them may use up a bomb, which
        // the count of 1 after the first accepted cast confirms later.
        Assert.Equal(
            [
                "error_battle_cell",
                "error_battle_cell",
                "error_no_such_spell",
                "error_no_such_spell",
                ServerError.ERROR_UNIT_NOT_FIND,
            ],
            new[]
            {
                Cast(new(-1, 0)),
                Cast(new(3, 99)),
                Cast(new(6, 3), slot: 1),
                Cast(new(6, 3), "spell_heal_01"),
                Cast(new(6, 3), uid: "e0-0"),
            }.Select(reply => reply.Error)
        );
        // Takes the foe's position from a fresh step, since foes may move between steps. The cell
        // is cut to whole numbers, but the landing is compared with the position itself, so the
        // foe has to stand on whole coordinates here.
        var foe = fight.WaitSteps(1).LastUpdate.entities.Find(entity => entity.TeamId == 2);
        string cast = Assert
            .IsType<BattleSpellCastCallbackModel>(Cast(new((int)foe.Position.X, (int)foe.Position.Y)))
            .CastId;
        // The cast must show up in the very next step. Single fails if its id is missing or
        // appears twice.
        var landed = fight.WaitSteps(1).LastUpdate.fire.Single(fire => fire.uid == cast);
        Assert.Equal(Bomb, landed.spellVisualId);
        Assert.Equal("", landed.ownerId);
        Assert.Equal(foe.Position, landed.pos);

        // The bomb has a radius of 2 cells, does 90 to 110 damage, and can be cast every 12 seconds.
        Assert.Equal(2f, landed.scale);
        // Expects the mean of the range, (90 + 110) / 2 = 100, and exactly one hit on the foe.
        Assert.Equal((90 + 110) / 2, landed.dmgs.Single(hit => hit.Target == foe.Id).DamageMagic);
        Assert.Equal(1, fight.PlayerState.Spells[0].Count);
        // The cooldown may already have run for a step, so it is rounded: 11.8 seconds left would
        // still count as 12.
        Assert.Equal(12f, MathF.Round(fight.PlayerState.Spells[0].Cooldown));
        Assert.Equal("error_spell_resting", Cast(new(6, 3)).Error);
        // The battle keeps its own count, which is 1 by now, while the account still holds both
        // bombs until the battle is over.
        Assert.Equal(2, Bombs);

        fight.SendEvent(battle_leave);
        fight.WaitForStatus(BattleStatus.End).WaitSteps(5);
        Assert.Equal(1, Bombs);
        var log = Json.Read<BattleClientLogsModel>(fight.Socket.GetLastReceived(battle_activity_log));
        // A log without entries may be null, which passes as an empty list.
        Assert.DoesNotContain(log.BattleLogs ?? [], entry => entry.PlayerId < 0);

        RemoteModel Cast(GridPosition cell, string spell = Bomb, int slot = 0, string uid = null) =>
            fight.Socket.SendRequest(
                battle_spell_cast,
                new SpellCastModel
                {
                    SpellId = spell,
                    SlotIndex = slot,
                    Position = cell,
                    Uid = uid,
                }
            );
    }
}
