namespace Korvo.Bench;

using System.Diagnostics;
using System.Text.Json;

/// <summary>
/// Compares how long several actions take. They run in turns, so that other load on the machine affects all of them
/// equally.
/// </summary>
public static class Measure
{
    public static void Compare(int rounds, params (string Name, Action Work)[] candidates)
    {
        var results = candidates.Select(_ => new List<(double Time, long Bytes)>()).ToArray();
        for (var round = -rounds / 4; round < rounds; round++)
        for (var i = 0; i < candidates.Length; i++)
        {
            var bytes = GC.GetAllocatedBytesForCurrentThread();
            var start = Stopwatch.GetTimestamp();
            candidates[i].Work();
            var time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            if (round >= 0) // The first rounds are a warm-up.
                results[i].Add((time, GC.GetAllocatedBytesForCurrentThread() - bytes));
        }
        foreach (var ((name, _), result) in candidates.Zip(results))
        {
            var times = result.Select(r => r.Time).Order().ToArray();
            Console.WriteLine(
                $"  {name, -44} {times[times.Length / 2], 9:0.000} ms (best {times[0]:0.000}) {result[^1].Bytes / 1024.0, 10:0.0} KB"
            );
        }
    }

    /// <summary>Reads all tokens and ignores them, which is the least work that parsing can take.</summary>
    public static void ReadAllTokens(byte[] json)
    {
        var reader = new Utf8JsonReader(json);
        while (reader.Read()) { }
    }
}
