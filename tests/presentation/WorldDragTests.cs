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
/// Drags over an arena of 3 × 2 cells, each one metre wide. Cell 0, 0 is at the origin, and the others are towards -x
/// and -z. Heroes start on cell 1, 0.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public sealed class WorldDragTests : PointerFixture
{
    readonly BattleMessenger _battle = new();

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
        _battle.Subscribe<ClearCellsSignal>(_ => _signals.Add("clear"));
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
                string result = isAllowed ? "allowed" : "forbidden";
                string place = isOverInterface ? ":over-interface" : "";
                _signals.Add($"{from.X},{from.Y}>{to.X},{to.Y}:{result}{place}");
            };
        return dragble;
    }

    /// <summary>Creates the preview of a hero. It can be dragged from his card to a cell.</summary>
    /// <param name="startOffset">How far the pointer must move up or down before it leaves the card, in pixels.</param>
    GhostDragble CreateGhost(float startOffset = 0.1f) =>
        CreateDragble<GhostDragble>(("isDragAndDropY", true), ("dragAndDropStartOffset", new Vector2(0, startOffset)));

    /// <summary>Creates a spell whose card was chosen, so that any press starts its drag.</summary>
    SpellDragble CreateChosenSpell()
    {
        var spell = CreateDragble<SpellDragble>(("screenDragThreshold", 20f));
        Assert.False(spell.Object.ActiveSelf);
        spell.Subscribe(unsubscribeAfterDrop: false);
        return spell;
    }

    static void AssertAt(float x, float z, Component thing) =>
        Assert.True(Vector3.Distance(new(x, 0, z), thing.Transform.Position) < 0.01f, $"{thing.Transform.Position}");

    /// <summary>The minimum distance is 1 metre. The ground ends after 4 metres.</summary>
    [Theory]
    [InlineData(true, 0.9f, "", 0)]
    [InlineData(true, 2, "drag drop", 2)]
    [InlineData(true, 4.8f, "drag cancel", 0.8f * 4.8f)] // the last of ten steps that is on the ground
    [InlineData(false, 2, "", 0)]
    public void A_draggable_object_moves_on_the_ground_after_a_minimum_distance(
        bool isActive,
        float to,
        string expected,
        float x
    )
    {
        var thing = CreateDragble<GroundDragble>(("startsAfter", 1f));
        thing.IsActive = isActive;
        _fixture.Drag(GetScreenPoint(0, 0), GetScreenPoint(to, 0));
        Assert.Equal(expected, TakeSignals());
        Assert.False(Pointer.IsDrag);
        Assert.InRange(thing.Transform.Position.X, x - 0.1f, x + 0.1f);
    }

    /// <summary>
    /// When the ghost of a hero is dropped, the marks on the cells are cleared. Then it reports its old and its new
    /// cell, and whether heroes may start there.
    /// </summary>
    [Theory]
    [InlineData(-1.3f, 0.2f, "drag clear 0,0>1,0:allowed drop", -1, 0)] // near the middle of cell 1,0
    [InlineData(-2, 0, "drag clear 0,0>2,0:forbidden cancel", -2, 0)] // on cell 2,0
    [InlineData(1.2f, 0, "drag clear 0,0>-1,0:forbidden cancel", 1.2f, 0)] // outside of the arena
    public void A_dragged_ghost_snaps_to_cells_and_may_only_be_dropped_on_spawn_cells(
        float toX,
        float toZ,
        string expected,
        float x,
        float z
    )
    {
        var ghost = CreateGhost();
        _fixture.Drag(GetScreenPoint(0, 0), GetScreenPoint(toX, toZ));
        Assert.Equal(expected, TakeSignals());
        Assert.False(ghost.IsDragble.Value);
        AssertAt(x, z, ghost);
    }

    [Fact]
    public void A_ghost_leaves_its_card_when_the_pointer_has_moved_by_the_offset()
    {
        var ghost = CreateGhost(startOffset: 40);
        var card = PressCardOf(ghost);

        MoveTo(card + new Vector2(0, 39));
        Assert.False(ghost.IsDragble.Value);
        Assert.Equal(WorldGrid.NoCell, ghost.GhostCell.Value);

        MoveTo(card + new Vector2(0, 40));
        Assert.True(ghost.IsDragble.Value);
        Assert.Equal(new GridPosition(1, 1), ghost.GhostCell.Value);
    }

    [Fact]
    public void The_start_of_the_fight_drops_a_dragged_ghost()
    {
        var ghost = CreateGhost(startOffset: 40);
        var card = PressCardOf(ghost);
        MoveTo(card + new Vector2(0, 40));
        ghost.UpdateStartPosition(new(1, 1)); // as the game does for a hero who comes from his card
        MoveTo(GetScreenPoint(-1, 0));

        const BattleStatus fighting = BattleStatus.Update;
        _battle.RaiseEvent(new BattleStatusSignal(fighting));
        Assert.Equal("drag clear 1,1>1,0:allowed drop", TakeSignals());

        _fixture.Release();
        Assert.Equal("", TakeSignals());
    }

    [Fact]
    public void A_ghost_that_listens_to_all_presses_prevents_other_drags_until_it_is_destroyed()
    {
        var ghost = CreateGhost();
        PressCardOf(ghost);
        _fixture.Release();

        Assert.True(Pointer.IsDrag); // Although nothing is pressed, no other drag can start.
        ghost.Object.Destroy();
        Assert.False(Pointer.IsDrag);
    }

    /// <summary>Presses the hero's card, which covers the cell 1, 1. Returns its place in the window.</summary>
    Vector2 PressCardOf(GhostDragble ghost)
    {
        AddPanel(-1, -1);
        ghost.Subscribe(unsubscribeAfterDrop: false); // From now on, it listens to all presses.
        var card = Vector2.Round(GetScreenPoint(-1, -1));
        _fixture.Press(card);
        return card;
    }

    [Fact]
    public void A_ghost_copies_the_collider_of_its_hero_once()
    {
        var own = new SceneObject().AddComponent<SphereCollider>();
        var ghost = CreateDragble<GhostDragble>(("defaultCollider", own));
        ghost.SetNewCollider(
            AddComponent<CapsuleCollider>(new SceneObject(), ("height", 3f), ("center", Vector3.UnitY))
        );
        ghost.SetNewCollider(new SceneObject().AddComponent<SphereCollider>());
        var shape = ghost.GetComponent<CapsuleCollider>();
        Assert.Equal(3, shape.Height);
        Assert.Equal(Vector3.UnitY, shape.Center);
        Assert.False(own.Enabled);
        Assert.Null(ghost.GetComponent<SphereCollider>());
    }

    /// <summary>A panel covers the cells behind it, but not the ghosts of the heroes.</summary>
    [Theory]
    [InlineData("cell", "drag drop")]
    [InlineData("ground", "drag cancel")]
    [InlineData("cell behind panel", "drag cancel")]
    [InlineData("ghost behind panel", "drag drop")]
    public void A_spell_can_be_dropped_on_a_visible_cell_or_on_a_ghost(string target, string expected)
    {
        bool isOverCell = target.StartsWith("cell");
        float x = isOverCell ? -1 : 2; // The cells are at 0, -1 and -2.
        if (target.EndsWith("panel"))
            AddPanel(x, 0);
        if (target.StartsWith("ghost"))
            AddBlock("ghost", x, 0, layer: "BattleGhost");
        var spell = CreateChosenSpell();

        _fixture.Press(GetScreenPoint(3, 3));
        Assert.False(spell.IsDragThresholdOvercome());
        MoveTo(GetScreenPoint(x, 0));
        Assert.True(spell.IsDragThresholdOvercome());
        Assert.Equal(isOverCell, spell.Object.ActiveSelf); // Its area is only shown on cells.

        _fixture.Release();
        Assert.Equal(expected, TakeSignals());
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
    [InlineData(2, "drag drop")]
    [InlineData(5, "drag cancel")]
    public void A_spell_icon_is_restored_however_its_drag_ends(float to, string expected)
    {
        var thing = CreateDragble<GroundDragble>();
        var icon = new SceneObject("icon", isUi: true).AddComponent<Image>();
        var copy = new SceneObject("copy", isUi: true).AddComponent<Image>(); // stays in place during a drag
        AddComponent<Korvo.UI.Widgets.SpellIconSwitchComponent>(
                thing.Object,
                ("draggableImage", icon),
                ("backImage", copy),
                ("draggableComponent", thing)
            )
            .SetColorMode(isTransparent: true);
        Assert.Equal(0.5f, icon.Color.A);
        thing.IsActive = true;
        thing.OnDrag += _ =>
        {
            Assert.Equal(1, icon.Color.A);
            Assert.True(copy.Object.ActiveSelf);
        };

        _fixture.Drag(GetScreenPoint(0, 0), GetScreenPoint(to, 0));

        Assert.Equal(expected, TakeSignals());
        Assert.Equal(0.5f, icon.Color.A);
        Assert.False(copy.Object.ActiveSelf);
    }
}
