/*
 * Drives one game through the spells screen and through battles, with its server running beside
 * it. On the spells screen, icons are dragged and the client's deck is compared with the one the
 * server keeps. In a battle, the tests place heroes, start the fight and await the status Update
 * before they touch a card. What became of a card is then read from the marked cells, the cast
 * signals, the remaining count or the server's own messages. The walks through a battle end by
 * giving up and going home.
 */
namespace Korvo.Tests.Battle;

using System.Numerics;
using Korvo.Battle.WorldSpace;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Spells;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.UI;

/// <summary>Spells on their way from the shelf through the deck into a battle.</summary>
public sealed class SpellWalks
{
    /// <summary>
    /// Adds up the marks of all the areas found, so zero means that none of them shows a cell.
    /// </summary>
    static int Marks =>
        SceneObject.FindAll<ActiveSpellArea>().Sum(area => area.GetCells().Count(mark => mark.ActiveSelf));

    /// <summary>
    /// Keeps the order of the slots and writes "-" for an empty one, so that gaps can be compared
    /// too.
    /// </summary>
    static string[] Deck(Driver game) =>
        [.. game.Get<SpellStorage>().SpellSlots.Select(slot => slot.SelectedSpell?.ItemId ?? "-")];

    /// <summary>
    /// The server's side of Deck, in the same form. It is read inside a turn and handed out through
    /// the captured array, so it relies on Act having run the callback when it returns.
    /// </summary>
    static string[] Kept(Driver game)
    {
        string[] slots = [];
        game.Pair.Act(turn => slots = [.. turn.Account.Spells.DeckSlots.Select(slot => slot.SpellId ?? "-")]);
        return slots;
    }

    [Fact]
    public void The_deck_is_arranged_by_dragging_and_the_server_keeps_it() =>
        Walk.Late.Through(game =>
        {
            game.Send("show_spells_screen").See("spells");
            Assert.Equal(["spell_bomb_01", "spell_heal_01", "spell_frost_01", "-"], Deck(game));
            game.Drag("icon_spell_storm_01", "plus").See("spells full");
            // The fourth slot was the only free one, so storm lands there and the others stay.
            Assert.Equal(["spell_bomb_01", "spell_heal_01", "spell_frost_01", "spell_storm_01"], Deck(game));
            game.Drag("icon_spell_storm_01", "icon_spell_bomb_01");
            // Storm and bomb change places, and no spell falls out of the deck.
            Assert.Equal(["spell_storm_01", "spell_heal_01", "spell_frost_01", "spell_bomb_01"], Deck(game));
            game.Drag("icon_spell_heal_01", "Barrel Wall");
            // Heal leaves the deck and its slot stays empty; the spells behind it do not move up.
            Assert.Equal(["spell_storm_01", "-", "spell_frost_01", "spell_bomb_01"], Deck(game));
            Assert.Equal(Deck(game), Kept(game));
            game.Tap("Warm Rain").Tap("Brew").See("spell recipe");
            Assert.Equal("CraftScreenNode", Sight.Node);
            Assert.Equal(
                "spell_heal_01",
                game.Get<CacheDataController>()
                    .GetData<CraftItem>(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME)
                    .MainItemResult.ItemId
            );
            game.GoHome();
        });

    [Fact]
    public void What_is_dropped_on_a_locked_slot_goes_into_the_first_free_one() =>
        Walk.Middle.Through(game =>
        {
            game.Send("show_spells_screen").Drag("icon_spell_bomb_01", "lock #2");
            // The second slot is the first free one, since the spell was lifted out of the first.
            Assert.Equal(["-", "spell_bomb_01", "-", "-"], Deck(game));
            Assert.Equal(Deck(game), Kept(game));
            game.Tap("lock").See("spell slot locked").GoHome();
            game.Pair.Act(turn =>
                turn.Pay(
                    ItemType.COIN.Of(
                        "spell_bomb_01",
                        turn.Account.Inventory.Find(item => item.TemplateId == "spell_bomb_01").Count
                    )
                )
            );
            // The turn has paid away as many bombs as the account had, so none is left when the
            // screen opens.
            game.Rest().Send("show_spells_screen").Expect("None left").GoHome();
        });

