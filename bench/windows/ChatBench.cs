/*
 * Fills one chat channel with generated messages and prints how long frames take in different
 * situations. The opening is measured before and after the 5,000 messages arrive, so that the two
 * can be compared. Then the chat stays open for the rest: frames at rest, scrolling in both
 * directions, and single new messages. The message generator and its seeded random numbers are
 * shared by the filling loop and the last part, so the order of calls decides which text a message
 * gets.
 */
namespace Korvo.Bench;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Remote;
using Korvo.Social;

/// <summary>
/// Measures the chat with 5,000 messages in a channel: while it opens, while it scrolls, and when new messages arrive.
/// </summary>
static class ChatBench
{
    const int LineCount = 5000;
    /// <summary>
    /// Number of new messages that are timed one by one, and so the number of samples behind each
    /// median.
    /// </summary>
    const int Repeats = 20;

    static readonly string[] Words =
        "the goose has taken my chair and nobody in this town knows where it went with the soup".Split(' ');

    public static void Run()
    {
        using var pair = SavedGame.Get("late").Load(new ClientServerPair(isDrawn: true));
        var game = DrawnGame.Start(pair);
        Prefs.Set(PlayerPrefsConst.CHAT_RULES_PREF_NAME, $"{true}");
        game.Wait(60);
        Open("a short channel");

        var chat = game.GetService<ChatController>();
        // The fixed seed gives the same texts in each run, which keeps runs comparable.
        var random = new Random(1);
        var now = (int)pair.Server.Time.Now.ToUnixTimeSeconds();
        // Two messages in a row share an owner, and 40 owners take turns: numbers 0 and 1 give
        // owner 1000, 78 and 79 give 1039, and 80 starts again at 1000. Texts have 2 to 39 words,
        // as the upper bound of Next is exclusive.
        ReceivedChatMessageData CreateMessage(int number) =>
            new()
            {
                Id = $"bench-{number}",
                Channel = "general",
                Time = now,
                Owner = 1000 + number / 2 % 40,
                Name = $"Somebody {number / 2 % 40}",
                Icon = "DEFAULT_AVATAR",
                Message = string.Join(' ', random.GetItems(Words, random.Next(2, 40))),
            };
        for (int i = 0; i < LineCount; i++)
            chat.OnChannelMessagesReceived("general", CreateMessage(i), isLastMessages: false);
        game.Wait(2);
        Open($"{LineCount} lines");

        game.SendUiMessage("show_chat_screen_node").Wait(3);
        // The scroll input below needs the pointer over the message list.
        PlayerInput.MovePointer(Driver.GetScreenPoint("messages"));
        game.RunWithDrawing(() =>
        {
            Report("at rest", FrameTimes.Measure(pair, 100));
            Report("scrolling up", MeasureScrolling(1));
            Report("scrolling down", MeasureScrolling(-1));
            // Lets the list settle after scrolling, before new messages are timed.
            pair.Step(100);
            // Continues after the ids of the filling loop, so the first new message is
            // "bench-5000" and no id repeats.
            int next = LineCount;
            // ToList makes the 20 measurements run here, once. A lazy query would run them again
            // for each of the 40 medians below, and add 800 messages.
            var taking = Enumerable
                .Range(0, Repeats)
                .Select(_ =>
                    FrameTimes.Measure(
                        pair,
                        40,
                        () => chat.OnChannelMessagesReceived("general", CreateMessage(next++), isLastMessages: false)
                    )
                )
                .ToList();
            // Other programs slow down different frames each time, so the median of each frame is the most accurate.
            var usual = Enumerable
                .Range(0, 40)
                .Select(frame => FrameTimes.GetMedian([.. taking.Select(times => times.MainThreadTimes[frame])]))
                .ToArray();
            Console.WriteLine(
                $"  a new message: {usual[0]:0.0} ms of the main thread in its first frame, at most {usual[1..].Max():0.0} in the others"
            );
        });

        void Open(string name) =>
            game.MeasureOpening(name, () => DrawnGame.PrepareMessage(game, "show_chat_screen_node"));

        // The server steps between the frames, apart from the client step that is timed. The
        // scroll input is repeated there too, so the list keeps moving for all 200 frames.
        FrameTimes MeasureScrolling(float direction) =>
            FrameTimes.Measure(
                () => pair.StepClient(ClientServerPair.FrameTime),
                200,
                betweenFrames: () =>
                {
                    pair.StepServer(ClientServerPair.FrameTime);
                    PlayerInput.Scroll(new(0, direction));
                }
            );

        static void Report(string what, FrameTimes times) =>
            Console.WriteLine(
                $"  {what}: {times.MedianSummary}; {times.MaxSummary}; {times.MainThreadTimes.Count(time => time < 4)} of {times.MainThreadTimes.Length} below 4 ms"
            );
    }
}
