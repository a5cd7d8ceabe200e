namespace Korvo.Bench;

using System.Numerics;
using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.MiniGame;
using Korvo.UI;
using Korvo.Workshop;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The smithy: its longest frame while it opens, and its usual ones while metal heats, is carried and is struck.</summary>
static class ForgeBench
{
    const int Frames = 60;

    public static void Run() => Walk.Through("late", game =>
    {
        game.Get<CacheDataController>().AddCacheData(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME, game.Get<CraftStorage>().GetRecipeData("make_sword_2"));
        // As in the real game, another thread reads the scene and its pieces.
        var inline = Lanes.Content;
        using var lane = new ThreadedWorkerLane();
        Lanes.Content = lane;
        foreach (string time in new[] { "first", "again" })
        {
            Measure(Turn); // The town is drawn, which is not the smithy's doing.
            Show("opening", Measure(() => game.Pair.Step(),
                first: () => game.Get<UIMessenger>().RaiseEvent(new UIMessage(MINI_GAME_TRY_START_WITHOUT_CHECK_ARTIFACTS))).Longest);
            game.AwaitForge().Wait(TimeSpan.FromSeconds(4));
            Show("resting", Measure(Turn).Usual);
            game.Smith(until: ScenarioState.Heating);
            Show("heating", Measure(Turn).Usual);
            game.Smith(until: ScenarioState.Forging);

            var (from, frame) = (Smithing.Forge.Camera.WorldToScreen(Smithing.Forge.Scenario.MainItem.Transform.Position).AsVector2(), 0);
            Device.MovePointer(from);
            Device.PressPointer();
            Show("carrying", Measure(() =>
            {
                Device.MovePointer(from + new Vector2(MathF.Sin(frame++ / 9f) * 200, 60));
                Turn();
            }).Usual);
            Device.ReleasePointer();
            game.Wait(TimeSpan.FromSeconds(1));
            Show("striking", Measure(() =>
            {
                if (frame++ % 20 == 0) game.TapAnvil();
                Turn();
            }).Usual);
            game.GoHome();

            void Show(string name, string figures) => Console.WriteLine($"  {name,-9} {time} {figures}");
        }
        Lanes.Content = inline;

        void Turn() => game.Pair.StepClient(Pair.Frame);

        FrameTimes Measure(Action turn, Action first = null)
        {
            FrameTimes times = null;
            game.Watch(() => times = FrameTimes.Of(turn, Frames, first));
            return times;
        }
    });
}
