namespace Korvo.Tests;

static class AllocationAssert
{
    const int Frames = 200;

    /// <summary>
    /// Fails if more than a fifth of the frames allocate memory. Some may, for example to report to the server.
    /// </summary>
    public static void AssertFewAllocations(ClientServerPair pair, TimeSpan frameTime)
    {
        Assert.InRange(Enumerable.Range(0, Frames).Count(_ => MeasureFrame() > 0), 0, Frames / 5);

        long MeasureFrame()
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            pair.StepClient(frameTime);
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }
}
