namespace Korvo.Bench;

/// <summary>Measures how long a window takes to open, and what it allocates while it stays open.</summary>
static class WindowTimes
{
    const int OpeningFrames = 60;
    const int IdleFrames = 150;
    const int Repeats = 4;

    /// <summary>
    /// Opens a window several times. Reports the longest frame of the first and of a later opening, and how many frames
    /// allocate memory afterwards.
    /// </summary>
    /// <param name="prepare">
    /// Prepares the game, and returns the last step, which opens the window. Only this step is measured.
    /// </param>
    public static void MeasureOpening(this Driver game, string name, Func<Action> prepare, Action close = null)
    {
        Tell("first", Open());
        // Other programs can only slow a run down, so the fastest run is the most accurate.
        Tell(
            "again",
            Enumerable.Range(0, Repeats).Select(_ => Open()).MinBy(times => times.Opening.MainThreadTimes.Max())
        );

        (FrameTimes Opening, FrameTimes Resting, string Node) Open()
        {
            (FrameTimes, FrameTimes, string) times = default;
            game.RunWithDrawing(() =>
            {
                game.Pair.Step(OpeningFrames / 2);
                var open = prepare();
                var opening = FrameTimes.Measure(game.Pair, OpeningFrames, open);
                game.Pair.Step(OpeningFrames);
                times = (opening, FrameTimes.Measure(game.Pair, IdleFrames), Screen.CurrentNode);
            });
            close?.Invoke();
            game.ReturnToTown();
            return times;
        }

        void Tell(string time, (FrameTimes Opening, FrameTimes Resting, string Node) times) =>
            Console.WriteLine(
                $"  {name, -24} {time} {times.Opening.MaxSummary}; at rest {times.Resting.AllocatedBytes.Count(b => b > 0)} of {IdleFrames} frames "
                    + $"allocate, {times.Resting.AllocatedBytes.Sum()} bytes in total ({times.Node})"
            );
    }
}
