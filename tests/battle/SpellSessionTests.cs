/*
 * Plays the client against the server it is paired with, and checks that both agree about spells.
 * The deck tests move spells between slots and shelf, then compare the client's SpellStorage with
 * the slots in the server's account. The battle tests start a mission, wait until its status is
 * Update and drag cards onto the field. They judge a cast by the marked cells, by
 * SpellCastedSignal, by the count of the spell or by the fire events that the server sends. Heroes
 * have to be placed and the round started before a card can be used.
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

/// <summary>Moves spells from the shelf to the deck, and casts them in a battle.</summary>
public sealed class SpellSessionTests
{
    /// <summary>How many cells are marked as the area of a spell.</summary>
    static int MarkedCells =>
        SceneObject.FindActiveComponents<ActiveSpellArea>().Sum(area => area.GetCells().Count(mark => mark.ActiveSelf));

    /// <summary>
    /// Lists the client's slots in order, with "-" for an empty one, so a comparison checks the
    /// position of the spells as well as their presence.
    /// </summary>
    static string[] GetDeck(Driver game) =>
        [.. game.GetService<SpellStorage>().SpellSlots.Select(slot => slot.SelectedSpell?.ItemId ?? "-")];

    /// <summary>
    /// Reads the slots from the account on the server, in the same form as GetDeck, so the two
    /// arrays can be compared directly. The callback fills a captured variable, so RunTurn has to
    /// run it before it returns; otherwise the empty array would come back.
    /// </summary>
    static string[] GetSavedDeck(Driver game)
    {
        string[] slots = [];
        game.Pair.RunTurn(turn => slots = [.. turn.Account.Spells.DeckSlots.Select(slot => slot.SpellId ?? "-")]);
        return slots;
    }

    [Fact]
    public void Spells_dragged_into_the_deck_are_saved_by_the_server() =>
        PlaySession.Late.Run(game =>
        {
            game.SendUiMessage("show_spells_screen").CheckScreen("spells");
            Assert.Equal(["spell_bomb_01", "spell_heal_01", "spell_frost_01", "-"], GetDeck(game));

            // Into the free slot, onto another spell of the deck, and from the deck to the shelf.
            game.Drag("icon_spell_storm_01", "plus").CheckScreen("spells full");
            Assert.Equal(["spell_bomb_01", "spell_heal_01", "spell_frost_01", "spell_storm_01"], GetDeck(game));
            game.Drag("icon_spell_storm_01", "icon_spell_bomb_01");
            // A drop on a taken slot swaps the two: storm goes from the fourth slot to the first,
            // and bomb takes the fourth.
            Assert.Equal(["spell_storm_01", "spell_heal_01", "spell_frost_01", "spell_bomb_01"], GetDeck(game));
            game.Drag("icon_spell_heal_01", "Barrel Wall");
            // Emptying a slot leaves a gap. Frost and bomb keep the third and fourth slots and do
            // not move up.
            Assert.Equal(["spell_storm_01", "-", "spell_frost_01", "spell_bomb_01"], GetDeck(game));
            // So far only the client's deck was checked. This shows that the server holds the same
            // spells in the same order.
            Assert.Equal(GetDeck(game), GetSavedDeck(game));

            // The removed spell is on the shelf again. From there, the player can brew more of it.
            game.Tap("Warm Rain").Tap("Brew").CheckScreen("spell recipe");
            Assert.Equal("CraftScreenNode", Screen.CurrentNode);
            // The name of the screen does not tell which recipe is open, so the cached choice has
            // to be the one that makes the healing spell.
            Assert.Equal(
                "spell_heal_01",
                game.GetService<CacheDataController>()
                    .GetData<CraftItem>(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME)
                    .MainItemResult.ItemId
            );
            game.ReturnToTown();
        });

    [Fact]
    public void A_spell_is_moved_and_not_copied_if_the_players_data_arrives_during_the_drag() =>
        PlaySession.Late.Run(game =>
        {
            var deck = game.GetService<SpellStorage>();
            // Keeps the object that a drag would be holding from before the refresh.
            var dragged = deck.SpellSlots[0].SelectedSpell;
            game.RunTurn(turn => turn.Refresh(RemoteEventName.player)).WaitForIdle();
            // The refresh has to replace the objects in the slots. If it kept them, the rest would
            // not test a move with an outdated object.
            Assert.NotSame(dragged, deck.SpellSlots[0].SelectedSpell);

            // The outdated bomb goes into the free fourth slot. The first slot now holds a
            // different object for the same spell, so it is emptied only if the two are matched by
            // something other than their reference. A copy would show up as a bomb in both slots.
            deck.AddSpellToSlot(deck.SpellSlots[3], dragged);
            game.WaitForIdle();
            Assert.Equal(["-", "spell_heal_01", "spell_frost_01", "spell_bomb_01"], GetDeck(game));
            Assert.Equal(GetDeck(game), GetSavedDeck(game));
        });

    [Fact]
    public void A_spell_dropped_on_a_locked_slot_goes_into_the_first_free_one() =>
        PlaySession.Middle.Run(game =>
        {
            // Two slots are open. The spell comes from the first of them.
            Assert.Equal(["spell_bomb_01", "-", "-", "-"], GetDeck(game));
            game.SendUiMessage("show_spells_screen").Drag("icon_spell_bomb_01", "lock #2");
            // The spell came from the first slot, so the first free one is the second. The locked
            // slot stays empty.
            Assert.Equal(["-", "spell_bomb_01", "-", "-"], GetDeck(game));
            Assert.Equal(GetDeck(game), GetSavedDeck(game));
            game.Tap("lock").CheckScreen("spell slot locked").ReturnToTown();

            // The slot of a spell that is used up stays, and says so.
            game.Pair.RunTurn(turn =>
                turn.Pay(
                    ItemType.COIN.Of(
                        "spell_bomb_01",
                        turn.Account.Inventory.Find(item => item.TemplateId == "spell_bomb_01").Count
                    )
                )
            );
            // The payment has taken the whole count of bombs, which leaves zero.
            game.WaitForIdle().SendUiMessage("show_spells_screen").ExpectVisible("None left").ReturnToTown();
        });

    [Fact]
    public void A_spell_is_cast_where_it_is_dropped_and_is_used_up() =>
        PlaySession.Late.Run(game =>
        {
            // A function and not a value, because the count is read again from SpellStorage after
            // the battle.
            long CountBombs() => game.GetService<SpellStorage>().GetSpellById("spell_bomb_01").ItemCount;
            long bombsBefore = CountBombs();
            game.StartBattle("camp_3_8")
                .PlaceHeroes()
                .StartRound()
                .WaitUntil(() => PlacementActions.Battle.Status.Value == BattleStatus.Update, "the fight");
            game.Wait(1);
            // The foe only serves as a place on the field to aim at.
            var foe = PlacementActions.Battle.UnitsInBattle.Units.Values.First(unit => unit.Team == TeamAttitude.Enemy);
            game.CheckScreen("spell cards");

            // Dropped on another card, the spell is not cast. A second click deselects it.
            game.Tap("icon_spell_bomb_01").Drag("icon_spell_bomb_01", "icon_spell_heal_01");
            Assert.Equal(0, MarkedCells);
            game.Tap("icon_spell_bomb_01").Tap("icon_spell_bomb_01");
            // Null in this cache entry means that no spell is selected, which is what two taps on
            // the same card have to end in.
            Assert.Null(game.GetService<CacheDataController>().GetData(UIConst.SELECTED_SPELL_CACHE_NAME));

            // The cell is worked out once, from where the foe stands now. Both later drags aim at
            // it, even if the foe has walked on.
            var cell = PlacementActions.Grid.GetCellPosition(foe.Position);
            game.Tap("icon_spell_bomb_01");
            game.Drag(Driver.GetScreenPoint("icon_spell_bomb_01"), PlacementActions.GetScreenPoint(cell))
                .CheckScreen("spell cast");
            // The area is marked from the cast until the spell has landed, so the count is above
            // zero here and zero two seconds later.
            Assert.NotEqual(0, MarkedCells);
            game.Wait(2).CheckScreen("spell landed");
            Assert.Equal(0, MarkedCells);

            // The bomb cannot be cast again yet, and touching it deselects the other spell.
            game.Tap("icon_spell_heal_01")
                .Drag(Driver.GetScreenPoint("icon_spell_bomb_01"), PlacementActions.GetScreenPoint(cell));
            // Had the healing spell stayed selected, this drag could have cast it on the cell and
            // marked an area.
            Assert.Equal(0, MarkedCells);

            game.GiveUp()
                .Tap("Leave")
                .Tap("potion")
                .WaitUntil(() => Screen.CurrentNode == "SpellsScreenNode", "the spells in the town");
            // Three drags began on the bomb's card and one of them cast it, so exactly one bomb is
            // gone. Giving up the battle does not bring it back.
            Assert.Equal(bombsBefore - 1, CountBombs());
            game.ReturnToTown();
        });

    [Fact]
    public void A_spell_released_behind_a_dialog_is_not_cast() =>
        PlaySession.Late.Run(game =>
        {
            int casts = 0;
            game.GetService<GameMessenger>().Subscribe<SpellCastedSignal>(_ => casts++);
            game.StartBattle("camp_3_8").PlaceHeroes(1);
            // Single throws unless exactly one hero is on the field, which is why only one is
            // placed.
            var hero = PlacementActions.Ghosts.Ghosts.Single(ghost => ghost.IsGhostOnField);
            game.StartRound()
                .WaitUntil(() => PlacementActions.Battle.Status.Value == BattleStatus.Update, "the fight")
                .Wait(1);
            // The pointer is pressed by hand, because Drag would also release it, and the dialog
            // has to open while the spell is still held.
            PlayerInput.MovePointer(Driver.GetScreenPoint("icon_spell_heal_01"));
            PlayerInput.PressPointer();
            game.Pair.Step();
            game.DragPointerTo(GetHeroPoint).GoBack();
            Assert.Equal(BattleActions.GiveUpPopup, Screen.CurrentNode);
            // The method is passed and not a point, so the target can be worked out again while
            // the hero walks. The release comes above him, where the spell would be cast if the
            // dialog were not in front.
            game.DragPointerTo(GetHeroPoint).ReleasePointer();
            Assert.Equal(0, casts);
            game.GiveUp().ReturnToTown();

            Vector2 GetHeroPoint() => Camera.Main.WorldToScreen(hero.Position + Vector3.UnitY).AsVector2();
        });

    [Fact]
    public void Spells_are_cast_only_if_the_server_accepts_and_refusals_are_silent() =>
        PlaySession.Late.Run(game =>
        {
            var server = game.Pair.Server;
            int casts = 0;
            game.GetService<GameMessenger>().Subscribe<SpellCastedSignal>(_ => casts++);
            game.StartBattle("camp_3_8")
                .PlaceHeroes()
                .StartRound()
                .WaitUntil(() => PlacementActions.Battle.Status.Value == BattleStatus.Update, "the fight")
                .Wait(1);
            var foe = PlacementActions.Battle.UnitsInBattle.Units.Values.First(unit => unit.Team == TeamAttitude.Enemy);
            var card = PlacementActions.Battle.DeckModel.Spells.Find(spell => spell.Id == "spell_bomb_01");
            int bombs = card.Count.Value;

            // Only the next cast is refused, so the later ones are judged by the server's own
            // rules.
            server.Game.FailNextRequest(RemoteEventName.battle_spell_cast, "error_spell_resting");
            Cast();
            game.Pair.Step(5);
            // Zero casts and a card that is still ready show that the client spends nothing before
            // the server has agreed.
            Assert.Equal((0, true), (casts, card.IsCanCast.Value));
            Assert.DoesNotContain("This slot is still cooling down.", Screen.Texts);

            // On a slow connection, the player may cast the spell twice. The server accepts it only once.
            server.IsHanging = true;
            Cast();
            Cast();
            Assert.Equal((0, true), (casts, card.IsCanCast.Value));
            server.IsHanging = false;
            game.Pair.Step(5);
            // Both requests are answered now. Two accepted casts would make the counter 2, and the
            // refusal of the second must not make the card ready again.
            Assert.Equal((1, false), (casts, card.IsCanCast.Value));
            game.Wait(5);
            Assert.Equal(bombs - 1, card.Count.Value);
            game.GiveUp().ReturnToTown();

            // Works out the foe's cell at each call, as he may have moved since the last one.
            void Cast() =>
                game.Drag(
                    Driver.GetScreenPoint("icon_spell_bomb_01"),
                    PlacementActions.GetScreenPoint(PlacementActions.Grid.GetCellPosition(foe.Position))
                );
        });

    [Fact]
    public void A_spell_targets_the_cell_or_the_hero_it_is_dropped_on() =>
        PlaySession.Late.Run(game =>
        {
            List<BattleFireModel> landed = [];
            // Listens to the server's messages, because they say which cell or unit a spell was
            // given. The handler is added before the battle starts, so no spell is missed.
            game.Pair.Server.EventSent += message =>
            {
                // A battle message can carry other fire too. The prefix keeps the spells only, on
                // which the check for a single entry below depends.
                if (message.name == "battle")
                    landed.AddRange(
                        Json.Read<BattleUpdateModel>(message.data).fire.Where(fire => fire.spellId.StartsWith("spell_"))
                    );
            };
            game.StartBattle("camp_3_8").PlaceHeroes(1);
            var hero = PlacementActions.Ghosts.Ghosts.Single(ghost => ghost.IsGhostOnField);
            var start = PlacementActions.GetCell(hero);
            game.StartRound()
                .WaitUntil(() => PlacementActions.Battle.Status.Value == BattleStatus.Update, "the fight")
                .Wait(2);
            Assert.NotEqual(start, PlacementActions.GetCell(hero)); // He has left it, so the cell is empty.
            game.CastSpell("spell_bomb_01", start).Wait(2);
            // The bomb must have landed once, and its position is given in cells, not in world
            // units.
            Assert.Equal(new Vector2(start.X, start.Y), Assert.Single(landed).pos);

            game.CastSpell("spell_heal_01", () => Camera.Main.WorldToScreen(hero.Position + Vector3.UnitY).AsVector2())
                .Wait(0.2);
            // The healing spell is the newest entry, after the bomb. It has to carry the hero's id
            // and not just a place.
            Assert.Equal(hero.UnitId, landed[^1].targetId);
            // After 0.2 seconds the area is still marked; two seconds later it must be gone.
            Assert.NotEqual(0, MarkedCells);
            game.Wait(2);
            Assert.Equal(0, MarkedCells);
            game.GiveUp().ReturnToTown();
        });
}
