namespace Korvo.Tests.Battle;

using System.Numerics;
using Korvo.Battle.UnitSpawn;
using Korvo.Battle.WorldSpace;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Protocol;
using Korvo.UI;
using static Korvo.Workshop.Placing;

/// <summary>What a player does before a round, by the pointer and against the server.</summary>
[Collection(nameof(OneClient))]
public sealed class PlacingTests
{
    static readonly GridPosition Front = new(2, 3), Back = new(0, 4), Side = new(1, 6), Beyond = new(5, 7);

    static void BeforeARound(Action<Driver> walk, string savedGame = "late", string mission = "camp_1_2", bool isDrawn = false, string[] expected = null) =>
        Walk.Through(savedGame, game =>
        {
            game.Send("TryStartMission@" + mission);
            if (Sight.Node == "PlayerNotReadyPopupNode") game.Tap("Fight anyway");
            walk(game.AwaitPlacing());
        }, expected, isDrawn);

    /// <summary>These and no others stand there: for the server, as ghosts, as figures, and on their cards.</summary>
    static void AssertField(params (GhostUnit Hero, GridPosition Cell)[] expected)
    {
        var cells = expected.ToDictionary(place => place.Hero.UnitId, place => place.Cell);
        var placed = Ghosts.Ghosts.Where(ghost => ghost.IsGhostOnField).ToArray();
        Assert.Equal(cells, Battle.AllEntities.Where(entity => entity.TeamId == Battle.PlayerTeamId)
            .ToDictionary(entity => entity.Id, entity => new GridPosition((int)entity.Position.X, (int)entity.Position.Y)));
        Assert.Equal(cells, placed.ToDictionary(ghost => ghost.UnitId, CellOf));
        Assert.Equal(cells, placed.ToDictionary(ghost => ghost.UnitId, ghost => Field.GetCellPosition(ghost.BattleUnit.Transform.Position)));
        Assert.All(Ghosts.Ghosts, ghost => Assert.Equal(!ghost.IsGhostOnField && ghost.PlayerUnit.UnitHP.Value > 0, ghost.PlayerUnit.IsCanDrag.Value));
        Assert.Null(Ghosts.CurrentGhost);
    }

    static LineRenderer Line(string name) => SceneObject.Find(name).Get<LineRenderer>();

    [Fact]
    public void Heroes_are_placed_moved_swapped_replaced_and_taken_back() => BeforeARound(game =>
    {
        var (a, b, c) = (Hand[0], Hand[1], Hand[2]);
        game.See("Placing 1 empty").Lift(a).CarryTo(() => PlaceOf(Front)).Wait(TimeSpan.FromSeconds(1)).See("Placing 2 held");
        Assert.True(Line("walk").Points.Count > 2 || Line("shot").Points.Count > 0);
        game.LetGo().Place(b, Back);
        AssertField((a, Front), (b, Back));
        Assert.Equal((0, 0), (Line("walk").Points.Count, Line("shot").Points.Count));

        game.Place(a, Side);
        AssertField((a, Side), (b, Back));
        game.Place(a, Beyond);
        Assert.Equal(Field.GetCellWorldPosition(Side), a.Transform.Position);
        AssertField((a, Side), (b, Back));

        game.Lift(a).CarryTo(() => PlaceOf(Back)).Wait(TimeSpan.FromSeconds(0.5)).See("Placing 3 swap").LetGo();
        AssertField((a, Back), (b, Side));

        game.Place(c, Back).Rest();
        AssertField((c, Back), (b, Side));

        game.Lift(b).CarryTo(() => Driver.PlaceOf("strip")).LetGo().Rest();
        AssertField((c, Back));
        game.Place(a, Beyond).Rest();
        AssertField((c, Back));
        game.Place(b, new(-1, 2));
        AssertField((c, Back), (b, new(0, 2)));
    }, isDrawn: true);

    [Fact]
    public void A_hero_follows_the_mouse_from_one_click_to_the_next_and_stays_where_he_is_when_his_head_is_clicked() => BeforeARound(game =>
    {
        var (a, b) = (Hand[0], Hand[1]);
        game.Tap(CardOf(a)).Tap(CardOf(a)).Rest();
        AssertField();

        game.Tap(CardOf(a)).Tap(CardOf(b)).CarryTo(() => PlaceOf(Front));
        Assert.Equal((b, Front), (Ghosts.CurrentGhost, CellOf(b)));
        game.Tap(PlaceOf(Front));
        AssertField((b, Front));

        game.Tap(Camera.Main.WorldToScreen(b.Transform.Position + new Vector3(0, 1.7f, 0)).AsVector2());
        AssertField((b, Front));
    });

    [Fact]
    public void One_too_many_is_sent_back_unless_he_replaces_another() => BeforeARound(game =>
    {
        game.PlaceHeroes();
        var field = Ghosts.Ghosts.Where(ghost => ghost.IsGhostOnField).Select(ghost => (ghost, CellOf(ghost))).ToArray();
        Assert.Equal(Battle.DeckModel.UnitMaxCount.Value, field.Length);

        var spare = Hand[0];
        game.Place(spare, new(1, 0)).Expect("battle.limit_warning".Translate()).See("Placing 4 full").Rest();
        AssertField(field);
        game.Place(spare, field[0].Item2).Rest();
        AssertField([(spare, field[0].Item2), .. field[1..]]);
    }, isDrawn: true);

    [Fact]
    public void Who_is_weak_and_has_left_heroes_out_is_asked_and_an_empty_field_starts_nothing() => BeforeARound(game =>
    {
        game.Tap("Fight!").Expect("Fight short-handed?").See("Placing 5 question").Tap("No");
        game.Fight();
        Assert.Equal(BattleStatus.WaitingForOpponent, Battle.Status.Value);

        game.PlaceHeroes().Tap("Fight!");
        Assert.False(DialogWindow.IsAnyShowed);
        game.Pair.Until(() => Battle.Status.Value == BattleStatus.Update, "the fight");
        Assert.All(Ghosts.Ghosts, ghost => Assert.False(ghost.GhostDragble.IsActive));
    }, "new", "camp_1_1", isDrawn: true);

    [Fact]
    public void Survivors_can_be_moved_again_on_the_board_of_the_next_round() => BeforeARound(game =>
    {
        var hero = Hand[0];
        game.Place(hero, Front).PlaceHeroes().Fight();
        for (int seconds = 0; Battle.CurrentStep.Value < 2 && seconds < 120; seconds++) game.Wait(TimeSpan.FromSeconds(1));
        game.AwaitPlacing().Wait(TimeSpan.FromSeconds(2)).See("Placing 6 second round");
        var others = Ghosts.Ghosts.Where(ghost => ghost.IsGhostOnField && ghost != hero).Select(ghost => (ghost, CellOf(ghost))).ToArray();
        AssertField([(hero, Front), .. others]);
        game.Place(hero, new(1, 0));
        AssertField([(hero, new(1, 0)), .. others]);
        Assert.Single(SceneObject.FindAll<GridArenaBattle>());
    }, mission: "camp_1_11", isDrawn: true);
}
