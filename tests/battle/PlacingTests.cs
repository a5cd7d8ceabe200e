namespace Korvo.Tests.Battle;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.UI;
using Korvo.Battle.UnitSpawn;
using Korvo.Battle.WorldSpace;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Workshop.Placing;

/// <summary>What a player does before a round, by the pointer and against the server.</summary>
[Collection(nameof(OneClient))]
public sealed class PlacingTests
{
    static readonly GridPosition Front = new(2, 3);
    static readonly GridPosition Back = new(0, 4);
    static readonly GridPosition Side = new(1, 6);
    static readonly GridPosition Beyond = new(5, 7);

    static void BeforeARound(
        Action<Driver> walk,
        string savedGame = "late",
        string mission = "camp_1_2",
        bool isDrawn = false
    ) => new Walk(savedGame) { IsDrawn = isDrawn }.Through(game => walk(game.StartBattle(mission)));

    /// <summary>These and no others stand there: for the server, as ghosts, as figures, and on their cards.</summary>
    static void AssertField(params (GhostUnit Hero, GridPosition Cell)[] expected)
    {
        var cells = expected.ToDictionary(place => place.Hero.UnitId, place => place.Cell);
        var placed = Ghosts.Ghosts.Where(ghost => ghost.IsGhostOnField).ToArray();
        Assert.Equal(
            cells,
            Battle
                .AllEntities.Where(entity => entity.TeamId == Battle.PlayerTeamId)
                .ToDictionary(
                    entity => entity.Id,
                    entity => new GridPosition((int)entity.Position.X, (int)entity.Position.Y)
                )
        );
        Assert.Equal(cells, placed.ToDictionary(ghost => ghost.UnitId, CellOf));
        Assert.Equal(
            cells,
            placed.ToDictionary(
                ghost => ghost.UnitId,
                ghost => Field.GetCellPosition(ghost.BattleUnit.Transform.Position)
            )
        );
        Assert.All(
            Ghosts.Ghosts,
            ghost =>
                Assert.Equal(
                    !ghost.IsGhostOnField && ghost.PlayerUnit.UnitHP.Value > 0,
                    ghost.PlayerUnit.IsCanDrag.Value
                )
        );
        Assert.Null(Ghosts.CurrentGhost);
        Assert.Equal(expected.Length, Battle.DeckModel.Placed.Count());
        Assert.Equal(Battle.PlayerPower.Value, Battle.DeckModel.PlacedPower, 1f);
    }

    static LineRenderer Line(string name) => SceneObject.Find(name).Get<LineRenderer>();

    [Fact]
    public void Heroes_are_placed_moved_swapped_replaced_and_taken_back() =>
        BeforeARound(
            game =>
            {
                var a = Hand[0];
                var b = Hand[1];
                var c = Hand[2];
                game.See("Placing 1 empty").Lift(a).CarryTo(() => PlaceOf(Front)).Wait(1).See("Placing 2 held");
                Assert.True(
                    Line("walk").Points.Count > 2 || Line("shot").Points.Count > 0,
                    "Neither his walk nor his shot is shown."
                );
                game.LetGo().Place(b, Back);
                AssertField((a, Front), (b, Back));
                Assert.Empty(Line("walk").Points);
                Assert.Empty(Line("shot").Points);

                game.Place(a, Side);
                AssertField((a, Side), (b, Back));
                game.Place(a, Beyond);
                Assert.Equal(Field.GetCellWorldPosition(Side), a.Transform.Position);
                AssertField((a, Side), (b, Back));

                game.Lift(a).CarryTo(() => PlaceOf(Back)).Wait(0.5).See("Placing 3 swap").LetGo();
                AssertField((a, Back), (b, Side));

                game.Place(c, Back).Rest();
                AssertField((c, Back), (b, Side));

                game.Lift(b).CarryTo(() => Driver.PlaceOf("strip")).LetGo().Rest();
                AssertField((c, Back));
                game.Place(a, Beyond).Rest();
                AssertField((c, Back));
                game.Place(b, new(-1, 2));
                AssertField((c, Back), (b, new(0, 2)));
            },
            isDrawn: true
        );