    [Fact]
    public void A_spell_is_drawn_from_its_card_lands_where_it_is_let_go_and_is_used_up() =>
        Walk.Late.Through(game =>
        {
            // Asks the storage at each call, so the same function gives the count before and after
            // the battle.
            long Bombs() => game.Get<SpellStorage>().GetSpellById("spell_bomb_01").ItemCount;
            long before = Bombs();
            game.StartBattle("camp_3_8")
                .PlaceHeroes()
                .Fight()
                .Await(() => Placing.Battle.Status.Value == BattleStatus.Update, "the fight");
            game.Wait(1);
            var foe = Placing.Battle.UnitsInBattle.Units.Values.First(unit => unit.Team == TeamAttitude.Enemy);
            game.See("spell cards");
            game.Tap("icon_spell_bomb_01").Drag("icon_spell_bomb_01", "icon_spell_heal_01");
            // Another card is no target, so the bomb must not have marked an area.
            Assert.Equal(0, Marks);
            game.Tap("icon_spell_bomb_01").Tap("icon_spell_bomb_01");
            // Tapping the same card twice selects and deselects it, which leaves no spell in the
            // cache.
            Assert.Null(game.Get<CacheDataController>().GetData(UIConst.SELECTED_SPELL_CACHE_NAME));
            // Fixed at this moment. The second drag below uses the same cell, wherever the foe is
            // by then.
            var cell = Placing.Field.GetCellPosition(foe.Position);
            game.Tap("icon_spell_bomb_01");
            game.Drag(Driver.PlaceOf("icon_spell_bomb_01"), Placing.PlaceOf(cell)).See("spell cast");
            Assert.NotEqual(0, Marks);
            game.Wait(2).See("spell landed");
            Assert.Equal(0, Marks);
            game.Tap("icon_spell_heal_01").Drag(Driver.PlaceOf("icon_spell_bomb_01"), Placing.PlaceOf(cell));
            // The bomb is not ready, and touching its card has to drop the choice of heal.
            // Otherwise heal could be cast on this cell.
            Assert.Equal(0, Marks);
            game.GiveUp()
                .Tap("Leave")
                .Tap("potion")
                .Await(() => Sight.Node == "SpellsScreenNode", "the spells in the town");
            // Only the drag that marked an area has used up a bomb, and it stays used up after
            // giving up.
            Assert.Equal(before - 1, Bombs());
            game.GoHome();
        });

    [Fact]
    public void A_spell_that_is_let_go_behind_a_question_is_kept() =>
        Walk.Late.Through(game =>
        {
            int casts = 0;
            game.Get<GameMessenger>().Subscribe<SpellCastedSignal>(_ => casts++);
            game.StartBattle("camp_3_8").PlaceHeroes(1);
            // With one hero placed there is exactly one ghost on the field, as Single demands.
            var hero = Placing.Ghosts.Ghosts.Single(ghost => ghost.IsGhostOnField);
            game.Fight().Await(() => Placing.Battle.Status.Value == BattleStatus.Update, "the fight").Wait(1);
            // Press, carry and release are separate steps here, so that the question can open
            // while the spell is in the hand.
            Device.MovePointer(Driver.PlaceOf("icon_spell_heal_01"));
            Device.PressPointer();
            game.Pair.Step();
            game.CarryTo(OnHim).Back();
            Assert.Equal(Workshop.Battles.GiveUpQuestion, Sight.Node);
            // Moves on to the hero with the question still open, so the release happens above a
            // target that would otherwise be valid.
            game.CarryTo(OnHim).LetGo();
            Assert.Equal(0, casts);
            game.GiveUp().GoHome();

            // Follows the hero as he walks and aims one unit above his position.
            Vector2 OnHim() => Camera.Main.WorldToScreen(hero.Position + Vector3.UnitY).AsVector2();
        });

