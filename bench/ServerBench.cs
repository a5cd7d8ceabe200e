namespace Korvo.Bench;

using System.Diagnostics;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Tests.Server;
using static Korvo.Const.SocialConst;

/// <summary>
/// Measures the server as a separate process with the largest number of players: the cost of requests, and how long
/// players wait because of others.
/// </summary>
static class ServerBench
{
    const int PlayerCount = Sessions.MaxOnlinePlayers;
    const int FriendCount = 50;

    /// <summary>
    /// The players send these requests equally often. After two of them, the server sends the player's whole state.
    /// </summary>
    static readonly (string Name, RemoteEventName Request, Func<TestClient, int, IRemoteData> Record)[] Requests =
    [
        ("read the time", RemoteEventName.time, (_, _) => new SimpleStringDto()),
        (
            "store a property",
            RemoteEventName.player_set_custom_prop,
            (_, i) => new PlayerSetCustomProperty { Key = "key", Value = $"{i}" }
        ),
        (
            "read the ladder",
            RemoteEventName.ladder_page,
            (_, _) => new GlobalLadderLeaderboardRequestDto { PageNo = 1, PageSize = 100 }
        ),
        (
            "change the portrait",
            RemoteEventName.profile_change_avatar,
            (_, i) => new SimpleStringDto { Data = i % 2 == 0 ? "mage" : "elder" }
        ),
        (
            "lock an item",
            RemoteEventName.item_lock,
            (client, i) =>
                new ItemSetLockedModel
                {
                    ArtifactIds =
                    [
                        client
                            .Player.Inventory.Find(item => item is { Types: ItemType.ITEM, Status: ItemStatus.NORMAL })
                            .Id,
                    ],
                    Locked = i % 2 == 0,
                }
        ),
    ];

    /// <summary>The index of the request with the smallest reply.</summary>
    const int ReadTime = 0;

    /// <summary>The index of a request after which the server sends the player's whole state.</summary>
    static int LockItem => Requests.Length - 1;

    public static void Run()
    {
        string data = Directory.CreateTempSubdirectory("korvo-bench").FullName;
        try
        {
            CreatePlayers(data);
            MeasureRequests(data);
            MeasurePasswordGuessing(data);
            MeasureFakeGuests(data);
        }
        finally
        {
            Directory.Delete(data, true);
        }
        MeasureReturnAfterAbsence();
    }

    public static void RunAttacks()
    {
        foreach (string attack in Attacks.All.Keys)
        {
            string data = Directory.CreateTempSubdirectory("korvo-bench").FullName;
            using var server = StartServer(data);
            using var client = SignIn(server, "bystander");
            // A warm-up.
            client.SendRequest(RemoteEventName.player_set_custom_prop, new PlayerSetCustomProperty { Key = "warm" });
            var (sockets, waits) = Attacks.Run(attack, server.Address, client);
            long memory = server.PeakMegabytes;
            var ending = Stopwatch.StartNew();
            server.CloseInput();
            server.WaitForExit();
            Console.Write(
                $"  {attack, -24} {memory, 4} MB, log {server.Errors.Length, 4} B, stops in {ending.Elapsed.TotalSeconds:0.0} s; "
            );
            Console.WriteLine(FormatPercentiles(waits));
            sockets.ForEach(socket => socket.Dispose());
            Directory.Delete(data, true);
        }
    }

