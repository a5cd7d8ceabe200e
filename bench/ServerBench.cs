namespace Korvo.Bench;

using System.Diagnostics;
using Korvo.Game.DTO;
using Korvo.Remote;
using Korvo.Tests.Server;

/// <summary>
/// One signed-in player sends a thousand requests, one after the other: to the server as a process of its own, and beside it without any transport.
/// </summary>
static class ServerBench
{
    public static void Run()
    {
        string data = Directory.CreateTempSubdirectory("korvo-bench").FullName;
        try
        {
            using var process = new ServerProcess(data);
            using var far = new Peer(process.Address);
            using var server = new InlineServer(Path.Combine(data, "inline.db"));
            var near = new Peer(server);
            far.SignIn();
            near.SignIn();
            foreach (var (name, peer) in new[] { ("over loopback", far), ("inline", near) })
            {
                Times(peer, 500, _ => new SimpleStringDto(), RemoteEventName.time);
                Report($"{name}, read the time", Times(peer, 1000, _ => new SimpleStringDto(), RemoteEventName.time));
                Report($"{name}, store a property",
                    Times(peer, 1000, i => new PlayerSetCustomProperty { Key = "key", Value = $"{i}" }, RemoteEventName.player_set_custom_prop));
            }
        }
        finally
        {
            Directory.Delete(data, true);
        }
    }

    static double[] Times(Peer peer, int count, Func<int, IRemoteData> request, RemoteEventName name)
    {
        var times = new double[count];
        for (int i = 0; i < count; i++)
        {
            long start = Stopwatch.GetTimestamp();
            peer.Ask(name, request(i));
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        return times;
    }

    static void Report(string name, double[] times)
    {
        Array.Sort(times);
        Console.WriteLine($"  {name,-40} median {times[times.Length / 2]:0.000} ms, slowest {times[^1]:0.00} ms");
    }
}
