/*
 * Takes two passes through the campaign's windows inside a running town, so that the first opening
 * can be compared with a later one. Open prints the longest frame of an opening and then the
 * memory used at rest, and leaves the window open, so the code between the calls has to close it
 * or move on. Messages and controllers come from the scene's own container.
 */
namespace Korvo.Bench;

using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.UI;

/// <summary>Measures the campaign's windows while they open, and the map while it scrolls from end to end.</summary>
static class MapBench
{
    /// <summary>
    /// The step for the frames at rest: 30 of them make one second of game time.
    /// </summary>
    static readonly TimeSpan FrameTime = TimeSpan.FromSeconds(1 / 30.0);

    public static void Run() =>
        TownBench.RunInTown(
            (game, _, _) =>
            {
                var services = SceneObject.Find("SceneCanvas").Scene.Container;
                var speech = services.Resolve<DynamicConfig>().DialogsMap["camp_1_11.start"];
                foreach (string time in new[] { "first", "again" })
                {
                    Open("activities", time, () => Send("show_activities_screen_node"));
                    // Has to come before the map's message, so that the mission is already chosen
                    // when the map opens.
                    services.Resolve<CampaignStorage>().SetMissionToSelect("grind_wood_1");
                    Open("map", time, () => Send("show_map_screen_node"));
                    Open("reward strip", time, () => Send("ShowGrindProgressPopupNode"));
                    GameEventMessage.SendBack();
                    // The result is dropped; the call just lets 30 frames pass while the popup
                    // closes.
                    FrameTimes.Measure(game, 30);

                    // Searched for in each pass while the map is open, since the pass ends by
                    // going home.
                    var map = SceneObject.Find("MapScreenView").GetComponentInChildren<ScrollView>();
                    // One push at the start sets the speed, and the list then moves by itself
                    // while 60 frames are timed.
                    Console.WriteLine(
                        $"  {"scrolling the map", -18} {time} {FrameTimes.Measure(game, 60, () => map.Velocity = new(-4000, 0)).MedianSummary}"
                    );
                    Send("GoToHomeScreen");
                    FrameTimes.Measure(game, 30);
                    Open(
                        "dialogue",
                        time,
                        () => services.Resolve<DialogController>().PlayDialog(speech, isPopup: true, waitCallback: null)
                    );
                    // Ends the dialogue, so that the next pass does not start with it on the
                    // screen.
                    services.Resolve<DialogController>().EndDialog();
                    FrameTimes.Measure(game, 30);
                }

                void Open(string name, string time, Action open)
                {
                    // The 45 frames of the opening are finished before the allocation counter is
                    // read, so their memory is not counted as use at rest.
                    var longest = FrameTimes.Measure(game, 45, open).MaxSummary;
                    long before = GC.GetAllocatedBytesForCurrentThread();
                    for (int i = 0; i < 30; i++)
                        game.Step(FrameTime);
                    // An average in whole bytes: 100 bytes over the 30 frames print as 3.
                    Console.WriteLine(
                        $"  {name, -18} {time} {longest}, at rest {(GC.GetAllocatedBytesForCurrentThread() - before) / 30} bytes a frame"
                    );
                }

                void Send(string message) => services.Resolve<UIMessenger>().Raise(message);
            },
            "late"
        );
}