    /// <summary>
    /// All players get the same late-game state. The last one also gets 15,000 items, and all others get 50 friends.
    /// </summary>
    static void CreatePlayers(string dataFolder)
    {
        using var server = new InProcessServer(Path.Combine(dataFolder, "players.db"), BuiltContent.Game);
        server.Time.Now = DateTimeOffset.UtcNow;
        int first = server.Game.GetOrCreateGuest(GetGuestId(0));
        SavedGame.Get("late").Load(server.Game, first);
        int[] all =
        [
            first,
            .. Enumerable.Range(1, PlayerCount - 1).Select(i => server.Game.GetOrCreateGuest(GetGuestId(i))),
        ];
        foreach (int other in all[1..])
        {
            server.Store.Execute(
                "INSERT INTO documents SELECT ?1, name, body FROM documents WHERE account = ?2 AND name NOT IN ('Allegiance', 'Circle')",
                other,
                first
            );
            server.Store.Commit();
            server.Game.RunTurn(other, turn => turn.Account.Info.ID = other);
        }
        for (int i = 0; i < PlayerCount - 1; i++)
        {
            var friends = Enumerable.Range(1, FriendCount).Select(step => all[(i + step + 12) % (PlayerCount - 1)]);
            server.Game.RunTurn(all[i], turn => turn.Account.FriendLists.Friends = [.. friends]);
        }
        server.Game.RunTurn(
            all[^1],
            turn =>
            {
                var gear = turn.Config.ItemArtifacts;
                turn.GrantBeyondLimits([
                    .. Enumerable.Range(0, 15_000).Select(i => ItemType.ITEM.Of(gear[i % gear.Count].ID)),
                ]);
            }
        );
    }

    static string GetGuestId(int number) => $"late {number}";

    static void MeasureRequests(string dataFolder)
    {
        using var server = StartServer(dataFolder);
        var crowd = new List<TestClient> { SignIn(server, GetGuestId(0)) };
        for (int kind = Requests.Length - 1; kind >= 0; kind--)
            MeasureKind(kind, "alone");

        for (int i = 1; i < PlayerCount - 1; i++)
            crowd.Add(SignIn(server, GetGuestId(i)));
        MeasureKind(ReadTime, $"one of {crowd.Count} clients");
        MeasureAndReport(
            $"{crowd.Count} clients at once, all requests",
            server,
            crowd,
            50,
            (client, i) => CreateRequest(client, i, i / Requests.Length)
        );

        crowd.Add(SignIn(server, GetGuestId(PlayerCount - 1)));
        MeasureKind(ReadTime, "next to a client with 15,000 items");
        MeasureAndReport(
            "lock one of 15,000 items",
            server,
            crowd[^1..],
            30,
            (client, i) => CreateRequest(client, LockItem, i)
        );
        Console.WriteLine(
            $"  another client meanwhile: {FormatPercentiles(MeasureRepliesDuringLoad(crowd[^1], crowd[0]))}"
        );
        MeasureFriendSignIn(server, crowd);
        crowd.ForEach(client => client.Dispose());

        void MeasureKind(int kind, string who) =>
            MeasureAndReport(
                $"{Requests[kind].Name}, {who}",
                server,
                crowd[..1],
                500,
                (client, i) => CreateRequest(client, kind, i)
            );
    }

    /// <summary>
    /// Measures how long a client waits for small replies while another one keeps sending large changes.
    /// </summary>
    static List<double> MeasureRepliesDuringLoad(TestClient busyClient, TestClient waitingClient)
    {
        using var end = new CancellationTokenSource();
        var changes = Task.Factory.StartNew(
            () =>
            {
                for (int i = 0; !end.IsCancellationRequested; i++)
                    MeasureRequest(busyClient, CreateRequest(busyClient, LockItem, i));
            },
            TaskCreationOptions.LongRunning
        );
        var times = new List<double>();
        for (int i = 0; i < 300; i++)
        {
            times.Add(MeasureRequest(waitingClient, CreateRequest(waitingClient, ReadTime, i)));
            Thread.Sleep(i % 7); // Varies at which point of a change the request arrives.
        }
        end.Cancel();
        changes.Wait();
        return times;
    }

    static (RemoteEventName, IRemoteData) CreateRequest(TestClient client, int kind, int number)
    {
        var (_, request, record) = Requests[kind % Requests.Length];
        return (request, record(client, number));
    }

