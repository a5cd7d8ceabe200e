namespace Korvo.Bench;

using System.Diagnostics;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Tests.Server;

/// <summary>
/// The server as a process of its own, over loopback: what a late player's requests take, and what attacks do to it.
/// </summary>
static class ServerBench
{
    const string Guest = "late";

    public static void Run() =>
        WithServer(
            (_, peer) =>
            {
                string item = peer
                    .Player.Inventory.Find(item => item is { Types: ItemType.ITEM, Status: ItemStatus.NORMAL })
                    .Id;
                Report("read the time", RemoteEventName.time, _ => new SimpleStringDto());
                Report(
                    "store a property",
                    RemoteEventName.player_set_custom_prop,
                    i => new PlayerSetCustomProperty { Key = "key", Value = $"{i}" }
                );
                Report(
                    "change the portrait",
                    RemoteEventName.profile_change_avatar,
                    i => new SimpleStringDto { Data = i % 2 == 0 ? "mage" : "elder" }
                );
                Report(
                    "read the ladder",
                    RemoteEventName.ladder_page,
                    _ => new GlobalLadderLeaderboardRequestDto { PageNo = 1, PageSize = 100 }
                );
                Report(
                    "change one of 2,000 items",
                    RemoteEventName.item_lock,
                    i => new ItemSetLockedModel { ArtifactIds = [item], Locked = i % 2 == 0 }
                );

                // The reply comes after the pushes, so they are in the time. The first rounds only warm up.
                void Report(string name, RemoteEventName request, Func<int, IRemoteData> record)
                {
                    var times = Enumerable
                        .Range(0, 1200)
                        .Select(i =>
                        {
                            peer.Heard.Clear();
                            long start = Stopwatch.GetTimestamp();
                            string error = peer.Ask(request, record(i)).Error;
                            return error == "ok"
                                ? Stopwatch.GetElapsedTime(start).TotalMilliseconds
                                : throw new InvalidOperationException($"{request}: {error}");
                        });
                    Console.WriteLine($"  {name, -28} {Spread(times.ToList()[200..])}");
                }
            }
        );

    public static void UnderAttack()
    {
        foreach (string attack in Attacks.All.Keys)
            WithServer(
                (server, peer) =>
                {
                    peer.Ask(RemoteEventName.player_set_custom_prop, new PlayerSetCustomProperty { Key = "warm" });
                    var (sockets, waits) = Attacks.Run(attack, server.Address, peer);
                    var memory = server.PeakMegabytes;
                    var ending = Stopwatch.StartNew();
                    server.CloseInput();
                    server.AwaitExit();
                    Console.Write(
                        $"  {attack, -24} {memory, 4} MB, log {server.Errors.Length, 4} B, ends in {ending.Elapsed.TotalSeconds:0.0} s; "
                    );
                    Console.WriteLine(Spread(waits));
                    sockets.ForEach(socket => socket.Dispose());
                }
            );
    }

    static string Spread(List<double> times)
    {
        times.Sort();
        return $"best {times[0]:0.00}, median {times[times.Count / 2]:0.00}, 99 % within {times[times.Count * 99 / 100]:0.0}, slowest {times[^1]:0.0} ms";
    }

    static void WithServer(Action<ServerProcess, Peer> measure)
    {
        string data = Directory.CreateTempSubdirectory("korvo-bench").FullName;
        try
        {
            using (var before = new InlineServer(Path.Combine(data, "players.db"), BuiltContent.Game))
                before.Game.Act(
                    before.Game.Guest(Guest),
                    turn =>
                    {
                        var gear = turn.Config.ItemArtifacts;
                        turn.Grant(Enumerable.Range(0, 2000).Select(_ => ItemType.ITEM.Of(turn.Pick(gear).ID)));
                        turn.Grant(turn.Config.CraftRecipes.Select(recipe => ItemType.RECIPE.Of(recipe.TemplateId)));
                    }
                );
            using var server = new ServerProcess(data, "--content", Path.Combine(BuiltContent.Folder, "server"));
            using var peer = new Peer(server.Address, Guest);
            peer.SignIn();
            measure(server, peer);
        }
        finally
        {
            Directory.Delete(data, true);
        }
    }
}