    [Fact]
    public void The_rune_of_a_weapon_is_seen_on_the_card_of_whoever_bears_it() =>
        Walk.Late.Undrawn.Through(game =>
        {
            string weapon = game.Get<UnitStorage>().GetBattleUnit("hero_1").ItemMainHand.ItemId;
            game.Act(turn =>
            {
                foreach (var item in turn.Account.Inventory.Where(item => item.TemplateId == weapon))
                    item.Customization = new() { Rune = ItemType.RUNE.Of("rune_ember_1") };
                turn.Refresh(RemoteEventName.player);
            });
            game.StartBattle("camp_1_2").Expect("icon_rune_ember_1");
        });

    [Fact]
    public void A_hero_follows_the_mouse_from_one_click_to_the_next_and_stays_where_he_is_when_his_head_is_clicked() =>
        BeforeARound(game =>
        {
            var a = Ghosts.Ghosts[0];
            var b = Ghosts.Ghosts[1]; // their cards are seen without scrolling
            game.Tap(CardOf(a)).Tap(CardOf(a)).Rest();
            AssertField();

            game.Tap(CardOf(a)).Tap(CardOf(b)).CarryTo(() => PlaceOf(Front));
            Assert.Equal(b, Ghosts.CurrentGhost);
            Assert.Equal(Front, CellOf(b));
            game.Tap(PlaceOf(Front));
            AssertField((b, Front));

            game.Tap(Camera.Main.WorldToScreen(b.Transform.Position + new Vector3(0, 1.7f, 0)).AsVector2());
            AssertField((b, Front));
        });

    [Fact]
    public void Who_scrolls_the_strip_by_a_card_chooses_nobody() =>
        BeforeARound(game =>
        {
            var hero = Hand[0];
            game.Place(hero, Front);
            var card = Driver.PlaceOf(
                CardOf(Hand.First(other => Sight.Reach(CardOf(other)) is { X: > 500 and < 800 }))
            );
            game.Drag(card, card - new Vector2(150, 0)).Place(hero, Side);
            AssertField((hero, Side));
        });

    [Fact]
    public void However_quickly_a_hero_is_pulled_out_the_strip_stays_where_it_lies() =>
        BeforeARound(game =>
        {
            var hero = Ghosts.Ghosts[3];
            float lies = CardOf(hero).Transform.Position.X;
            foreach (int frames in new[] { 1, 4, 40 })
            {
                game.Lift(hero);
                var (from, to) = (Device.Pointer, PlaceOf(Front));
                for (int i = 1; i <= frames; i++)
                {
                    Device.MovePointer(Vector2.Lerp(from, to, (float)i / frames));
                    game.Pair.Step();
                }
                game.LetGo();
                AssertField((hero, Front));
                Assert.Equal(lies, CardOf(hero).Transform.Position.X);
                game.Lift(hero).CarryTo(() => Driver.PlaceOf("strip")).LetGo().Rest();
            }
        });

    [Fact]
    public void Who_is_let_go_behind_a_question_stays_where_he_was() =>
        BeforeARound(game =>
        {
            var placed = Hand[0];
            var other = Hand[1];
            game.Place(placed, Front);
            foreach (var hero in new[] { placed, other })
            {
                game.Lift(hero).CarryTo(() => PlaceOf(Side)).Back();
                Assert.Equal(Battles.GiveUpQuestion, Sight.Node);
                game.LetGo().Back();
                AssertField((placed, Front));
            }
        });

    [Fact]
    public void One_too_many_is_sent_back_unless_he_replaces_another() =>
        BeforeARound(
            game =>
            {
                game.PlaceHeroes();
                var field = Ghosts
                    .Ghosts.Where(ghost => ghost.IsGhostOnField)
                    .Select(ghost => (ghost, CellOf(ghost)))
                    .ToArray();
                Assert.Equal(Battle.DeckModel.UnitMaxCount.Value, field.Length);

                var spare = Hand[0];
                game.Place(spare, Ghosts.GetFreeCell())
                    .Expect("battle.limit_warning".Translate())
                    .See("Placing 4 full")
                    .Rest();
                AssertField(field);
                game.Place(spare, field[0].Item2).Rest();
                AssertField([(spare, field[0].Item2), .. field[1..]]);
            },
            isDrawn: true
        );