    /// <summary>Each client sends its next request as soon as it has a reply. The first rounds are a warm-up.</summary>
    static void MeasureAndReport(
        string name,
        ServerProcess server,
        IReadOnlyList<TestClient> clients,
        int rounds,
        Func<TestClient, int, (RemoteEventName, IRemoteData)> createRequest
    )
    {
        SendRounds(rounds / 3);
        var before = server.ProcessorTime;
        var times = SendRounds(rounds);
        double each = (server.ProcessorTime - before).TotalMilliseconds / times.Count;
        Console.WriteLine($"  {name, -50} {each, 6:0.00} ms of CPU each; {FormatPercentiles(times)}");

        List<double> SendRounds(int rounds)
        {
            // The list starts all clients before the first result is awaited.
            var tasks = clients
                .Select(client =>
                    Task.Factory.StartNew(
                        () =>
                            Enumerable
                                .Range(0, rounds)
                                .Select(i => MeasureRequest(client, createRequest(client, i)))
                                .ToList(),
                        TaskCreationOptions.LongRunning
                    )
                )
                .ToList();
            return [.. tasks.SelectMany(task => task.Result)];
        }
    }

    /// <summary>The server sends pushes before the reply, so the time includes them.</summary>
    static double MeasureRequest(TestClient client, (RemoteEventName Name, IRemoteData Record) request)
    {
        client.ReceivedEvents.Clear();
        long start = Stopwatch.GetTimestamp();
        string error = client.SendRequest(request.Name, request.Record).Error;
        return error == "ok"
            ? Stopwatch.GetElapsedTime(start).TotalMilliseconds
            : throw new InvalidOperationException($"{request.Name}: {error}");
    }

    static void MeasureFriendSignIn(ServerProcess server, List<TestClient> clients)
    {
        var costs = new List<double>();
        long sentCharacters = 0;
        for (int i = 0; i < 10; i++)
        {
            clients[i].Dispose();
            var others = clients.Where(client => client != clients[i]).ToList();
            others.ForEach(other => CountReceivedCharacters(other)); // Only removes the earlier pushes.
            var before = server.ProcessorTime;
            clients[i] = SignIn(server, GetGuestId(i));
            costs.Add((server.ProcessorTime - before).TotalMilliseconds);
            sentCharacters += others.Sum(CountReceivedCharacters);
        }
        Console.WriteLine(
            $"  a player with {FriendCount} friends signs in: {costs.Average():0} ms of CPU, {sentCharacters / 10 / 1024} KB sent to the others"
        );
    }

    /// <summary>Counts the characters of all pushes that the client has received since the last call.</summary>
    static long CountReceivedCharacters(TestClient client)
    {
        // The reply comes after all pushes that were sent before it.
        client.SendRequest(RemoteEventName.time, new SimpleStringDto());
        long count = client.ReceivedEvents.Sum(message => message.data?.Length ?? 0);
        client.ReceivedEvents.Clear();
        return count;
    }

    static void MeasurePasswordGuessing(string dataFolder)
    {
        using var server = StartServer(dataFolder);
        using var client = SignIn(server, GetGuestId(0));
        using var end = new CancellationTokenSource();
        using var http = new HttpClient(new SocketsHttpHandler { UseCookies = false });
        SubmitForm("player", "register").Wait();
        var alone = Enumerable.Range(0, 5).Select(_ => SignInOnWeb()).ToList();
        var guesses = Enumerable.Range(0, 100).Select(GuessPasswords).ToList();
        Thread.Sleep(1000);
        var times = Enumerable
            .Range(0, 40)
            .Select(i => MeasureRequest(client, CreateRequest(client, ReadTime, i)))
            .ToList();
        Console.WriteLine($"  another client during 100 password guesses: {FormatPercentiles(times)}");
        var besides = Enumerable.Range(0, 10).Select(_ => SignInOnWeb()).ToList();
        Console.WriteLine($"  correct sign-in: {FormatPercentiles(alone)}");
        Console.WriteLine($"  correct sign-in during 100 password guesses: {FormatPercentiles(besides)}");
        end.Cancel();
        Task.WaitAll(guesses);

        // Each guess uses a new name, because the server soon blocks a name after wrong passwords.
        async Task GuessPasswords(int number)
        {
            for (int i = 0; !end.IsCancellationRequested; i++)
                try
                {
                    await SubmitForm($"name{number}.{i}", "sign-in", "guessed it");
                }
                catch (Exception e) when (e is HttpRequestException or OperationCanceledException) { }
        }

        double SignInOnWeb()
        {
            long start = Stopwatch.GetTimestamp();
            string page = SubmitForm("player", "sign-in").Result;
            return page.Contains("You&#39;re signed in")
                ? Stopwatch.GetElapsedTime(start).TotalMilliseconds
                : throw new InvalidOperationException(page);
        }

        async Task<string> SubmitForm(string name, string action, string password = "correct horse")
        {
            string address = $"http://{server.Address}/auth/sign-in?provider=platform&state=GP_{Guid.NewGuid()}";
            var form = new FormUrlEncodedContent([new("name", name), new("password", password), new("deed", action)]);
            var reply = await http.PostAsync(address, form, end.Token);
            return await reply.Content.ReadAsStringAsync(end.Token);
        }
    }

