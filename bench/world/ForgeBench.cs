/*
 * Measures the opening of the smithy, then walks one recipe through its stages and prints the
 * median frame of each. The order matters: DoForgeWork advances the scenario to heating and then
 * to forging, and carrying and striking need the state that it leaves. Measure draws while it
 * steps only the client, and runs the player's action inside the measured frame.
 */
namespace Korvo.Bench;

using System.Numerics;
using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.MiniGame;
using Korvo.UI;
using Korvo.Workshop;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Measures the smithy: its longest frame while it opens, and its usual frames while metal is heated, carried and
/// hammered.
/// </summary>
static class ForgeBench
{
    const int Frames = 60;

    public static void Run() =>
        PlaySession.Late.Run(game =>
        {
            // The message that opens the smithy names no recipe, so the recipe has to be in the
            // cache beforehand.
            game.GetService<CacheDataController>()
                .AddCacheData(
                    UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME,
                    game.GetService<CraftStorage>().GetRecipeData("make_sword_2")
                );
            game.MeasureOpening(
                "smithy",
                () => DrawnGame.PrepareMessage(game, MINI_GAME_TRY_START_WITHOUT_CHECK_ARTIFACTS)
            );

            game.OpenForge("make_sword_2").Wait(4);
            Measure("resting");
            game.DoForgeWork(until: ScenarioState.Heating);
            Measure("heating");
            game.DoForgeWork(until: ScenarioState.Forging);

            // The drag must start on the metal, so its position in the scene is converted to a
            // point on the screen.
            var from = ForgeActions
                .Forge.Camera.WorldToScreen(ForgeActions.Forge.Scenario.MainItem.Transform.Position)
                .AsVector2();
            PlayerInput.MovePointer(from);
            PlayerInput.PressPointer();
            // The pointer swings up to 200 to either side, at a fixed vertical offset of 60. A
            // full swing takes about 57 frames, so 60 frames hold one.
            Measure("carrying", frame => PlayerInput.MovePointer(from + new Vector2(MathF.Sin(frame / 9f) * 200, 60)));
            PlayerInput.ReleasePointer();
            game.Wait(1);
            Measure(
                "striking",
                frame =>
                {
                    // Taps in frames 0, 20 and 40, so three strikes fall into the 60 frames.
                    if (frame % 20 == 0)
                        game.TapAnvil();
                }
            );

            void Measure(string name, Action<int> act = null)
            {
                // Starts at 0 for each stage, so every action sees the frames 0 to 59.
                int frame = 0;
                game.RunWithDrawing(() =>
                    Console.WriteLine($"  {name, -9} {FrameTimes.Measure(RunFrame, Frames).MedianSummary}")
                );

                void RunFrame()
                {
                    act?.Invoke(frame++);
                    game.Pair.StepClient(ClientServerPair.FrameTime);
                }
            }
        });
}
