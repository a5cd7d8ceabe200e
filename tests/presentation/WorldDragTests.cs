namespace Korvo.Tests.Presentation;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.Messenger;
using Korvo.Battle.WorldSpace;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.GameInput.DragAndDrop;
using Korvo.Protocol;

/// <summary>
/// Drags over an arena of 3 × 2 cells, each one metre wide. Heroes start on cell 1, 0. The ground ends 4 metres away
/// from the origin.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public sealed class WorldDragTests : PointerFixture
{
    readonly BattleMessenger _battle = new();

    /// <summary>The cells where the last drag of a ghost began and ended, even if it was cancelled there.</summary>
    (GridPosition From, GridPosition To) _lastGhostDrag;

    public WorldDragTests()
    {
        var grid = new WorldGrid();
        grid.UpdateGrid(
            Vector3.Zero,
            new(
                new()
                {
                    CellSize = 1 / 1.1f,
                    Team = BattleTeamEnum.TEAM_ONE,
                    Map =
                    [
                        [0, 0],
                        [0, 0],
                        [2, 1],
                    ],
                    SpawnPositions = [new(1, 0)],
                }
            )
        );
        _services.BindInstance(grid);
        _services.BindInstance(_battle);
        _battle.Subscribe<ClearCellsSignal>(_ => _signals.Add("clear-marks"));
        AddBlock("ground", 0, 0, size: 8, top: 0, layer: "Ground");
    }

    T CreateDragble<T>(params (string, object)[] fields)
        where T : AbstractDragble, new()
    {
        var block = AddBlock("dragged", 0, 0, size: 0.5f);
        block.Transform.Position = Vector3.Zero;
        var dragble = AddComponent<T>(block, fields);
        dragble.OnDrag += _ => _signals.Add("drag");
        dragble.OnDrop += (_, _) => _signals.Add("drop");
        dragble.OnCancel += _ => _signals.Add("cancel");
        if (dragble is GhostDragble ghost)
            ghost.OnGhostDrop += (to, from, isAllowed, isOverInterface) =>
            {
                _lastGhostDrag = (from, to);
                _signals.Add(isAllowed ? "ended-where-heroes-start" : "ended-elsewhere");
                if (isOverInterface)
                    _signals.Add("over-interface");
            };
        return dragble;
    }

    /// <summary>Creates the preview of a hero. It can be dragged from his card to a cell.</summary>
    /// <param name="startOffset">How far the pointer must move up or down before it leaves the card, in pixels.</param>
    GhostDragble CreateGhost(float startOffset = 0.1f) =>
        CreateDragble<GhostDragble>(("isDragAndDropY", true), ("dragAndDropStartOffset", new Vector2(0, startOffset)));

    /// <summary>Creates the ghost of a hero whose card was chosen, so that any press starts its drag.</summary>
    GhostDragble CreateChosenGhost(float startOffset = 0.1f)
    {
        var ghost = CreateGhost(startOffset);
        ghost.Subscribe(unsubscribeAfterDrop: false);
        return ghost;
    }

    /// <summary>Creates a spell whose card was chosen, so that any press starts its drag.</summary>
    SpellDragble CreateChosenSpell()
    {
        var spell = CreateDragble<SpellDragble>(("screenDragThreshold", 20f));
        Assert.False(spell.Object.ActiveSelf);
        spell.Subscribe(unsubscribeAfterDrop: false);
        return spell;
    }

    /// <summary>Cell 0, 0 is at the origin, and the others are towards -x and -z.</summary>
    static Vector3 GetCellPosition(GridPosition cell) => new(-cell.X, 0, -cell.Y);

    /// <summary>The middle of a cell, in pixels of the window.</summary>
    Vector2 GetCellPoint(GridPosition cell) => _camera.WorldToScreen(GetCellPosition(cell)).AsVector2();

    /// <summary>A point on the ground where there is no cell.</summary>
    Vector2 BesideArena => GetScreenPoint(3, 3);

    void AddPanelOver(GridPosition cell)
    {
        var position = GetCellPosition(cell);
        AddPanel(position.X, position.Z);
    }

    static void AssertAt(Vector3 position, Component thing) =>
        Assert.True(Vector3.Distance(position, thing.Transform.Position) < 0.01f, $"{thing.Transform.Position}");

    GroundDragble CreateActiveDragble(params (string, object)[] fields)
    {
        var thing = CreateDragble<GroundDragble>(fields);
        thing.IsActive = true;
        return thing;
    }

    [Theory]
    [InlineData(0.9f, "", 0)]
    [InlineData(1.1f, "drag drop", 1.1f)]
    public void A_drag_starts_after_a_minimum_distance(float distance, string expected, float x)
    {
        var thing = CreateActiveDragble(("startsAfter", 1f));
        _fixture.Drag(GetScreenPoint(0, 0), GetScreenPoint(distance, 0));

        Assert.Equal(expected, TakeSignals());
        AssertAt(new(x, 0, 0), thing);
        Assert.False(Pointer.IsDrag);
    }

    [Fact]
    public void A_dragged_object_stays_on_the_ground()
    {
        var thing = CreateActiveDragble(("startsAfter", 1f));
        _fixture.Press(GetScreenPoint(0, 0));
        MoveTo(GetScreenPoint(3.9f, 0));
        MoveTo(GetScreenPoint(4.1f, 0)); // The ground ends at 4.
        _fixture.Release();

        Assert.Equal("drag cancel", TakeSignals());
        AssertAt(new(3.9f, 0, 0), thing);
        Assert.False(Pointer.IsDrag);
    }

    [Fact]
    public void An_inactive_object_cannot_be_dragged()
    {
        var thing = CreateDragble<GroundDragble>();
        thing.IsActive = false;
        _fixture.Drag(GetScreenPoint(0, 0), GetScreenPoint(2, 0));

        Assert.Equal("", TakeSignals());
        AssertAt(Vector3.Zero, thing);
        Assert.False(Pointer.IsDrag);
    }

    /// <summary>A distance from the middle of a cell, in pixels. A cell is 100 pixels wide.</summary>
    static readonly Vector2 BesideMiddle = new(30, -20);

    [Theory]
    [InlineData(1)]
    [InlineData(2)] // Heroes cannot start there, but the ghost snaps all the same.
    public void A_dragged_ghost_snaps_to_the_middle_of_a_cell(int column)
    {
        var cell = new GridPosition(column, 0);
        var ghost = CreateGhost();
        _fixture.Drag(GetScreenPoint(0, 0), GetCellPoint(cell) + BesideMiddle);
        AssertAt(GetCellPosition(cell), ghost);
    }

    [Fact]
    public void Outside_of_the_arena_a_dragged_ghost_does_not_snap()
    {
        var outside = new GridPosition(-1, 0); // The first column of the arena is 0.
        var besideMiddle = new Vector3(0.2f, 0, 0);
        var end = GetCellPosition(outside) + besideMiddle;

        var ghost = CreateGhost();
        _fixture.Drag(GetScreenPoint(0, 0), GetScreenPoint(end.X, end.Z));
        AssertAt(end, ghost);
    }

    [Theory]
    [InlineData(1, "drag clear-marks ended-where-heroes-start drop")] // Heroes start on cell 1, 0.
    [InlineData(2, "drag clear-marks ended-elsewhere cancel")]
    [InlineData(-1, "drag clear-marks ended-elsewhere cancel")] // outside of the arena
    public void A_ghost_can_only_be_dropped_where_heroes_start(int column, string expected)
    {
        var start = new GridPosition(0, 0);
        var end = new GridPosition(column, 0);

        var ghost = CreateGhost();
        _fixture.Drag(GetCellPoint(start), GetCellPoint(end) + BesideMiddle);

        Assert.Equal(expected, TakeSignals());
        Assert.Equal((start, end), _lastGhostDrag);
        Assert.False(ghost.IsDragble.Value);
    }

    [Fact]
    public void A_ghost_leaves_its_card_when_the_pointer_has_moved_far_enough()
    {
        const int offset = 40;
        var ghost = CreateChosenGhost(startOffset: offset);

        // The card covers a cell, on which the ghost will appear.
        var cell = new GridPosition(1, 1);
        var card = PressCardOver(cell);

        MoveTo(card + new Vector2(0, offset - 1));
        Assert.False(ghost.IsDragble.Value);
        Assert.Equal(WorldGrid.NoCell, ghost.GhostCell.Value);

        MoveTo(card + new Vector2(0, offset));
        Assert.True(ghost.IsDragble.Value);
        Assert.Equal(cell, ghost.GhostCell.Value);
    }

    /// <summary>Presses a card that covers this cell. Returns its place in the window.</summary>
    Vector2 PressCardOver(GridPosition cell)
    {
        AddPanelOver(cell);
        var card = Vector2.Round(GetCellPoint(cell));
        _fixture.Press(card);
        return card;
    }

    [Fact]
    public void The_start_of_the_fight_drops_a_dragged_ghost()
    {
        var start = new GridPosition(1, 1);
        var end = new GridPosition(1, 0);
        var ghost = CreateChosenGhost();
        PressCardOver(start);
        ghost.UpdateStartPosition(start); // as the game does for a hero who comes from his card
        MoveTo(GetCellPoint(end));
        Assert.Equal("drag", TakeSignals());

        const BattleStatus fighting = BattleStatus.Update;
        _battle.RaiseEvent(new BattleStatusSignal(fighting));
        Assert.Equal("clear-marks ended-where-heroes-start drop", TakeSignals());
        Assert.Equal((start, end), _lastGhostDrag);

        // The player releases the pointer too late.
        _fixture.Release();
        Assert.Equal("", TakeSignals());

        // The hero is still chosen, so the pointer is not free for other drags.
        Assert.True(Pointer.IsDrag);
        ghost.Object.Destroy();
        Assert.False(Pointer.IsDrag);
    }

    [Fact]
    public void A_ghost_that_waits_for_a_press_still_waits_when_the_fight_begins()
    {
        var ghost = CreateGhost();
        ghost.Subscribe(unsubscribeAfterDrop: true);
        _battle.RaiseEvent(new BattleStatusSignal(BattleStatus.Update));

        _fixture.Drag(GetCellPoint(new(1, 1)), GetCellPoint(new(1, 0)));
        Assert.Equal("drag clear-marks ended-where-heroes-start drop", TakeSignals());
        Assert.False(Pointer.IsDrag);
    }

    [Fact]
    public void No_other_drag_can_start_while_a_hero_is_chosen()
    {
        var other = CreateActiveDragble();
        var start = new Vector3(3, 0, 3);
        var end = new Vector3(2, 0, 3);
        other.Transform.Position = start;
        void DragOther() => _fixture.Drag(GetScreenPoint(start.X, start.Z), GetScreenPoint(end.X, end.Z));

        // The player taps the card of a hero, whose ghost now waits for the next press.
        var ghost = CreateChosenGhost();
        PressCardOver(new(1, 1));
        _fixture.Release();
        Assert.True(Pointer.IsDrag);
        DragOther();
        AssertAt(start, other);

        ghost.Object.Destroy();
        Assert.False(Pointer.IsDrag);
        DragOther();
        AssertAt(end, other);
    }

    [Fact]
    public void A_ghost_copies_the_collider_of_its_hero_once()
    {
        var hero = new SceneObject();
        var position = GetCellPosition(new(1, 0));
        hero.Transform.Position = position;
        var defaultCollider = hero.AddComponent<BoxCollider>();
        var ghost = AddComponent<GhostDragble>(hero, ("defaultCollider", defaultCollider));
        var capsule = AddComponent<CapsuleCollider>(new SceneObject(), ("height", 3f), ("center", Vector3.UnitY));
        ghost.SetNewCollider(capsule);

        // Once the ghost has its copy, it ignores all other colliders.
        var sphere = new SceneObject().AddComponent<SphereCollider>();
        ghost.SetNewCollider(sphere);
        Assert.Null(ghost.GetComponent<SphereCollider>());
        var copy = ghost.GetComponent<CapsuleCollider>();
        Assert.Equal(capsule.Height, copy.Height);
        Assert.Equal(capsule.Center, copy.Center);
        Assert.False(defaultCollider.Enabled);
        AssertAt(position, ghost);
    }

    [Fact]
    public void A_copied_collider_is_placed_exactly_at_the_hero()
    {
        // The ghost is a part of the hero, which has an offset and a scale for its default collider.
        var hero = new SceneObject();
        var part = new SceneObject("part", hero.Transform);
        part.Transform.LocalPosition = Vector3.UnitY;
        part.Transform.LocalScale = new(2);
        var ghost = AddComponent<GhostDragble>(
            part,
            ("moves", hero.Transform),
            ("defaultCollider", part.AddComponent<BoxCollider>())
        );

        ghost.SetNewCollider(new SceneObject().AddComponent<SphereCollider>());
        Assert.Equal(Vector3.Zero, part.Transform.LocalPosition);
        Assert.Equal(Vector3.One, part.Transform.LocalScale);
    }

    [Fact]
    public void A_spell_shows_its_area_on_a_cell_and_can_be_dropped_there()
    {
        var spell = CreateChosenSpell();
        DragFromBesideArena(spell, GetCellPoint(new(1, 0)));
        Assert.True(spell.Object.ActiveSelf);

        _fixture.Release();
        Assert.Equal("drag drop", TakeSignals());
        Assert.False(spell.Object.ActiveSelf);
    }

    void DragFromBesideArena(SpellDragble spell, Vector2 to)
    {
        _fixture.Press(BesideArena);
        Assert.False(spell.IsDragThresholdOvercome());
        Assert.False(spell.Object.ActiveSelf);

        MoveTo(to);
        Assert.True(spell.IsDragThresholdOvercome());
    }

    [Fact]
    public void A_spell_cannot_be_dropped_beside_the_arena()
    {
        var spell = CreateChosenSpell();
        DragFromBesideArena(spell, GetScreenPoint(2, 0));
        Assert.False(spell.Object.ActiveSelf);

        _fixture.Release();
        Assert.Equal("drag cancel", TakeSignals());
        Assert.False(spell.Object.ActiveSelf);
    }

    [Fact]
    public void A_spell_that_is_dragged_out_of_the_arena_cannot_be_dropped()
    {
        var spell = CreateChosenSpell();
        _fixture.Press(GetCellPoint(new(1, 0)));
        MoveTo(BesideArena);
        Assert.False(spell.Object.ActiveSelf);

        _fixture.Release();
        Assert.Equal("drag cancel", TakeSignals());
    }

    [Fact]
    public void A_spell_cannot_be_dropped_on_a_cell_behind_a_panel()
    {
        var spell = CreateChosenSpell();
        var cell = new GridPosition(1, 0);
        AddPanelOver(cell);
        DragFromBesideArena(spell, GetCellPoint(cell));
        Assert.True(spell.Object.ActiveSelf); // The area is shown on every cell.

        _fixture.Release();
        Assert.Equal("drag cancel", TakeSignals());
        Assert.False(spell.Object.ActiveSelf);
    }

    [Fact]
    public void A_spell_can_be_dropped_on_a_hero_behind_a_panel()
    {
        var spell = CreateChosenSpell();
        AddPanel(2, 0);
        AddBlock("hero", 2, 0, layer: "BattleGhost"); // beside the arena, so that no cell can accept the spell
        DragFromBesideArena(spell, GetScreenPoint(2, 0));
        Assert.False(spell.Object.ActiveSelf); // A spell only shows its area on cells.

        _fixture.Release();
        Assert.Equal("drag drop", TakeSignals());
        Assert.False(spell.Object.ActiveSelf);
    }

    [Fact]
    public void Tapping_a_spell_card_does_not_cast_it_at_the_hero_behind()
    {
        AddPanel(2, 0); // the card
        AddBlock("ghost", 2, 0, layer: "BattleGhost"); // the hero
        CreateChosenSpell();

        _fixture.Press(GetScreenPoint(2, 0));
        _fixture.Release();

        Assert.Equal("drag cancel", TakeSignals()); // To cast the spell, it would say "drop".
    }

    [Theory]
    [InlineData(3, "drag drop")] // on the ground
    [InlineData(5, "drag cancel")] // beside the ground
    public void A_dragged_spell_icon_is_opaque_and_leaves_a_copy(float to, string expected)
    {
        const float opaque = 1;
        const float transparent = 0.5f;
        var icon = new SceneObject("icon", isUi: true).AddComponent<Image>();
        var copy = new SceneObject("copy", isUi: true).AddComponent<Image>();
        var spell = CreateActiveDragble();
        AddComponent<Korvo.UI.Widgets.SpellIconSwitchComponent>(
                spell.Object,
                ("draggableImage", icon),
                ("backImage", copy),
                ("draggableComponent", spell)
            )
            .SetColorMode(isTransparent: true);
        Assert.Equal(transparent, icon.Color.A);
        Assert.False(copy.Object.ActiveSelf);

        _fixture.Press(GetScreenPoint(0, 0));
        Assert.Equal(opaque, icon.Color.A);
        Assert.True(copy.Object.ActiveSelf);

        MoveTo(GetScreenPoint(to, 0));
        Assert.Equal(opaque, icon.Color.A);
        Assert.True(copy.Object.ActiveSelf);

        _fixture.Release();
        Assert.Equal(expected, TakeSignals());
        Assert.Equal(transparent, icon.Color.A);
        Assert.False(copy.Object.ActiveSelf);
    }
}