    static void MeasureFakeGuests(string dataFolder)
    {
        using (var server = StartServer(dataFolder))
        {
            var watch = Stopwatch.StartNew();
            for (int i = 0; i < Accounts.MaxPlayers; i++)
                new TestClient(server.Address, $"made up {i}").Fetch(
                    "POST",
                    "auth",
                    new AuthRequestModel { AppId = "korvo", Credential = new(CredentialType.DEVICE, $"made up {i}") }
                );
            Console.WriteLine(
                $"  sign-in after {Accounts.MaxPlayers} fake guests ({watch.Elapsed.TotalSeconds:0} s): {TryStart(server)}"
            );
        }
        using var again = StartServer(dataFolder);
        Console.WriteLine($"  sign-in after a restart: {TryStart(again)}");

        static string TryStart(ServerProcess server)
        {
            try
            {
                using var newcomer = new TestClient(server.Address);
                return newcomer.SignIn();
            }
            catch (InvalidOperationException e)
            {
                return e.Message;
            }
        }
    }

    /// <summary>
    /// The server was off during the absence too, so it must first do everything that has become due. The very first
    /// start is slower, because no record exists yet of the code to compile in advance.
    /// </summary>
    static void MeasureReturnAfterAbsence()
    {
        string data = Directory.CreateTempSubdirectory("korvo-bench").FullName;
        foreach (int days in (int[])[0, 0, 1, 60, 365])
        {
            using (var past = new InProcessServer(Path.Combine(data, "players.db"), BuiltContent.Game))
            {
                past.Time.Now = DateTimeOffset.UtcNow.AddDays(-days);
                SavedGame.Get("late").Load(past.Game, past.Game.GetOrCreateGuest(GetGuestId(0)));
                new TestClient(past, GetGuestId(0)).SignIn();
                past.DropConnections();
                past.Step();
            }
            using (var server = StartServer(data))
            {
                var start = server.ProcessorTime;
                var watch = Stopwatch.StartNew();
                using var client = SignIn(server, GetGuestId(0));
                Console.WriteLine(
                    $"  first sign-in after {days} days: {watch.Elapsed.TotalSeconds:0.00} s, {(server.ProcessorTime - start).TotalSeconds:0.00} s of CPU; {start.TotalSeconds:0.00} s of CPU to start the server"
                );
                server.CloseInput();
                server.WaitForExit();
            }
            foreach (string file in Directory.GetFiles(data, "players.db*"))
                File.Delete(file);
        }
        Directory.Delete(data, true);
    }

    static ServerProcess StartServer(string dataFolder) =>
        new(dataFolder, "--content", Path.Combine(BuiltContent.Folder, "server"), "--no-tutorial");

    static TestClient SignIn(ServerProcess server, string guest)
    {
        var client = new TestClient(server.Address, guest);
        string error = client.SignIn();
        return error == "ok" ? client : throw new InvalidOperationException($"{guest}: {error}");
    }

    static string FormatPercentiles(List<double> times)
    {
        times.Sort();
        return $"median {times[times.Count / 2]:0.0}, 99 % within {times[times.Count * 99 / 100]:0.0}, slowest {times[^1]:0.0} ms";
    }
}
