namespace Korvo.Tests;

static class Garbage
{
    const int Frames = 200;

    /// <summary>For a window over the town, which allocates now and then as the reports to the server do: so a few frames may, but not most.</summary>
    public static void AssertRare(Pair pair, TimeSpan frame)
    {
        Assert.InRange(Enumerable.Range(0, Frames).Count(_ => InFrame() > 0), 0, Frames / 5);

        long InFrame()
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            pair.StepClient(frame);
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }
}