    [Fact]
    public void A_spell_is_cast_when_the_server_has_accepted_it_and_a_refusal_says_nothing() =>
        Walk.Late.Through(game =>
        {
            var server = game.Pair.Server;
            int casts = 0;
            game.Get<GameMessenger>().Subscribe<SpellCastedSignal>(_ => casts++);
            game.StartBattle("camp_3_8")
                .PlaceHeroes()
                .Fight()
                .Await(() => Placing.Battle.Status.Value == BattleStatus.Update, "the fight")
                .Wait(1);
            var foe = Placing.Battle.UnitsInBattle.Units.Values.First(unit => unit.Team == TeamAttitude.Enemy);
            var card = Placing.Battle.DeckModel.Spells.Find(spell => spell.Id == "spell_bomb_01");
            int bombs = card.Count.Value;

            // Applies to one cast only; the casts after it are decided by the server itself.
            server.Game.RefuseNext(RemoteEventName.battle_spell_cast, "error_spell_resting");
            Cast();
            game.Pair.Step(5);
            // The refused spell is neither announced as cast nor blocked, so the player can try it
            // again.
            Assert.Equal((0, true), (casts, card.IsCanCast.Value));
            Assert.DoesNotContain("This slot is still cooling down.", Sight.Texts);

            // On a slow line he may well cast it twice. The server takes one.
            server.IsStuck = true;
            Cast();
            Cast();
            // While the server is stuck there is no answer, and without one the client neither
            // announces a cast nor blocks the card.
            Assert.Equal((0, true), (casts, card.IsCanCast.Value));
            server.IsStuck = false;
            game.Pair.Step(5);
            // One signal for two requests. The card is blocked by the accepted cast, and the
            // refusal of the other one must not free it.
            Assert.Equal((1, false), (casts, card.IsCanCast.Value));
            game.Wait(5);
            Assert.Equal(bombs - 1, card.Count.Value);
            game.GiveUp().GoHome();

            // Aims at the cell on which the foe stands at the time of the call.
            void Cast() =>
                game.Drag(
                    Driver.PlaceOf("icon_spell_bomb_01"),
                    Placing.PlaceOf(Placing.Field.GetCellPosition(foe.Position))
                );
        });

    [Fact]
    public void A_spell_lands_on_the_cell_that_a_hero_has_left_and_follows_the_hero_on_whom_it_is_let_go() =>
        Walk.Late.Through(game =>
        {
            List<BattleFireModel> landed = [];
            // Added before the battle starts, so that the list holds the spells in the order in
            // which the server told of them.
            game.Pair.Server.Told += message =>
            {
                if (message.name == "battle")
                    landed.AddRange(
                        Json.Read<BattleUpdateModel>(message.data).fire.Where(fire => fire.spellId.StartsWith("spell_"))
                    );
            };
            game.StartBattle("camp_3_8").PlaceHeroes(1);
            var hero = Placing.Ghosts.Ghosts.Single(ghost => ghost.IsGhostOnField);
            // Taken before the fight, while the hero still stands where he was placed.
            var start = Placing.CellOf(hero);
            game.Fight().Await(() => Placing.Battle.Status.Value == BattleStatus.Update, "the fight").Wait(2);
            Assert.NotEqual(start, Placing.CellOf(hero));
            game.Cast("spell_bomb_01", start).Wait(2);
            // Single fails if the bomb was told twice or not at all.
            Assert.Equal(new Vector2(start.X, start.Y), Assert.Single(landed).pos);
            game.Cast("spell_heal_01", () => Camera.Main.WorldToScreen(hero.Position + Vector3.UnitY).AsVector2())
                .Wait(0.2);
            // The last entry is heal. Its target is the hero's id, although he may have changed
            // cells in the meantime.
            Assert.Equal(hero.UnitId, landed[^1].targetId);
            Assert.NotEqual(0, Marks);
            game.Wait(2);
            Assert.Equal(0, Marks);
            game.GiveUp().GoHome();
        });
}