    [Fact]
    public void Who_is_weak_and_has_left_heroes_out_is_asked_and_an_empty_field_starts_nothing() =>
        BeforeARound(
            game =>
            {
                game.Tap("Fight!").Expect("Place at least one hero on the field first.").See("Placing 5 nobody");
                Assert.Equal(BattleStatus.WaitingForOpponent, Battle.Status.Value);
                // Nor does a hero who only follows the mouse.
                game.Tap(CardOf(Ghosts.Ghosts[0])).Tap("Fight!");
                Assert.False(DialogWindow.IsAnyShowed);
                Assert.Equal(BattleStatus.WaitingForOpponent, Battle.Status.Value);
                game.PlaceHeroes(1);
                game.Tap("Fight!").Expect("Fight short-handed?").See("Placing 5 question").Tap("No");
                Assert.Equal(BattleStatus.WaitingForOpponent, Battle.Status.Value);

                game.PlaceHeroes().Touch("Fight!").Touch("Fight!").Pair.Step(3);
                Assert.False(DialogWindow.IsAnyShowed);
                Assert.All(Ghosts.Ghosts, ghost => Assert.False(ghost.GhostDragble.IsActive));
                game.Pair.Until(() => Battle.Status.Value == BattleStatus.Update, "the fight");
                Assert.All(Ghosts.Ghosts, ghost => Assert.False(ghost.GhostDragble.IsActive));
            },
            "new",
            "camp_1_1",
            isDrawn: true
        );

