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
    /// The cell 1,0 is at x = -1. The ghost stays where it is dropped, and reports the cells and whether this is allowed.
    /// "clear" is the signal that resets the marks on the cells.
    /// </summary>
    [Theory]
    [InlineData(-1.3f, 0.2f, "drag clear 0,0>1,0:allowed drop", -1, 0)]
    [InlineData(-2, 0, "drag clear 0,0>2,0:forbidden cancel", -2, 0)] // only the invite's spawn cells count
    [InlineData(1.2f, 0, "drag clear 0,0>-1,0:forbidden cancel", 1.2f, 0)] // outside of the map
    public void A_dragged_ghost_snaps_to_cells_and_may_only_be_dropped_on_spawn_cells(
        float toX,
        float toZ,
        string expected,
        float x,
        float z
    )
    {
        var ghost = CreateDragble<GhostDragble>(("isDragAndDropY", true));
        _fixture.Drag(GetScreenPoint(0, 0), GetScreenPoint(toX, toZ));
        Assert.Equal(expected, TakeSignals());
        Assert.False(ghost.IsDragble.Value);
        AssertAt(x, z, ghost);
    }

    [Fact]
    public void A_ghost_leaves_its_card_after_the_offset_and_drops_when_fighting_starts()
    {
        var ghost = CreateDragble<GhostDragble>(
            ("isDragAndDropY", true),
            ("dragAndDropStartOffset", new Vector2(0, 40))
        );
        AddPanel(-1, -1); // The card covers the cell 1, 1.
        ghost.Subscribe(unsubscribeAfterDrop: false);

        // Up to the offset, the ghost is on no cell.
        var card = Vector2.Round(GetScreenPoint(-1, -1));
        _fixture.Press(card);
        MoveTo(card + new Vector2(0, 39));
        Assert.False(ghost.IsDragble.Value);
        Assert.Equal(WorldGrid.NoCell, ghost.GhostCell.Value);
        MoveTo(card + new Vector2(0, 40));
        Assert.True(ghost.IsDragble.Value);
        Assert.Equal(new GridPosition(1, 1), ghost.GhostCell.Value);

        // The start of the fight (Update) drops the ghost, so the release has no effect. "clear" resets the marks on the
        // cells.
        ghost.UpdateStartPosition(new(1, 1));
        MoveTo(GetScreenPoint(-1, 0));
        _battle.RaiseEvent(new BattleStatusSignal(BattleStatus.Update));
        _fixture.Release();
        Assert.Equal("drag clear 1,1>1,0:allowed drop", TakeSignals());

        // Although nothing is pressed, this is true while an object listens to all presses, as the ghost still does.
        Assert.True(Pointer.IsDrag);
        ghost.Object.Destroy();
        Assert.False(Pointer.IsDrag);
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

    /// <summary>A panel covers the cells behind it, but not the ghosts.</summary>
    [Theory]
    [InlineData(-1, false, false, "drag drop")]
    [InlineData(2, false, false, "drag cancel")]
    [InlineData(-1, true, false, "drag cancel")]
    [InlineData(2, true, true, "drag drop")]
    public void A_spell_can_be_dropped_on_a_visible_cell_or_on_a_ghost(
        float x,
        bool isUnderPanel,
        bool isOnGhost,
        string expected
    )
    {
        var spell = CreateDragble<SpellDragble>(("screenDragThreshold", 20f));
        if (isUnderPanel)
            AddPanel(x, 0);
        if (isOnGhost)
            AddBlock("ghost", x, 0, layer: "BattleGhost");
        Assert.False(spell.Object.ActiveSelf);
        spell.Subscribe(unsubscribeAfterDrop: false);

        _fixture.Press(GetScreenPoint(3, 3));
        Assert.False(spell.IsDragThresholdOvercome());
        MoveTo(GetScreenPoint(x, 0));
        Assert.True(spell.IsDragThresholdOvercome());

        // The spell is only visible over a cell, and the cells are at 0, -1 and -2.
        bool isOverCell = x is 0 or -1 or -2;
        Assert.Equal(isOverCell, spell.Object.ActiveSelf);

        _fixture.Release();
        Assert.Equal(expected, TakeSignals());
        Assert.False(spell.Object.ActiveSelf);
    }

    [Fact]
    public void Tapping_a_spell_card_does_not_cast_it_at_the_hero_behind()
    {
        AddPanel(2, 0);
        AddBlock("ghost", 2, 0, layer: "BattleGhost");
        CreateDragble<SpellDragble>(("screenDragThreshold", 20f)).Subscribe(unsubscribeAfterDrop: false);
        _fixture.Press(GetScreenPoint(2, 0));
        _fixture.Release();
        Assert.Equal("drag cancel", TakeSignals());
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
