/*
 * Drives a running client through the scenes and dialogs that a tester can open, and checks what
 * the live objects do there. Each body runs in a late saved session: the driver taps and waits,
 * while the assertions read components and services directly. The stage tests enter through Open
 * and go back to town at the end; the other two end with a restart of the game. Positions and
 * levels are read before an action, so that they can be compared afterwards.
 */
namespace Korvo.Tests.DevTools;

using System.Numerics;
using Korvo.Battle;
using Korvo.DevTools;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Tasks;
using Korvo.UI;
using Korvo.VfxTestInvironment;

/// <summary>The scenes that a tester can open from his menu.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class TestSceneTests
{
    /// <summary>
    /// Both stage scenes lead to the same node, so the wait proves that the stage is open but not
    /// which scene was chosen. The caller has to check the content.
    /// </summary>
    static Driver Open(Driver game, string scene)
    {
        game.SendUiMessage("ShowTestScenes")
            .Tap(scene)
            .Pair.WaitUntil(() => Screen.CurrentNode == "TestStageNode", "the stage");
        return game.Wait(2);
    }

    /// <summary>
    /// Reads from the container of the effects scene, so it works only after Open has shown that
    /// scene. Single throws if there is no active initializer or more than one.
    /// </summary>
    static T ResolveService<T>() =>
        SceneObject.FindActiveComponents<FXTestSceneInit>().Single().Object.Scene.Container.Resolve<T>();

    [Fact]
    public void The_effects_scene_spawns_and_moves_units_without_a_server() =>
        PlaySession.Late.Run(game =>
        {
            Open(game, "Effects and fighters").Tap("Walk"); // There is no unit yet.
            game.Tap("Spawn").Wait(1).CheckScreen("Effects scene");
            var fighter = ResolveService<UnitsInBattle>().GetUnitById(UnitSpawnTester.SpawnedId);
            // Vector3 is a value type, so this keeps the starting point while the fighter moves
            // on.
            var before = fighter.Position;
            game.Tap("Walk").Wait(4);
            Assert.True(Vector3.Distance(before, fighter.Position) > 3);

            // The wait for a projectile must come before the wait for none, because the list is
            // also empty before the shot and the second wait would end at once.
            game.TapWithoutWaiting("Shoot").Pair.WaitUntil(() => GetFlyingProjectiles() is [_, ..], "the shot");
            game.SaveScreenshot("Effects shot")
                .Pair.WaitUntil(() => GetFlyingProjectiles() is [], "the end of the shot");
            game.Wait(12);
            Assert.Null(ResolveService<UnitsInBattle>().GetUnitById(UnitSpawnTester.SpawnedId));
            game.ReturnToTown();

            // Counts a mover only while it is enabled. One that stays disabled on an active object
            // must not hold up the wait for the end of the shot.
            static Component[] GetFlyingProjectiles() =>
                [
                    .. SceneObject
                        .FindActiveComponents<Common.Vfx.ServerProjectileTestMover>()
                        .Where(mover => mover.IsActiveAndEnabled),
                ];
        });

    [Fact]
    public void The_preview_of_a_new_player_ends_when_the_game_restarts() =>
        PlaySession.Late.Run(game =>
        {
            string elsewhere = Path.Combine(Folders.Data, "bundles_test");
            // Gives the account level at [0] and the number of craft recipes at [1]. The preview
            // must change the first but not the second, and the restart must bring both back. The
            // services are looked up at each call, so nothing held from before the restart is
            // read.
            int[] Level() =>
                [
                    game.GetService<Player>().AccountInfo.Level.Value,
                    game.GetService<DynamicConfig>().CraftRecipes.Count,
                ];
            int[] before = Level();
            game.SendUiMessage("ShowSmallTests").Tap("Download elsewhere").Tap("Show a new player");
            // This relies on a saved account above level 1; otherwise the condition would hold
            // before the preview.
            game.Pair.WaitUntil(() => Level()[0] == 1, "the new player");
            game.CheckScreen("Small tests");
            Assert.Equal(before[1], Level()[1]);
            // Single also demands that the download has left exactly one bundle in the folder.
            Assert.StartsWith("mock_", Path.GetFileName(Directory.GetFiles(elsewhere, "*.bundle").Single()));

            game.GetService<TaskFactory>().Create<RestartTask>().Start();
            game.Pair.WaitForTown();
            Assert.Equal(before, Level());
        });

    [Fact]
    public void Heroes_walk_around_in_the_tournament_scene() =>
        PlaySession.Late.Run(game =>
        {
            Open(game, "Grand tournament").CheckScreen("Tournament scene");
            var heroes = SceneObject.FindActiveComponents<UnitNavMeshAgent>();
            Vector3[] before = [.. heroes.Select(hero => hero.Transform.Position)];
            game.Wait(2);
            // Assert.All passes for an empty list, so the number of heroes is checked first.
            Assert.Equal(6, heroes.Length);
            Assert.All(
                heroes.Zip(before),
                pair => Assert.True(Vector3.Distance(pair.First.Transform.Position, pair.Second) > 0.5f)
            );
            game.ReturnToTown();
        });

    [Theory, InlineData(350), InlineData(1)]
    public void The_stress_test_ends_by_restarting_the_game(int interval) =>
        PlaySession.Late.Run(game =>
        {
            game.AllowErrors("UI ERROR |error_"); // The server refuses some of the requests.
            for (int i = 0; i < 1000; i++) // like a long session before the test
                game.GetService<RemoteCommunication>()
                    .InvokeEvent(RemoteEventName.chat_get, new SimpleStringDto { Data = "general" });
            Gallery.OpenNode(game, "StressTestNode");
            // The three backspaces make room for the new interval by removing up to three
            // characters.
            game.Tap("interval")
                .PressKey(Key.Backspace)
                .PressKey(Key.Backspace)
                .PressKey(Key.Backspace)
                .TypeText($"{interval}")
                .Tap("Set interval")
                .TapWithoutWaiting("Continue");
            bool hasBegunAnew = false;
            void Started() => hasBegunAnew = true;
            // Subscribed only now, so that no earlier start of the client can set the flag.
            game.Pair.Client.Started += Started;
            // The interval is in milliseconds: 1001 rounds take about 350 seconds with 350, and
            // about one second with 1.
            for (int actions = 0; actions < 1001; actions++)
            {
                game.Pair.Wait(TimeSpan.FromMilliseconds(interval));
                Assert.False(DialogWindow.IsAnyShowed); // otherwise, the test could not be paused
            }
            game.Pair.WaitUntil(() => hasBegunAnew, "the restart");
            // Without this, the client would go on calling the local function after the test.
            game.Pair.Client.Started -= Started;
            game.WaitForIdle();
        });
}
