/*
 * Runs the real server program and checks how it shares its folder, stops, reports a damaged
 * database and survives being killed. The kill tests send many requests without waiting, kill the
 * process after some replies, and compare the confirmed changes with the database. That database
 * is opened directly or by an in-process server, and only while no server process is using it.
 * Each test object has its own temporary folder, which is deleted at the end.
 */
namespace Korvo.Tests.Server;

using System.Diagnostics;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;

public sealed class ServerProcessTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("korvo-server").FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    [Fact]
    public void The_server_process_serves_sockets_alone_in_its_folder_and_exits_on_request()
    {
        using var server = new ServerProcess(_folder);
        using var peer = new TestClient(server.Address);
        Assert.Equal("ok", peer.SignIn());

        // A client that sends too much is disconnected, while the others can continue.
        using var greedy = new TestClient(server.Address);
        greedy.SignIn();
        // 2 << 20 is 2,097,152, so this is one message of two million characters.
        greedy.Send(new string('4', 2 << 20));
        greedy.WaitForClose();
        // The first client was connected all the time, so its reply shows that only the greedy one
        // was cut off.
        Assert.Equal("ok", peer.SendRequest(RemoteEventName.time, new SimpleStringDto()).Error);

        // The folder belongs to one server at a time.
        using (var second = new ServerProcess(_folder))
        {
            Assert.Equal(1, second.WaitForExit());
            Assert.Equal($"Another server is already using {_folder}.", second.Errors.Trim());
        }

        // A server ends by a signal, or when the game that has started it closes its input.
        if (OperatingSystem.IsWindows())
            server.CloseInput();
        else
            Process.Start("kill", ["-TERM", server.Id.ToString()]).WaitForExit();
        Assert.Equal(0, server.WaitForExit());
        peer.WaitForClose();

        // A new server must start in the same folder, which shows that the first one has released
        // it.
        using var next = new ServerProcess(_folder);
        Assert.NotNull(next.Address);
        next.CloseInput();
        Assert.Equal(0, next.WaitForExit());
    }

    [Fact]
    public void A_damaged_database_is_reported_and_left_unchanged()
    {
        string file = Path.Combine(_folder, "players.db");
        File.WriteAllText(
            file,
            "What another program has written, and is long enough to be taken for a database. ".PadRight(200, '.')
        );
        // Kept to compare byte by byte, because the server must not repair, replace or extend a
        // file it cannot read.
        byte[] before = File.ReadAllBytes(file);

        using var server = new ServerProcess(_folder);
        Assert.Equal(1, server.WaitForExit());
        Assert.Equal(
            $"The saved games in {_folder} are damaged. Restore a backup of players.db, or move it away to start over.",
            server.Errors.Trim()
        );
        Assert.Equal(before, File.ReadAllBytes(file));
    }

    /// <summary>
    /// Each round sends many requests at once, and kills the server while it handles them. Afterwards, the database
    /// must contain every confirmed change, and for each sign-in either all documents or none.
    /// </summary>
    [Trait("Takes", "long")]
    [Fact]
    public void Killing_the_server_loses_no_acknowledged_change()
    {
        // Both counters are shared by the parallel lanes, so they are changed only through
        // Interlocked. The first stays 0 until one lane has stored the number of documents per
        // account.
        int documents = 0;
        int interrupted = 0;
        Parallel.For(
            0,
            10,
            new() { MaxDegreeOfParallelism = 5 },
            lane =>
            {
                // Each lane has its own folder, since a folder serves one server at a time. The
                // lane number is also the random seed, which repeats the same choices in each run.
                string folder = Directory.CreateDirectory(Path.Combine(_folder, $"{lane}")).FullName;
                var random = new Random(lane);
                for (int round = 0; round < 5; round++)
                {
                    // The guests are written and the store is closed again before the server
                    // starts on this folder.
                    var tokens = NewGuests(folder, 40);
                    using var server = new ServerProcess(folder);
                    using var peer = new TestClient(server.Address);
                    peer.Connect();
                    // Maps the ID of each change request to its token, so that a reply can later
                    // be matched with the value that must be stored.
                    var changes = new Dictionary<long, string>();
                    foreach (string token in tokens)
                    {
                        peer.Send(RemoteEventName.login, new LoginDto { Token = token });
                        changes[
                            peer.Send(
                                RemoteEventName.player_set_custom_prop,
                                new PlayerSetCustomProperty { Key = "token", Value = token }
                            )
                        ] = token;
                    }
                    // The first change needs two replies. Most requests are still to come.
                    for (int replies = random.Next(2, 20); replies > 0; replies--)
                        peer.WaitForPush(RemoteEventName.callback);
                    // Varies the moment of the kill a little further, so that it can also fall
                    // between two replies.
                    Thread.SpinWait(random.Next(50_000));
                    server.Kill();
                    server.WaitForExit();
                    // Waits for the end of the connection, so that replies still on their way are
                    // counted as acknowledged too.
                    peer.WaitForClose();

                    var acknowledged = peer
                        .ReceivedEvents.Where(e => e.name == "callback")
                        .Select(e => Json.Read<RemoteModel>(e.data))
                        .ToList();
                    Assert.All(acknowledged, reply => Assert.Equal("ok", reply.Error));
                    // Each of the 40 tokens has a login and a change, which makes 80 replies.
                    // Fewer mean that the kill came in time.
                    if (acknowledged.Count < 2 * tokens.Count)
                        Interlocked.Increment(ref interrupted);
                    using var store = new Store(Path.Combine(folder, "players.db"));
                    // Replies to logins have no entry in the map and are skipped. For a confirmed
                    // change, the token must be in the player's Info document.
                    foreach (var reply in acknowledged)
                        if (changes.TryGetValue(reply.ID, out string token))
                            Assert.NotNull(
                                store.QueryScalar(
                                    "SELECT 1 FROM documents WHERE name = 'Info' AND instr(body, ?1)",
                                    token
                                )
                            );
                    // Accounts without documents form no group, so "none" is allowed. The others
                    // should share one count, and a sign-in saved by half would add a second one.
                    var counts = store.Query(
                        "SELECT DISTINCT count(*) FROM documents GROUP BY account",
                        row => row.GetInt32(0)
                    );
                    // The first count replaces the 0 and is accepted, and later ones must equal
                    // it. If the first is 20, a later 13 fails, in whichever lane it appears.
                    foreach (int count in counts)
                        Assert.Equal(
                            count,
                            Interlocked.CompareExchange(ref documents, count, 0) is 0 ? count : documents
                        );
                }
            }
        );
        // Ensures that documents were found and compared, because without any count the loop above
        // would check nothing.
        Assert.True(documents > 10);
        Assert.True(interrupted > 0, "No change was interrupted, because every kill came too late.");
    }

    /// <summary>Each sale changes two rows of the inventory: one with the item, and one with the money.</summary>
    [Fact]
    public void Killing_the_server_during_sales_leaves_no_sale_half_done()
    {
        var gear = BuiltContent.Game.Config.ItemArtifacts[^1];
        long price = ItemPrices.GetSellPrice(BuiltContent.Game.Config, ItemType.ITEM, gear.ID);
        Assert.True(price > 0);
        // The pieces are granted and saved before the server process starts. Their IDs and the
        // coins are the state that the first round is compared with.
        var (pieces, coins) = ReadSavedState(turn => turn.GrantBeyondLimits(ItemType.ITEM.Of(gear.ID, 2000)));
        Assert.Equal(2000, pieces.Count);
        for (int round = 1; round <= 2; round++)
        {
            // Maps the ID of each request to the piece it sells. In the first round, every seventh
            // of 2000 pieces makes 286 requests.
            var sold = new Dictionary<long, string>();
            using var server = new ServerProcess(_folder, "--content", Path.Combine(BuiltContent.Folder, "server"));
            using var peer = new TestClient(server.Address, "seller");
            Assert.Equal("ok", peer.SignIn());
            // Sells items from both ends of one row, and from the middle of others.
            foreach (string piece in pieces.Where((_, i) => i % 7 == 0))
                sold[peer.Send(RemoteEventName.item_sell, new SimpleStringDto { Data = piece })] = piece;
            // Waits for 30 replies in the first round and 60 in the second, far fewer than the
            // sales requested, so the kill can interrupt the rest.
            for (int replies = 30 * round; replies > 0; replies--)
                peer.WaitForPush(RemoteEventName.callback);
            server.Kill();
            server.WaitForExit();
            peer.WaitForClose();

            var (left, money) = ReadSavedState();
            // Keeps only the replies to sales, because the sign-in and other requests are not in
            // the map.
            var acknowledged = peer
                .ReceivedEvents.Where(e => e.name == "callback")
                .Select(e => Json.Read<RemoteModel>(e.data))
                .Where(reply => sold.ContainsKey(reply.ID))
                .ToList();
            Assert.All(acknowledged, reply => Assert.Equal("ok", reply.Error));
            Assert.Empty(acknowledged.Select(reply => sold[reply.ID]).Intersect(left));
            // The pieces left must be the earlier ones in the same order, with nothing added or
            // moved.
            Assert.Equal(pieces.Where(left.Contains), left);
            int missing = pieces.Count - left.Count;
            // A sale can be saved without its reply having arrived, so more pieces may be missing
            // than were acknowledged. At least one must remain unsold, or the kill came too late
            // to test anything.
            Assert.InRange(missing, acknowledged.Count, sold.Count - 1);
            // Each missing piece must have been paid for once. With 30 replies and 35 pieces gone,
            // the money must have grown by 35 prices.
            Assert.Equal(coins + missing * price, money);
            // The next round goes on from what was saved, so its checks do not count the earlier
            // sales again.
            pieces = left;
            coins = money;
        }

        (List<string> Pieces, long Coins) ReadSavedState(Action<Turn> first = null)
        {
            // Opens the same database within the test, so it may run only before the process
            // starts or after it has exited. Disposal on return frees the folder for the next one.
            using var server = new InProcessServer(Path.Combine(_folder, "players.db"), BuiltContent.Game);
            server.Time.Now = DateTimeOffset.UtcNow;
            return server.Game.RunTurn(
                server.Game.GetOrCreateGuest("seller"),
                turn =>
                {
                    // Runs before the inventory is read, so the returned IDs and coins include
                    // what it grants.
                    first?.Invoke(turn);
                    var owned = turn.Account.Inventory;
                    return (
                        owned.FindAll(item => item.TemplateId == gear.ID).ConvertAll(item => item.Id),
                        turn.Account.CountItems("soft")
                    );
                }
            );
        }
    }

    static List<string> NewGuests(string folder, int count)
    {
        using var store = new Store(Path.Combine(folder, "players.db"));
        var accounts = new Accounts(store);
        var tokens = new Tokens(store, accounts, TimeProvider.System);
        // ToList runs the query at once. Without it, the tokens would be issued only after the
        // commit, when the caller reads them and the store is already closed.
        var issued = Enumerable
            .Range(0, count)
            .Select(_ => tokens.Issue(accounts.GetOrCreateGuest(Guid.NewGuid().ToString())).Token)
            .ToList();
        store.Commit();
        return issued;
    }
}