    [Fact]
    public void Who_is_short_handed_in_a_duel_is_asked_though_the_other_has_placed_nobody_yet() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.BeChallenged(byHisLike: true).EnterArena().PlaceHeroes(1).Tap("Fight!").Expect("Fight short-handed?");
        });

    [Fact]
    public void Who_starts_with_a_hero_in_his_hand_is_asked_and_finds_everybody_free_who_did_not_fight() =>
        BeforeARound(
            game =>
            {
                game.PlaceHeroes(1).Tap(CardOf(Hand[0])).Tap("Fight!").Expect("Fight short-handed?").Tap("No");

                // Another is back on the strip so shortly before that the server takes him off as the round begins.
                game.PlaceHeroes();
                var left = Ghosts.Ghosts.First(ghost => ghost.IsGhostOnField);
                game.Lift(left).CarryTo(() => Driver.PlaceOf("strip"));
                int shown = Battle.UpdateId.Value;
                game.Pair.Until(() => Battle.UpdateId.Value > shown, "a snapshot").Step(2);
                Device.ReleasePointer();
                game.Pair.Step();
                game.Touch("Fight!").AwaitRoundEnd().AwaitPlacing();
                Assert.False(left.IsGhostOnField);
                Assert.All(Hand, hero => Assert.True(hero.PlayerUnit.IsCanDrag.Value));
            },
            mission: "camp_3_8"
        );

    [Fact]
    public void Survivors_can_be_moved_again_on_the_board_of_the_next_round() =>
        BeforeARound(
            game =>
            {
                var hero = Hand[0];
                game.Place(hero, Front).PlaceHeroes().Fight();
                game.AwaitRoundEnd().AwaitPlacing().Wait(2).See("Placing 6 second round");
                var others = Ghosts
                    .Ghosts.Where(ghost => ghost.IsGhostOnField && ghost != hero)
                    .Select(ghost => (ghost, CellOf(ghost)))
                    .ToArray();
                AssertField([(hero, Front), .. others]);
                Assert.Equal(1, Battle.ArmyForceCalculators.EnemyArmyForceCalculator.ArmyForcePercent.Value);
                var free = Ghosts.GetFreeCell();
                game.Place(hero, free);
                AssertField([(hero, free), .. others]);
                Assert.Single(SceneObject.FindAll<GridArenaBattle>());
            },
            mission: "camp_3_8",
            isDrawn: true
        );

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void However_hastily_heroes_are_handled_the_server_has_what_is_seen(int seed) =>
        BeforeARound(game =>
        {
            var random = new Random(seed);
            Vector2 Somewhere() =>
                random.Next(5) < 2
                    ? Driver.PlaceOf(
                        CardOf(
                            Battle
                                .DeckModel.Units.Select(card => Ghosts.GetGhostUnitByUid(card.Id))
                                .ElementAt(random.Next(6))
                        )
                    )
                    : PlaceOf(new(random.Next(-1, 4), random.Next(1, 6)));

            for (int bout = 0; bout < 12; bout++)
            {
                for (int press = 0; press < 12; press++)
                {
                    Device.MovePointer(Somewhere());
                    Device.PressPointer();
                    game.Pair.Step(random.Next(3));
                    for (int moves = random.Next(3); moves > 0; moves--)
                    {
                        Device.MovePointer(Somewhere());
                        game.Pair.Step(1 + random.Next(6));
                    }
                    Device.ReleasePointer();
                    game.Pair.Step(1 + random.Next(8));
                }
                game.Tap("triangle").Rest().Rest();
                var field = Ghosts
                    .Ghosts.Where(ghost => ghost.IsGhostOnField)
                    .Select(ghost => (ghost, CellOf(ghost)))
                    .ToArray();
                AssertField(field);
                Assert.InRange(field.Length, 0, Battle.DeckModel.UnitMaxCount.Value);
            }
        });

    [Fact]
    public void The_second_player_of_a_duel_places_on_the_left_of_a_mirrored_board() =>
        Walk.Late.Through(game =>
        {
            game.BeChallenged()
                .Await(
                    () =>
                        SceneObject
                            .FindAll<CanvasGroup>()
                            .Any(group => group is { Object.Name: "duel", Alpha: > 0.9f }),
                    "the banner"
                );
            game.See("Placing 7 duel").AwaitPlacing();
            Assert.Empty(Sight.Find("Round 1/1")); // In its place stands the time that is left.
            var hero = Hand[0];
            var cell = new GridPosition(10, 3);
            game.Lift(hero).CarryTo(() => PlaceOf(cell)).Wait(1).See("Placing 8 mirrored");
            Assert.Empty(Line("walk").Points);
            Assert.Empty(Line("shot").Points);
            game.LetGo();
            AssertField((hero, cell));
            Assert.True(PlaceOf(cell).X < Device.Width / 2);

            var board = Service<GridVisualManager>().CurrentGrid.Value.CurrentGrid;
            Assert.All(
                board,
                view =>
                    Assert.Equal(view.Cell, Field.GetCellPosition((view.PropsObject ?? view.Object).Transform.Position))
            );
            Assert.Contains(board, view => view.PropsObject?.Transform.LocalScale.X < 0);

            // His time runs out while he holds a second hero, whom the server has already.
            var held = Hand[0];
            game.Lift(held)
                .CarryTo(() => PlaceOf(new(9, 5)))
                .Await(() => Battle.Status.Value == BattleStatus.Update, "the fight")
                .LetGo();
            Assert.True(held.IsGhostOnField);
            Assert.Null(Ghosts.CurrentGhost);
            Assert.Null(held.BattleUnit.GetUp<GhostUnit>());
        });

    [Fact]
    public void A_popup_that_is_asked_for_while_the_arena_loads_holds_nobody_up() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.BeChallenged()
                .Pair.Until(
                    () => Sight.Node == "BattleLoadingNode" && SceneObject.FindAll<ViewCreator>() is [],
                    "the time between the scenes"
                );
            game.Get<UIMessenger>().RaiseEvent(new UIMessage("ShowUseRubyPopupNode"));
            var start = game.Pair.Server.Time.Now;
            game.EnterArena();
            Assert.InRange(game.Pair.Server.Time.Now - start, TimeSpan.Zero, TimeSpan.FromSeconds(7));
        });

    [Fact]
    public void Who_is_moved_after_the_time_was_up_fights_where_the_server_has_him() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.BeChallenged().EnterArena();
            var hero = Hand[0];
            var cell = new GridPosition(10, 3);
            game.Place(hero, cell)
                .Await(
                    () =>
                        game.Pair.Act(turn =>
                            turn.Server.Battles.Of(turn.Player).With(turn.Player, (battle, _) => battle.Fight != null)
                        ),
                    "the end of his time"
                );
            Assert.Equal(BattleStatus.WaitingForOpponent, Battle.Status.Value);
            game.Place(hero, new(9, 5))
                .Await(() => Battle.Status.Value == BattleStatus.Update, "the fight")
                .Pair.Step();
            Assert.True(hero.IsGhostOnField);
            Assert.Equal(cell, Field.GetCellPosition(hero.BattleUnit.Transform.Position));
            Assert.Null(hero.BattleUnit.GetUp<GhostUnit>());
            Assert.Equal(
                Battle.AllEntities.Count,
                SceneObject.FindAll<BattleUnitIndicators>().Count(bars => bars.Object.ActiveInHierarchy)
            );
        });

    [Fact]
    public void The_speed_goes_round_and_is_kept_for_the_fight() =>
        BeforeARound(game =>
        {
            game.Tap("×1").Tap("×2").Tap("×3").Tap("×1").Expect("×2").PlaceHeroes(1).Fight();
            game.Await(() => Service<BattleSpeedController>().CurrentSpeed.Value == 2, "the faster fight");
        });

    [Fact]
    public void A_hero_whom_the_server_refuses_returns_to_his_card() =>
        BeforeARound(game =>
        {
            // The client is made to believe in a cell that the server does not grant.
            var map = Service<BattleMapSettings>();
            map.BattleMapGrid[Beyond.X][Beyond.Y] = CellType.FriendlySpawn;
            map.BattleMapGrid[0][0] = CellType.FriendlySpawn;
            Field.UpdateGrid(Field.GetCellWorldPosition(new GridPosition(0, 0)), map);
            game.Place(Hand[0], Front).Rest();
            AssertField();

            map.BattleMapGrid[0][0] = CellType.Empty;
            Field.UpdateGrid(Field.GetCellWorldPosition(new GridPosition(0, 0)), map);
            game.Place(Hand[0], Beyond).Rest();
            AssertField();
        });

    [Fact]
    public void The_tutorial_says_who_goes_where() =>
        BeforeARound(game =>
        {
            var arena = Service<GridVisualManager>().CurrentGrid.Value;
            var hero = Hand[0];
            Ghosts.SetTutorialActiveHero(hero.PlayerUnit.UnitTemlate);
            Ghosts.SetActiveCells([new(Front.X, Front.Y)]);
            Ghosts.SetDisableUnitRemove(true);
            arena.SetTutorialCells([new(Front.X, Front.Y)]);
            Assert.Equal(
                [Front],
                arena
                    .CurrentGrid.Where(cell => cell is CellControllerBattle { IsObstacle: false, ShownColor: not null })
                    .Select(cell => cell.Cell)
            );

            game.Place(Hand[1], Front).Place(hero, Back).Rest();
            AssertField();
            game.Place(hero, Front).Lift(hero).CarryTo(() => Driver.PlaceOf("strip")).LetGo();
            AssertField((hero, Front));
        });

    [Fact]
    public void A_board_that_was_taken_away_is_loaded_again_and_once_for_all_who_ask() =>
        BeforeARound(game =>
        {
            var boards = Service<GridVisualManager>();
            var rounds = Service<RoundsData>().Rounds;
            var arenas = new List<GridArenaBattle>();
            boards.CreateGrid(rounds[1].Grid.Transform, default, null);
            game.Rest();
            for (int i = 0; i < 2; i++)
                boards.CreateGrid(rounds[0].Grid.Transform, default, arenas.Add);
            game.Rest();
            var shown = Assert.Single(SceneObject.FindAll<GridArenaBattle>());
            Assert.Equal([shown, shown], arenas);
        });

    [Theory]
    [InlineData("To town")]
    [InlineData("close")]
    [InlineData(null)]
    public void Whoever_heeds_the_warning_can_start_again(string button) =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.UndressHeroes().Send("TryStartMission@camp_1_2").Expect("Not ready yet");
            _ = button == null ? game.Back() : game.Tap(button);
            Assert.Equal(Driver.Town, Sight.Node);
            game.Send("TryStartMission@camp_1_2")
                .Tap("Fight anyway")
                .Await(() => Sight.Node == "PreBattleScreen", "the preparation");
        });
}
