/*
 * Runs a game session through made-up labyrinths and checks how the dungeon is built and rebuilt,
 * where its camera may go, what replaces models that fail to load, what drawing costs and how a
 * step is undone. A test usually enters a labyrinth of a given length, lets WaitForDungeon run the
 * game until the constructor reports completion, and then acts on Dungeon directly. Dungeon and
 * Seed are read from the running game at each access, so they have meaning only inside a session.
 * The two tests that compare or measure pictures use a window; the others do without.
 */
namespace Korvo.Tests.Modes;

using System.Numerics;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Labyrinth;
using Korvo.GameInput.Raycast;
using Korvo.Tests.UI;
using Korvo.UI;

/// <summary>The dungeon in which the player sees the labyrinth.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class LabyrinthWorldTests
{
    /// <summary>
    /// Resolved anew at each access, so a test that enters a second labyrinth does not keep the
    /// value of the first.
    /// </summary>
    static LabyrinthConstructor Dungeon =>
        Game.GlobalContainer.Resolve<SpecialReactiveProperty<LabyrinthConstructor>>().Value;
    /// <summary>
    /// Gives -1 if no seed is stored. Entering another labyrinth changes it, so copy it first to
    /// compare.
    /// </summary>
    static int Seed => Prefs.GetInt("seed_value", -1);

    static SceneObject[] FindObjects(string name) =>
        [.. SceneObject.FindActiveComponents<Transform>().Where(t => t.Name == name).Select(t => t.Object)];

    /// <summary>
    /// Being created is not enough: the game runs on a little before the test looks at the scene.
    /// </summary>
    static Driver WaitForDungeon(Driver game)
    {
        game.Pair.WaitUntil(() => Dungeon.IsCreated, "the dungeon");
        return game.Wait(1);
    }

    /// <summary>The x coordinate of a column of cells in the world.</summary>
    static float GetX(float column) => column - 101;

    /// <summary>
    /// Column and row count from 1, but the array counts from 0 and takes the row first: column 13,
    /// row 3 is LabyrinthCells[2, 12].
    /// </summary>
    static LabyrinthCell GetCell(Driver game, int column, int row) =>
        game.GetService<LabyrinthController>().LabyrinthEntity.LabyrinthCells[row - 1, column - 1];

    [Fact]
    public void A_dungeon_is_built_once_and_keeps_its_seed() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            WaitForDungeon(game.EnterFakeLabyrinth(15));
            var seed = Seed;
            var floor = GetCell(game, 3, 3).LabyrinthCellBehaviour;
            Assert.Equal("made up dungeon 15", Prefs.GetString("last_labyrinth_uid"));

            // For the same run, the dungeon is ready at once.
            bool isBuilt = false;
            Dungeon.CreateLabyrynth(null, () => isBuilt = true);
            // No frame passes between the call and this check, so the callback must run inside
            // CreateLabyrynth itself.
            Assert.True(isBuilt);
            Assert.True(floor.IsAlive);

            WaitForDungeon(game.EnterFakeLabyrinth(20));
            // The variable still holds a reference, so false here means that the object behind it
            // was destroyed by the rebuild.
            Assert.False(floor);
            Assert.NotEqual(seed, Seed);
        });

    [Fact]
    public void Cell_markers_stand_on_the_left_however_the_floor_is_rotated() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            WaitForDungeon(game.EnterFakeLabyrinth(15));
            // Columns are 1 apart, so -0.5 is the left edge of a cell. The difference is taken in
            // world coordinates, where a marker that turned with its floor would leave this range.
            Assert.All(
                SceneObject.FindActiveComponents<LabyrinthCellBehaviour>(),
                cell => Assert.InRange(cell.CellTypeMarker.Position.X - cell.Transform.Position.X, -0.5f, -0.3f)
            );
        });

    [Fact]
    public void The_camera_stays_over_the_dungeon_at_any_length_and_window_size() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // Moves the camera to this position, and returns where it really is.
            float MoveCamera(float x)
            {
                // The position is read back without stepping a frame, so the limits must already
                // apply within this call.
                Dungeon.SetCameraToposition(new(x, 0, 0));
                return Dungeon.GetUsedCamera().Transform.Position.X;
            }

            WaitForDungeon(game.EnterFakeLabyrinth(30));
            // The 30 columns reach from x = -100 to -71. Both -200 and 200 lie far outside, so the
            // results are the camera's limits.
            float left = MoveCamera(-200);
            float right = MoveCamera(200);
            // The limits lie evenly around the middle: column 15.5, or x = -85.5.
            Assert.Equal(GetX((1 + 30) / 2f), (left + right) / 2, 0.01f);
            // A position between the limits is kept as it is.
            Assert.Equal(-80, MoveCamera(-80), 0.01f);

            // A wider window shows more, so the camera must stay further inside.
            game.Resize(2560, 1080);
            Assert.InRange(MoveCamera(-200), left + 1, left + 3);
            game.Resize(1280, 720);

            // A short dungeon stays in the middle of the screen.
            WaitForDungeon(game.EnterFakeLabyrinth(4));
            // Four columns are narrower than the view, so both limits fall together at column 2.5,
            // or x = -98.5.
            Assert.Equal(GetX((1 + 4) / 2f), MoveCamera(-200));
            Assert.Equal(GetX((1 + 4) / 2f), MoveCamera(200));
        });

    [Fact]
    public void The_camera_follows_the_leader_unless_the_player_holds_it() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            float WalkTo(int column)
            {
                Dungeon.MoveUnitToCell(GetCell(game, column, 3), () => { }, () => { });
                // The callbacks do nothing, so this wait alone must be long enough for the walk
                // and the camera.
                game.Wait(1.5);
                return Dungeon.GetUsedCamera().Transform.Position.X;
            }

            WaitForDungeon(game.EnterFakeLabyrinth(30));
            Assert.Equal(GetX(13), WalkTo(13), 0.01f);

            // The player holds the camera for a part of the way.
            PlayerInput.MovePointer(new(640, 300));
            PlayerInput.PressPointer();
            // Scheduled beforehand, because WalkTo returns only after its whole wait. The release
            // at 0.4 falls within the 1.5 of the walk.
            Clock.After(0.4, () => PlayerInput.ReleasePointer());
            // The leader goes on to column 16, but the camera stays at column 13 (x = -88), even
            // after the release.
            Assert.Equal(GetX(13), WalkTo(16), 0.01f);
        });

    /// <summary>If its dummy is destroyed while loading, a unit is treated as if its model were missing.</summary>
    [Fact]
    public void Models_that_fail_to_load_are_replaced_by_wooden_figures() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.PrepareFakeLabyrinth(8).GetService<UIMessenger>().Raise("try_open_labyrinth");
            // The test steps the frames itself to interfere during loading. The limit of 200 makes
            // a dungeon that never opens fail instead of hanging.
            for (int frame = 0; frame < 200 && !Dungeon.IsCreated; frame++)
            {
                game.Pair.Step();
                // Searched again after each step, because dummies can appear while the dungeon is
                // loading.
                foreach (var dummy in Dungeon.Object.GetComponentsInChildren<DummyController>())
                    if (!dummy.IsModelLoaded.Value)
                        dummy.Object.Destroy();
            }
            Assert.True(Dungeon.IsCreated);
            Assert.True(FindObjects("wooden_figure").Length >= 2);
        });

    [Fact]
    public void A_missing_silhouette_does_not_keep_the_dungeon_from_opening() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.AllowErrors("lost_shade");
            WaitForDungeon(game.EnterFakeLabyrinth(8));
            var view = InlineTemplate
                .Instantiate(
                    """
                    <LabyrinthCellBehaviour darkUnitAsset="lost_shade" darkUnitFxAsset="maze_fx_unveiled"
                        placeholder="wooden_figure" masonry="thing" interactableContainer="thing" cellImage="veil"
                        cellTypeMarker="thing" enemiesContainer="enemies" enemyFxContainer="enemies">
                      <Object name="thing"/><Object name="veil"/><Object name="enemies"/>
                    </LabyrinthCellBehaviour>
                    """,
                    Dungeon.Transform
                )
                .GetComponent<LabyrinthCellBehaviour>();
            var maze = game.GetService<LabyrinthController>();
            var battle = maze
                .LabyrinthEntity.LabyrinthCellsList.OfType<BattleLabyrinthCell>()
                .First(cell => cell.IsNear);
            var services = Scenes.Find("Scene_Labyrinth").Container;
            view.BindCellData(maze, battle, services.Resolve<RaycastController>(), services.Resolve<ModelLoader>());

            bool isComplete = false;
            using var operations = new AsyncOperationList();
            operations.SetCompleteDelegate(() => isComplete = true);
            view.LoadEnemy(operations, enemyIndex: 0, trackMaterial: null);
            // Called only after LoadEnemy has received the list, so that completion includes the
            // enemy.
            operations.CanFinish();
            game.Pair.WaitUntil(() => isComplete, "the enemy");
        });

    [Theory, InlineData("dungeon"), InlineData("sunken"), InlineData("ember")]
    public void A_long_labyrinth_stays_within_its_rendering_budget(string theme) =>
        PlaySession.Late.Run(game =>
        {
            WaitForDungeon(game.EnterFakeLabyrinth(60, theme));
            // These are columns 1, 21 and 61. The last is one past the end of the 60 columns, so
            // the camera's limit decides where it stops.
            foreach (var (place, x) in new[] { ("start", -100), ("middle", -80), ("end", -40) })
            {
                Dungeon.SetCameraToposition(new(x, 0, 0));
                game.Wait(0.3).SaveScreenshot($"Labyrinth {theme} {place}");
                var painter = game.Pair.ScreenCapture.EnableDrawing();
                game.Pair.Step();
                // The lower bounds matter too: without them, an empty picture would pass.
                Assert.InRange(painter.Triangles, 10_000, 100_000);
                Assert.InRange(painter.DrawCalls, 10, 150);
            }
        });

    [Fact]
    public void Tapping_selects_a_cell_and_a_refused_step_is_reverted() =>
        PlaySession.Late.Run(game =>
        {
            game.AllowErrors("error_labyrinth");
            WaitForDungeon(game.EnterFakeLabyrinth(15));
            var run = game.GetService<LabyrinthController>();
            // The cell must be within reach of a step and hold an object, whose shrinking is
            // checked below.
            var cell = run.LabyrinthEntity.LabyrinthCellsList.First(cell =>
                cell.IsNear && cell.IsNeedLoadInteractableObject
            );
            var thing = cell.LabyrinthCellBehaviour.GetInteractableContainer();
            var leader = SceneObject.Find("Leader").Transform;
            var start = leader.Position;
            game.Tap(Dungeon.GetUsedCamera().WorldToScreen(thing.Position).AsVector2())
                .CheckScreen("Labyrinth, a cell is chosen");
            Assert.Same(cell, run.LabyrinthEntity.SelectedCell);

            // The leader walks, and the object on the cell shrinks.
            run.MoveToSelectedCell();
            // Few enough steps to catch the leader on his way, before the refusal puts him back.
            game.Pair.Step(9);
            Assert.InRange(Vector3.Distance(leader.Position, start), 0.5f, 2);
            Assert.InRange(thing.LocalScale.X, 0, 0.6f);
            game.Wait(2); // The server refuses the step, because it does not know this run.
            Assert.Equal(start, leader.Position);
            Assert.Equal(1f, thing.LocalScale.X);
            game.Tap("OK");
        });
}
