namespace Korvo.Tests;

static class Garbage
{
    const int Frames = 200;

    /// <summary>
    /// Most frames allocate nothing; the town under a window, and the reports to the server, may do so now and then.
    /// </summary>
    public static void AssertRare(ClientServerPair pair, TimeSpan frame)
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
