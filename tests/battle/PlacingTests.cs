/*
 * Plays the placement phase with a driven client and a server: heroes are dragged or clicked from
 * their cards to cells, and the tests check where they end up. Most tests start a mission through
 * RunBeforeRound, while the duels and a few others set up a PlaySession themselves. AssertField is
 * the common check, which compares the client's different views of the field with each other and
 * with the expected cells. The pointer, the screen and the ghosts are reached through static
 * members, so the tests share one collection and do not run in parallel with each other.
 */
namespace Korvo.Tests.Battle;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.Messenger;
using Korvo.Battle.UI;
using Korvo.Battle.UnitSpawn;
using Korvo.Battle.WorldSpace;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Workshop.PlacementActions;

/// <summary>Places heroes before a round by the pointer, against the real server.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class PlacingTests
{
    // Cells where the player can place heroes, in all missions of these tests.
    static readonly GridPosition FrontCell = new(2, 3);
    static readonly GridPosition BackCell = new(0, 4);
    static readonly GridPosition SideCell = new(1, 6);

    /// <summary>A cell where nobody can start.</summary>
    static readonly GridPosition RefusedCell = new(5, 7);

    /// <summary>
    /// Starts a new session for each call and hands over the driver when the mission's battle has
    /// been started. Tests that compare screens ask for a drawn session.
    /// </summary>
    static void RunBeforeRound(
        Action<Driver> test,
        string savedGame = "late",
        string mission = "camp_1_2",
        bool isDrawn = false
    ) => new PlaySession(savedGame) { IsDrawn = isDrawn }.Run(game => test(game.StartBattle(mission)));

    /// <summary>Checks that only these heroes are on the field: on the server, as ghosts, models and cards.</summary>
    static void AssertField(params (GhostUnit Hero, GridPosition Cell)[] expected)
    {
        // Dictionaries make the order of the heroes irrelevant. A hero listed twice throws here,
        // and a call without arguments expects an empty field.
        var cells = expected.ToDictionary(place => place.Hero.UnitId, place => place.Cell);
        var placed = Ghosts.Ghosts.Where(ghost => ghost.IsGhostOnField).ToArray();
        // Any entity of the player's team that is not expected fails this too, such as a replaced
        // hero who was never removed.
        Assert.Equal(
            cells,
            Battle
                .AllEntities.Where(entity => entity.TeamId == Battle.PlayerTeamId)
                .ToDictionary(
                    entity => entity.Id,
                    entity => new GridPosition((int)entity.Position.X, (int)entity.Position.Y)
                )
        );
        // The cell that each ghost claims to be on.
        Assert.Equal(cells, placed.ToDictionary(ghost => ghost.UnitId, GetCell));
        // The cell where the hero's body really stands, calculated back from its world position.
        // It differs from the claimed cell if a ghost was moved without its body.
        Assert.Equal(
            cells,
            placed.ToDictionary(
                ghost => ghost.UnitId,
                ghost => PlacementActions.Grid.GetCellPosition(ghost.BattleUnit.Transform.Position)
            )
        );
        // A card can be dragged exactly when its hero is off the field and still has health. This
        // covers all heroes, not just the expected ones.
        Assert.All(
            Ghosts.Ghosts,
            ghost =>
                Assert.Equal(
                    !ghost.IsGhostOnField && ghost.PlayerUnit.UnitHP.Value > 0,
                    ghost.PlayerUnit.IsCanDrag.Value
                )
        );
        // No hero may still be held or follow the pointer, so callers have to finish each drag or
        // selection first.
        Assert.Null(Ghosts.CurrentGhost);
        Assert.Equal(expected.Length, Battle.DeckModel.Placed.Count());
        // The power of the placed cards has to agree with the power of the player's army, give or
        // take 1.
        Assert.Equal(Battle.PlayerPower.Value, Battle.DeckModel.PlacedPower, 1f);
    }

    static LineRenderer GetLine(string name) => SceneObject.Find(name).GetComponent<LineRenderer>();

    [Fact]
    public void Heroes_are_placed_moved_swapped_replaced_and_taken_back() =>
        RunBeforeRound(
            game =>
            {
                // The three heroes are kept in variables, because an index into UnplacedHeroes can
                // mean another hero as soon as one is placed.
                var a = UnplacedHeroes[0];
                var b = UnplacedHeroes[1];
                var c = UnplacedHeroes[2];
                game.CheckScreen("Placing 1 empty")
                    .PickUpHero(a)
                    .DragPointerTo(() => GetScreenPoint(FrontCell))
                    .Wait(1)
                    .CheckScreen("Placing 2 held");
                // A path needs more than two points to count, while any point is enough for the
                // shot. One of the two lines has to be there while the hero is held.
                Assert.True(
                    GetLine("walk").Points.Count > 2 || GetLine("shot").Points.Count > 0,
                    "Neither the hero's path nor the line of the shot is shown."
                );
                game.ReleasePointer().PlaceHero(b, BackCell);
                AssertField((a, FrontCell), (b, BackCell));
                // Both lines belong to the held hero and have to vanish when he is dropped.
                Assert.Empty(GetLine("walk").Points);
                Assert.Empty(GetLine("shot").Points);

                // From here on, the hero is picked up from the field and no longer from his card.
                game.PlaceHero(a, SideCell);
                AssertField((a, SideCell), (b, BackCell));
                game.PlaceHero(a, RefusedCell);
                // The body has to stand exactly at its old cell again, not just somewhere within
                // it.
                Assert.Equal(PlacementActions.Grid.GetCellWorldPosition(SideCell), a.Transform.Position);
                AssertField((a, SideCell), (b, BackCell));

                // Two heroes on the field swap their cells. A hero from a card replaces the one on the cell.
                game.PickUpHero(a)
                    .DragPointerTo(() => GetScreenPoint(BackCell))
                    .Wait(0.5)
                    .CheckScreen("Placing 3 swap")
                    .ReleasePointer();
                AssertField((a, BackCell), (b, SideCell));
                // The hero who stood on this cell goes back to the cards, and the one on the side
                // cell is not affected.
                game.PlaceHero(c, BackCell).WaitForIdle();
                AssertField((c, BackCell), (b, SideCell));

                // Over the strip of cards, the hero is taken back.
                game.PickUpHero(b).DragPointerTo(() => Driver.GetScreenPoint("strip")).ReleasePointer().WaitForIdle();
                AssertField((c, BackCell));

                // He comes from a card this time, so a refused cell sends him back there. Above,
                // he came from the field and returned to his old cell.
                game.PlaceHero(a, RefusedCell).WaitForIdle();
                AssertField((c, BackCell));

                // Just outside the board, the nearest cell counts.
                game.PlaceHero(b, new(-1, 2));
                // Column -1 does not exist, so the hero lands in column 0 of the same row.
                AssertField((c, BackCell), (b, new(0, 2)));
            },
            isDrawn: true
        );

    [Fact]
    public void A_hero_card_shows_the_rune_of_the_equipped_weapon() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // The client knows which weapon the hero holds. Its id is then used to find the item
            // in the server's account.
            string weapon = game.GetService<UnitStorage>().GetBattleUnit("hero_1").ItemMainHand.ItemId;
            game.RunTurn(turn =>
            {
                // Changes each item made from this template, so it does not matter which of them
                // the hero holds.
                foreach (var item in turn.Account.Inventory.Where(item => item.TemplateId == weapon))
                    item.Customization = new() { Rune = ItemType.RUNE.Of("rune_ember_1") };
                // Sends the changed player to the client. This has to happen before the battle
                // starts, as the cards are checked right after it.
                turn.Refresh(RemoteEventName.player);
            });
            game.StartBattle("camp_1_2").ExpectVisible("icon_rune_ember_1");
        });

    [Fact]
    public void Heroes_can_be_placed_by_clicking_and_stay_when_their_head_is_clicked() =>
        RunBeforeRound(game =>
        {
            var a = Ghosts.Ghosts[0];
            var b = Ghosts.Ghosts[1]; // both cards are visible without scrolling

            // A second click on the card deselects it.
            game.Tap(GetCard(a)).Tap(GetCard(a)).WaitForIdle();
            // Without the second click's effect, the hero would still be the current ghost, and
            // this check would fail.
            AssertField();

            // The last card that was clicked counts. Its hero follows the pointer until the next click.
            game.Tap(GetCard(a)).Tap(GetCard(b)).DragPointerTo(() => GetScreenPoint(FrontCell));
            // The hero already has the cell under the pointer as his own, although he counts as
            // placed only after the next click.
            Assert.Equal(b, Ghosts.CurrentGhost);
            Assert.Equal(FrontCell, GetCell(b));
            game.Tap(GetScreenPoint(FrontCell));
            AssertField((b, FrontCell));

            // On the screen, his head is in front of the cell behind him.
            var head = b.Transform.Position + new Vector3(0, 1.7f, 0);
            // Only x and y of the projected point are used. The tap must neither pick up the hero
            // nor send him to the cell behind.
            game.Tap(Camera.Main.WorldToScreen(head).AsVector2());
            AssertField((b, FrontCell));
        });

    [Fact]
    public void Scrolling_the_hero_strip_selects_no_hero() =>
        RunBeforeRound(game =>
        {
            var hero = UnplacedHeroes[0];
            // One hero has to be on the field already, so that the test can tell afterwards
            // whether he can still be moved.
            game.PlaceHero(hero, FrontCell);

            // Drags any card in the middle of the strip to the left.
            var card = Driver.GetScreenPoint(
                GetCard(UnplacedHeroes.First(other => Screen.FindClickPoint(GetCard(other)) is { X: > 500 and < 800 }))
            );
            // The movement is purely sideways, which has to count as scrolling and not as taking a
            // card.
            game.Drag(card, card - new Vector2(150, 0));

            // If the scrolling had selected a hero, this drag would disturb him or leave him as
            // the current ghost, which AssertField reports.
            game.PlaceHero(hero, SideCell);
            AssertField((hero, SideCell));
        });

    [Fact]
    public void Dragging_a_hero_out_quickly_does_not_scroll_the_strip() =>
        RunBeforeRound(game =>
        {
            var hero = Ghosts.Ghosts[3];
            // Noted before the first drag. The later comparison is exact, so even a slight scroll
            // of the strip fails the test.
            float cardX = GetCard(hero).Transform.Position.X;
            // The same way is covered in one jump, in four moves and in forty, because a fast
            // pointer may skip the strip's edge while a slow one crosses it.
            foreach (int frames in new[] { 1, 4, 40 })
            {
                game.PickUpHero(hero);
                // The way starts where picking up the hero has left the pointer.
                var (from, to) = (PlayerInput.Pointer, GetScreenPoint(FrontCell));
                for (int i = 1; i <= frames; i++)
                {
                    // The cast avoids a division of integers, which would give 0 until the last
                    // move. With 4 frames the pointer is at 0.25, 0.5, 0.75 and 1 of the way, so
                    // it ends exactly on the target.
                    PlayerInput.MovePointer(Vector2.Lerp(from, to, (float)i / frames));
                    // One step for each move, so that the game sees every position of the pointer.
                    game.Pair.Step();
                }
                game.ReleasePointer();
                AssertField((hero, FrontCell));
                Assert.Equal(cardX, GetCard(hero).Transform.Position.X);

                // Takes him back for the next drag.
                game.PickUpHero(hero)
                    .DragPointerTo(() => Driver.GetScreenPoint("strip"))
                    .ReleasePointer()
                    .WaitForIdle();
            }
        });

    [Fact]
    public void A_hero_released_behind_a_dialog_is_not_moved() =>
        RunBeforeRound(game =>
        {
            var placed = UnplacedHeroes[0];
            var other = UnplacedHeroes[1];
            game.PlaceHero(placed, FrontCell);
            // The first hero is on the field and the second on his card, since they have different
            // places to return to.
            foreach (var hero in new[] { placed, other })
            {
                // The back key is used while the pointer is still pressed, so the dialog opens in
                // the middle of the drag.
                game.PickUpHero(hero).DragPointerTo(() => GetScreenPoint(SideCell)).GoBack();
                Assert.Equal(BattleActions.GiveUpPopup, Screen.CurrentNode);
                game.ReleasePointer().GoBack(); // Closes the dialog.
                // The first hero is still on his old cell and the second one has not entered the
                // field.
                AssertField((placed, FrontCell));
            }
        });

    [Fact]
    public void A_hero_beyond_the_limit_is_sent_back_unless_it_replaces_another() =>
        RunBeforeRound(
            game =>
            {
                // Without a number, this fills the field up to the limit, which the check below
                // confirms.
                game.PlaceHeroes();
                // Remembers who stands where. ToArray is needed, as the query would otherwise run
                // again later and see the changed field.
                var field = Ghosts
                    .Ghosts.Where(ghost => ghost.IsGhostOnField)
                    .Select(ghost => (ghost, GetCell(ghost)))
                    .ToArray();
                Assert.Equal(Battle.DeckModel.UnitMaxCount.Value, field.Length);

                var spare = UnplacedHeroes[0];
                // The cell is free and could be used, so only the limit can be the reason for the
                // refusal.
                game.PlaceHero(spare, Ghosts.GetFreeCell())
                    .ExpectVisible("battle.limit_warning".Translate())
                    .CheckScreen("Placing 4 full")
                    .WaitForIdle();
                AssertField(field);
                // On an occupied cell the number of heroes stays the same, so the limit does not
                // stand in the way.
                game.PlaceHero(spare, field[0].Item2).WaitForIdle();
                // Only the first entry changes its hero. The others have to stay as they were.
                AssertField([(spare, field[0].Item2), .. field[1..]]);
            },
            isDrawn: true
        );

    [Fact]
    public void Starting_short_handed_needs_confirmation_and_an_empty_field_cannot_start() =>
        RunBeforeRound(
            game =>
            {
                // With nobody on the field there is just a message, no question that could be
                // answered with yes.
                game.Tap("Fight!")
                    .ExpectVisible("Place at least one hero on the field first.")
                    .CheckScreen("Placing 5 nobody");
                Assert.Equal(BattleStatus.WaitingForOpponent, Battle.Status.Value);

                // A hero who only follows the pointer does not count either.
                game.Tap(GetCard(Ghosts.Ghosts[0])).Tap("Fight!");
                // The question for a short-handed fight would mean that the following hero had
                // been counted.
                Assert.False(DialogWindow.IsAnyShowed);
                Assert.Equal(BattleStatus.WaitingForOpponent, Battle.Status.Value);

                // One hero is enough to be allowed to fight, but fewer than the limit, so the
                // question appears. After "No", the placement simply goes on.
                game.PlaceHeroes(1);
                game.Tap("Fight!").ExpectVisible("Fight short-handed?").CheckScreen("Placing 5 question").Tap("No");
                Assert.Equal(BattleStatus.WaitingForOpponent, Battle.Status.Value);

                // With all heroes, the fight starts without a question. Until then, none of them can be moved.
                game.PlaceHeroes().TapWithoutWaiting("Fight!").TapWithoutWaiting("Fight!").Pair.Step(3);
                Assert.False(DialogWindow.IsAnyShowed);
                Assert.All(Ghosts.Ghosts, ghost => Assert.False(ghost.GhostDragble.IsActive));
                game.Pair.WaitUntil(() => Battle.Status.Value == BattleStatus.Update, "the fight");
                // The lock has to last when the fight takes over from the wait for it.
                Assert.All(Ghosts.Ghosts, ghost => Assert.False(ghost.GhostDragble.IsActive));
            },
            savedGame: "new",
            mission: "camp_1_1",
            isDrawn: true
        );

    [Fact]
    public void A_short_handed_duel_needs_confirmation_before_the_opponent_has_placed_heroes() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // Nothing here makes the opponent place heroes, so the question has to follow from the
            // player's own single hero.
            game.ReceiveDuel(fromEqualPlayer: true)
                .EnterArena()
                .PlaceHeroes(1)
                .Tap("Fight!")
                .ExpectVisible("Fight short-handed?");
        });

    [Fact]
    public void A_held_hero_does_not_count_as_placed_and_unused_heroes_stay_available() =>
        RunBeforeRound(
            game =>
            {
                // The tapped card's hero only follows the pointer, so the field still has one hero
                // and the question has to appear.
                game.PlaceHeroes(1)
                    .Tap(GetCard(UnplacedHeroes[0]))
                    .Tap("Fight!")
                    .ExpectVisible("Fight short-handed?")
                    .Tap("No");

                // Another hero returns to the cards so late that the server removes him only when the round begins.
                game.PlaceHeroes();
                var left = Ghosts.Ghosts.First(ghost => ghost.IsGhostOnField);
                // The hero is held over the strip but not released yet, because the moment of the
                // release matters.
                game.PickUpHero(left).DragPointerTo(() => Driver.GetScreenPoint("strip"));
                // Waiting for the next snapshot ties the release to a known moment, shortly after
                // an update from the server.
                int shown = Battle.UpdateId.Value;
                game.Pair.WaitUntil(() => Battle.UpdateId.Value > shown, "a snapshot").Step(2);
                PlayerInput.ReleasePointer();
                game.Pair.Step();
                // Tapped one step after the release and without waiting for idle, so that the
                // removal is still under way when the round begins.
                game.TapWithoutWaiting("Fight!").WaitForRoundEnd().WaitForPlacement();
                Assert.False(left.IsGhostOnField);
                // A hero whose card stayed locked after the late removal would be lost for the
                // next round.
                Assert.All(UnplacedHeroes, hero => Assert.True(hero.PlayerUnit.IsCanDrag.Value));
            },
            mission: "camp_3_8"
        );

    [Fact]
    public void Survivors_can_be_moved_again_on_the_board_of_the_next_round() =>
        RunBeforeRound(
            game =>
            {
                var hero = UnplacedHeroes[0];
                // The chosen hero is placed first, and PlaceHeroes then fills the remaining places
                // around him.
                game.PlaceHero(hero, FrontCell).PlaceHeroes().StartRound();
                game.WaitForRoundEnd().WaitForPlacement().Wait(2).CheckScreen("Placing 6 second round");

                // The survivors are back on their cells, against new enemies with full health.
                var others = Ghosts
                    .Ghosts.Where(ghost => ghost.IsGhostOnField && ghost != hero)
                    .Select(ghost => (ghost, GetCell(ghost)))
                    .ToArray();
                // For the others, the expected cells are read from their ghosts, so this checks
                // that all views agree. Only the first hero is compared with a cell known
                // beforehand.
                AssertField([(hero, FrontCell), .. others]);
                // A value of 1 is the full strength, so no losses of the first round's enemies are
                // counted here.
                Assert.Equal(1, Battle.ArmyForceCalculators.EnemyArmyForceCalculator.ArmyForcePercent.Value);

                var free = Ghosts.GetFreeCell();
                // The old cell must be given up on the new board as well, or the next check would
                // find him in two places.
                game.PlaceHero(hero, free);
                AssertField([(hero, free), .. others]);
                // Just one board may be active, so that of the first round has to be gone.
                Assert.Single(SceneObject.FindActiveComponents<GridArenaBattle>());
            },
            mission: "camp_3_8",
            isDrawn: true
        );

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Rapid_random_placement_keeps_client_and_server_in_sync(int seed) =>
        RunBeforeRound(game =>
        {
            // A fixed seed repeats the same sequence of actions, so a failure can be reproduced.
            var random = new Random(seed);

            // A point on one of the cards, or on or near a start cell.
            Vector2 ChoosePoint()
            {
                // Two of the five values, 0 and 1, choose a card, which makes 40% of the points.
                bool isOnCard = random.Next(5) < 2;
                if (!isOnCard)
                    return GetScreenPoint(new(random.Next(-1, 4), random.Next(1, 6)));
                // Picks one of the first six units, so the deck must have at least that many.
                var card = Battle.DeckModel.Units[random.Next(6)];
                return Driver.GetScreenPoint(GetCard(Ghosts.GetGhostUnitByUid(card.Id)));
            }

            // Twelve checks with twelve presses each give 144 presses for a seed. Checking in
            // between shows roughly when the views began to differ.
            for (int check = 0; check < 12; check++)
            {
                for (int press = 0; press < 12; press++)
                {
                    PlayerInput.MovePointer(ChoosePoint());
                    PlayerInput.PressPointer();
                    // This can be zero steps, so the press, and with no moves even the release,
                    // may fall between the same two frames.
                    game.Pair.Step(random.Next(3));
                    for (int moves = random.Next(3); moves > 0; moves--)
                    {
                        PlayerInput.MovePointer(ChoosePoint());
                        // At least one step follows each move, so that the game notices it before
                        // the next one.
                        game.Pair.Step(1 + random.Next(6));
                    }
                    PlayerInput.ReleasePointer();
                    // The pause is one to eight steps without waiting for idle, so the next press
                    // can come while an earlier placement is still being settled.
                    game.Pair.Step(1 + random.Next(8));
                }

                // A hero who still follows the pointer returns to his card when the interface is tapped.
                game.Tap("triangle").WaitForIdle().WaitForIdle();
                // Random actions have no result known beforehand. The ghosts' cells are taken as
                // expected, and AssertField then compares them with the entities, the bodies and
                // the cards.
                var field = Ghosts
                    .Ghosts.Where(ghost => ghost.IsGhostOnField)
                    .Select(ghost => (ghost, GetCell(ghost)))
                    .ToArray();
                AssertField(field);
                // However fast the heroes are placed, the limit must hold. An empty field is
                // allowed.
                Assert.InRange(field.Length, 0, Battle.DeckModel.UnitMaxCount.Value);
            }
        });

    [Fact]
    public void The_second_player_of_a_duel_places_heroes_on_a_mirrored_board() =>
        PlaySession.Late.Run(game =>
        {
            game.ReceiveDuel()
                .WaitUntil(
                    () =>
                        SceneObject
                            .FindActiveComponents<CanvasGroup>()
                            .Any(group => group is { Object.Name: "duel", Alpha: > 0.9f }),
                    "the banner"
                );
            game.CheckScreen("Placing 7 duel").WaitForPlacement();
            Assert.Empty(Screen.FindObjects("Round 1/1")); // The remaining time is shown instead.

            // The path would reveal where the opponent's heroes stand.
            var hero = UnplacedHeroes[0];
            // The second player's start cells are in the high columns, such as 9 and 10, where the
            // missions above use 0 to 2.
            var cell = new GridPosition(10, 3);
            game.PickUpHero(hero).DragPointerTo(() => GetScreenPoint(cell)).Wait(1).CheckScreen("Placing 8 mirrored");
            Assert.Empty(GetLine("walk").Points);
            Assert.Empty(GetLine("shot").Points);

            game.ReleasePointer();
            AssertField((hero, cell));
            // Column 10 would be far from the left side on an unmirrored board.
            Assert.True(GetScreenPoint(cell).X < Device.Width / 2); // On the left, like the first player's heroes.

            // The objects on the board are mirrored, too.
            var board = GetService<GridVisualManager>().CurrentGrid.Value.CurrentGrid;
            // Converts the position of each object back to a cell. Where there is a prop its own
            // position counts, otherwise that of the cell's object.
            Assert.All(
                board,
                view =>
                    Assert.Equal(
                        view.Cell,
                        PlacementActions.Grid.GetCellPosition((view.PropsObject ?? view.Object).Transform.Position)
                    )
            );
            // A negative scale on x turns the prop itself around, not just its position. Cells
            // without a prop compare null with 0, which is false, so they are skipped.
            Assert.Contains(board, view => view.PropsObject?.Transform.LocalScale.X < 0);

            // The time runs out while the player drags another hero, whom the server has already placed.
            var held = UnplacedHeroes[0];
            // The pointer stays pressed until the fight has begun, and only then is it released.
            game.PickUpHero(held)
                .DragPointerTo(() => GetScreenPoint(new(9, 5)))
                .WaitUntil(() => Battle.Status.Value == BattleStatus.Update, "the fight")
                .ReleasePointer();
            // The hero stays on the field, and the late release must neither remove him nor leave
            // him as the current ghost.
            Assert.True(held.IsGhostOnField);
            Assert.Null(Ghosts.CurrentGhost);
            // His body is no longer a child of the ghost, so the ghost cannot drag it along during
            // the fight.
            Assert.Null(held.BattleUnit.GetComponentInParent<GhostUnit>());
        });

    [Fact]
    public void A_popup_requested_while_the_arena_loads_does_not_delay_the_battle() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // Waits for the gap in which the loading screen is shown but no view creator is
            // active, so that the popup is requested at the worst moment.
            game.ReceiveDuel()
                .Pair.WaitUntil(
                    () =>
                        Screen.CurrentNode == "BattleLoadingNode"
                        && SceneObject.FindActiveComponents<ViewCreator>() is [],
                    "the time between the scenes"
                );
            game.GetService<UIMessenger>().RaiseEvent(new UIMessage("ShowUseRubyPopupNode"));
            // Measures with the server's clock, from the request until the arena has been entered.
            var start = game.Pair.Server.Time.Now;
            game.EnterArena();

            // If the battle waited for the popup, this would take ten seconds longer.
            Assert.InRange(game.Pair.Server.Time.Now - start, TimeSpan.Zero, TimeSpan.FromSeconds(7));
        });

    [Fact]
    public void A_hero_moved_after_the_placement_time_keeps_the_servers_position() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.ReceiveDuel().EnterArena();
            var hero = UnplacedHeroes[0];
            var cell = new GridPosition(10, 3);
            // The condition runs in a turn on the server and looks at its battle directly, so it
            // notices the fight before the client hears of it.
            game.PlaceHero(hero, cell)
                .WaitUntil(
                    () =>
                        game.Pair.RunTurn(turn =>
                            turn.Server.Battles.FindCurrentBattle(turn.Player)
                                .Execute(turn.Player, (battle, _) => battle.Fight != null)
                        ),
                    "the end of his time"
                );
            Assert.Equal(BattleStatus.WaitingForOpponent, Battle.Status.Value); // The client does not know it yet.

            // The client still allows this move, but it comes too late for the server.
            game.PlaceHero(hero, new(9, 5))
                .WaitUntil(() => Battle.Status.Value == BattleStatus.Update, "the fight")
                .Pair.Step();
            Assert.True(hero.IsGhostOnField);
            // The body has to be back at the cell that the server knows, 10, 3, and not at 9, 5
            // where it was dropped.
            Assert.Equal(cell, PlacementActions.Grid.GetCellPosition(hero.BattleUnit.Transform.Position));
            Assert.Null(hero.BattleUnit.GetComponentInParent<GhostUnit>()); // The fight moves him, not the ghost.
            // There must be as many visible indicators as entities. A second body for the moved
            // hero would add one.
            Assert.Equal(
                Battle.AllEntities.Count,
                SceneObject.FindActiveComponents<BattleUnitIndicators>().Count(bars => bars.Object.ActiveInHierarchy)
            );
        });

    [Fact]
    public void The_speed_button_cycles_and_its_speed_applies_to_the_fight() =>
        RunBeforeRound(game =>
        {
            // The button shows the current speed, and each tap selects the next one.
            game.Tap("×1").Tap("×2").Tap("×3").Tap("×1").ExpectVisible("×2").PlaceHeroes(1).StartRound();
            // The four taps lead from 1 over 2, 3 and 1 to 2, so the fight has to run at 2. The
            // controller takes over the speed only once the fight is on, hence the wait.
            game.WaitUntil(() => GetService<BattleSpeedController>().CurrentSpeed.Value == 2, "the faster fight");
        });

    [Fact]
    public void A_hero_refused_by_the_server_returns_to_the_cards() =>
        RunBeforeRound(game =>
        {
            // Adds start cells in the client only, so that the server refuses them.
            var map = GetService<BattleMapSettings>();
            map.BattleMapGrid[RefusedCell.X][RefusedCell.Y] = CellType.FriendlySpawn;
            map.BattleMapGrid[0][0] = CellType.FriendlySpawn;
            // The grid takes over the changed map only through this call. Passing the present
            // position of cell 0, 0 keeps the board where it is.
            PlacementActions.Grid.UpdateGrid(PlacementActions.Grid.GetCellWorldPosition(new GridPosition(0, 0)), map);

            // A hero who is picked up is first placed on the first free cell. This is now 0, 0, which the server refuses.
            var refused = UnplacedHeroes[0];
            // The lock is short and over by the time of the check, so the subscription remembers
            // whether it was ever set.
            bool wasLocked = false;
            using var locking = refused.IsDragTimeout.Subscribe(isLocked => wasLocked |= isLocked);
            game.PlaceHero(refused, FrontCell).WaitForIdle();
            // The hero was dropped on a valid cell, but he goes back to the cards because his
            // first placement was refused.
            AssertField();
            Assert.True(wasLocked); // For a moment, as after each reply.

            // Now the server accepts the first cell, but refuses the one where he is dropped.
            map.BattleMapGrid[0][0] = CellType.Empty;
            // The refused cell stays a start cell in the client, so this time only the second step
            // of the placement can fail.
            PlacementActions.Grid.UpdateGrid(PlacementActions.Grid.GetCellWorldPosition(new GridPosition(0, 0)), map);
            game.PlaceHero(UnplacedHeroes[0], RefusedCell).WaitForIdle();
            AssertField();
        });

    [Fact]
    public void A_hero_taken_back_before_his_model_has_loaded_leaves_an_empty_body() =>
        RunBeforeRound(game =>
        {
            var placed = UnplacedHeroes[0];
            game.PlaceHero(placed, FrontCell);
            // The copy can get its own id without changing the real hero, who stays on the field.
            var hero = Json.Copy(Battle.AllEntities.First(entity => entity.Id == placed.UnitId));
            hero.Id = "slow";

            var spawner = GetService<BattleUnitSpawner>();
            spawner.PreloadUnit(hero.VisualId, animatorOverrideName: "", placed.PlayerUnit.ModelToLoad);
            // Nothing waits between the preloading and the spawning, so the body appears before
            // its model.
            spawner.SpawnUnit(hero, SideCell, hero.TeamId, hero.TeamSide, initialSpawn: false);
            // The body is fetched while the unit is still registered, so that it can be examined
            // after the removal.
            var body = GetService<UnitsInBattle>()
                .GetUnitById(hero.Id)
                .BodyNode.GetComponent<DummyBattleUnitController>();
            // Makes sure that the test really starts before the model has loaded. Otherwise the
            // last check would say nothing.
            Assert.False(body.IsModelLoaded.Value);

            GetService<BattleMessenger>().RaiseEvent(new RemoveEntityRemoteSignal(hero, isUpdate: false));
            // Gives the model time to arrive. If it were still attached to the removed hero's
            // body, the flag would turn true.
            game.Pair.Step(20);
            Assert.False(body.IsModelLoaded.Value);
        });

    [Fact]
    public void The_tutorial_allows_only_its_hero_on_its_cell() =>
        RunBeforeRound(game =>
        {
            var arena = GetService<GridVisualManager>().CurrentGrid.Value;
            var hero = UnplacedHeroes[0];
            // The limits are separate: which hero may be used, on which cells, and that he cannot
            // be taken back. The arena gets the cells on its own, since it colours them.
            Ghosts.SetTutorialActiveHero(hero.PlayerUnit.UnitTemlate);
            Ghosts.SetActiveCells([new(FrontCell.X, FrontCell.Y)]);
            Ghosts.SetDisableUnitRemove(true);
            arena.SetTutorialCells([new(FrontCell.X, FrontCell.Y)]);
            // Exactly one cell without an obstacle may be coloured, the one that the tutorial
            // allows.
            Assert.Equal(
                [FrontCell],
                arena
                    .CurrentGrid.Where(cell => cell is CellControllerBattle { IsObstacle: false, ShownColor: not null })
                    .Select(cell => cell.Cell)
            );

            // First the wrong hero on the right cell, then the right hero on the wrong cell. Both
            // have to be refused.
            game.PlaceHero(UnplacedHeroes[1], FrontCell).PlaceHero(hero, BackCell).WaitForIdle();
            AssertField();
            game.PlaceHero(hero, FrontCell)
                .PickUpHero(hero)
                .DragPointerTo(() => Driver.GetScreenPoint("strip"))
                .ReleasePointer();
            // Over the strip he would normally be taken back, but the removal is disabled, so he
            // returns to his cell.
            AssertField((hero, FrontCell));
        });

    [Fact]
    public void A_removed_board_is_loaded_again_only_once_for_several_requests() =>
        RunBeforeRound(game =>
        {
            var boards = GetService<GridVisualManager>();
            var rounds = GetService<RoundsData>().Rounds;

            // The board of another round replaces the current one.
            boards.CreateGrid(rounds[1].Grid.Transform, default, onComplete: null);
            game.WaitForIdle();

            // Collects the arena that each request gets on completion.
            var arenas = new List<GridArenaBattle>();
            // No step lies between the two requests, so the second one is made before the first
            // has been completed.
            for (int i = 0; i < 2; i++)
                boards.CreateGrid(rounds[0].Grid.Transform, default, arenas.Add);
            game.WaitForIdle();
            var shown = Assert.Single(SceneObject.FindActiveComponents<GridArenaBattle>());
            // Both callbacks have to be called, and with the same board. A request that was
            // dropped as a duplicate would leave its caller waiting.
            Assert.Equal([shown, shown], arenas);
        });

    [Theory]
    [InlineData("Back to town")]
    [InlineData("close")]
    [InlineData(null)] // with the back key
    public void A_mission_can_be_started_again_after_cancelling_its_warning(string button) =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // Heroes without equipment bring up the warning, which the test then cancels.
            game.UnequipHeroes().SendUiMessage("TryStartMission@camp_1_2").ExpectVisible("Ready to fight?");
            // The discard allows the choice between the two calls to be written as one statement.
            _ = button == null ? game.GoBack() : game.Tap(button);
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
            // The same request has to work once more. If the cancelled one still counted as
            // running, the warning would not appear again.
            game.SendUiMessage("TryStartMission@camp_1_2")
                .Tap("Fight anyway")
                .WaitUntil(() => Screen.CurrentNode == "PreBattleScreen", "the preparation");
        });
}
