namespace Korvo.Bench;

/// <summary>What it costs to open a window and to leave it open.</summary>
static class WindowTimes
{
    const int FramesOfOpening = 60;
    const int FramesOfRest = 150;
    const int Repeats = 4;

    /// <summary>
    /// Opens a window for the first time and again, and tells its longest frames and how many frames allocate while it
    /// rests.
    /// </summary>
    /// <param name="approach">Plays up to the window, and returns the last step, which opens it.</param>
    public static void MeasureOpening(this Driver game, string name, Func<Action> approach, Action leave = null)
    {
        Tell("first", Open());
        // What else the machine does only adds: the least of several is the truest.
        Tell("again", Enumerable.Range(0, Repeats).Select(_ => Open()).MinBy(times => times.Opening.Main.Max()));

        (FrameTimes Opening, FrameTimes Resting, string Node) Open()
        {
            (FrameTimes, FrameTimes, string) times = default;
            game.DrawWhile(() =>
            {
                game.Pair.Step(FramesOfOpening / 2);
                var opening = FrameTimes.Of(game.Pair, FramesOfOpening, approach());
                game.Pair.Step(FramesOfOpening);
                times = (opening, FrameTimes.Of(game.Pair, FramesOfRest), Screen.CurrentNode);
            });
            leave?.Invoke();
            game.ReturnToTown();
            return times;
        }

        void Tell(string time, (FrameTimes Opening, FrameTimes Resting, string Node) times) =>
            Console.WriteLine(
                $"  {name, -24} {time} {times.Opening.Longest}; at rest {times.Resting.Bytes.Count(b => b > 0)} of {FramesOfRest} frames "
                    + $"allocate, together {times.Resting.Bytes.Sum()} bytes ({times.Node})"
            );
    }
}
