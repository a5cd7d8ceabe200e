namespace Korvo.Tests.Server;

using System.Collections.Concurrent;
using System.Text;
using Korvo.Game.DTO;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Newtonsoft.Json.Linq;

/// <summary>
/// A production realm with an attacker and his neighbour. Checks their stored data after each request that the attacker
/// sends.
/// </summary>
sealed class RequestAudit : IDisposable
{
    /// <summary>The shared records that belong to one player, such as his requests for aid.</summary>
    const string RecordsOfPlayer = "records WHERE CAST(body AS TEXT) ->> 'Player' = ?1";

    /// <summary>The changes that payments and grants have reported in the current turn.</summary>
    [ThreadStatic]
    static List<(int Player, InventoryItemDto Change)> _reportedChanges;

    static readonly Lazy<string[]> TableIds = new(() =>
        [.. RequestFuzzer.CollectIds(BuiltContent.Game.Config), .. RequestFuzzer.CollectIds(BuiltContent.Game.Tables)]
    );

    /// <summary>The databases with both players, created once for each saved game.</summary>
    static readonly ConcurrentDictionary<string, Store> PreparedStores = [];

    readonly InProcessServer _server;
    readonly TestClient _client;
    readonly TestClient _signedOutClient;
    readonly int _playerId;
    readonly int _neighbourId;

    /// <summary>The inventories when they were last read.</summary>
    readonly Dictionary<int, (List<byte[]> Texts, List<InventoryItemDto> Items)> _inventories = [];

    /// <param name="rules">Classes whose handlers replace those of the game.</param>
    public RequestAudit(string savedGame, params Type[] rules)
    {
        _reportedChanges = [];
        _server = new(
            content: BuiltContent.Game,
            rules: new([typeof(RequestAudit), typeof(ItemUseGuard), .. rules]),
            isTestRealm: false
        );
        PreparedStores.GetOrAdd(savedGame, CreateStore).CopyTo(_server.Store);
        _client = new(_server, nameof(_client));
        _signedOutClient = new(_server);
        _playerId = SignIn(_client);
        _neighbourId = SignIn(new(_server, nameof(_neighbourId)));
    }

    [EventHandler]
    static void OnItemsGained(Turn turn, ItemsGained gained) =>
        _reportedChanges.AddRange(gained.Changes.Select(change => (turn.Account.Id, change)));

    [EventHandler]
    static void OnItemsSpent(Turn turn, ItemsSpent spent) =>
        _reportedChanges.AddRange(spent.Changes.Select(change => (turn.Account.Id, change)));

    /// <summary>
    /// Whether a request has passed all checks of its handler. If not, the rest of the handler was not tested.
    /// </summary>
    public bool WasAccepted { get; private set; }

    /// <summary>Throws at the first problem.</summary>
    /// <param name="setup">Prepares the attacker's account, and returns the request to start from.</param>
    public void CheckRequest(RemoteEventName name, Func<Turn, IRemoteData> setup = null)
    {
        var rule = _server.Game.Handlers.Requests.GetValueOrDefault($"{name}");
        _signedOutClient.Connect();
        string early = _signedOutClient.SendRequest(name, new SimpleStringDto()).Error;
        Assert.True(
            rule is { Attribute.AllowsAnonymous: true } || early == ServerError.ERROR_TOKEN_ERROR,
            $"{name} returns {early} before the sign-in."
        );
        if (rule == null)
        {
            Assert.Equal(Refusal.NoHandler, _client.SendRequest(name, new SimpleStringDto()).Error);
            return;
        }

        JObject first = [];
        if (setup != null)
            _server.Game.RunTurn(
                _playerId,
                turn =>
                {
                    first = JObject.Parse(Json.Write(setup(turn)));
                }
            );
        string[] ids = [.. CollectIds(_playerId).Union(CollectIds(_neighbourId)).Union(TableIds.Value)];
        var books = ReadState();
        new RequestFuzzer(ids, _neighbourId).Run(
            RemoteEvents.Requests[name].Request,
            first,
            request =>
            {
                string error = SendAndCheck(request, isRepeated: false);
                WasAccepted |= error == ServerError.OK;
                if (error == ServerError.OK)
                    SendAndCheck(request, isRepeated: true);
                return error;
            }
        );

        string SendAndCheck(JObject request, bool isRepeated)
        {
            long writes = Writes;
            _reportedChanges.Clear();
            string error = Send(name, request);
            Check(
                error != ServerError.ERROR_SERVER && _server.Log.Count == 0,
                $"causes a server error:  {_server.Log.FirstOrDefault()}"
            );
            if (Writes == writes)
                return error;

            var before = books;
            var after = ReadState();
            books = after;
            if (error != ServerError.OK)
                _reportedChanges.Clear();
            var changes =
                before.PlayerItems == after.PlayerItems
                    ? []
                    : SumChanges(
                        after
                            .PlayerItems.Select(item => (item.Id, item.Count))
                            .Concat(before.PlayerItems.Select(item => (item.Id, -item.Count)))
                    );
            bool IsOwned(string uid) =>
                before.PlayerItems.Exists(item => item.Id == uid) || after.PlayerItems.Exists(item => item.Id == uid);
            var announced = _reportedChanges
                .Where(x => x.Player == _playerId && IsOwned(x.Change.Id))
                .Select(x => (x.Change.Id, x.Change.Count));
            Check(after.PlayerItems.TrueForAll(item => item.Count >= 0), "makes a count negative");
            Check(
                !after.PlayerData.Exists(text => text.AsSpan().IndexOf(RequestFuzzer.LongText) >= 0),
                "stores a text of any length"
            );
            Check(
                after.PlayerItems.DistinctBy(item => item.Id).Count() == after.PlayerItems.Count,
                "gives two items the same uid"
            );
            Check(changes.SetEquals(SumChanges(announced)), "changes counts without Pay, Take or Grant");
            // A gift is allowed if other data records it, so that the player gets it only once. Experience, premium and
            // modifiers are not in the inventory.
            bool hasGained =
                changes.Any(change => change.Count > 0)
                || _reportedChanges.Exists(x => x.Player == _playerId && !IsOwned(x.Change.Id));
            bool isGift = hasGained && !changes.Any(change => change.Count < 0);
            Check(
                !isGift || !isRepeated && !AreSame(before.PlayerData, after.PlayerData),
                "gives something for nothing"
            );
            // Protects players who send a request again. What they pay for is in other data, or on an item.
            bool isLoss = changes.Count > 0 && changes.All(change => change.Count < 0);
            Check(
                !isLoss || !AreSame(before.PlayerData, after.PlayerData) || after.PlayerItems.Exists(IsImproved),
                "takes something for nothing"
            );
            bool IsImproved(InventoryItemDto item) =>
                before.PlayerItems.Find(was => was.Id == item.Id) is { } was
                && Json.Write(was.Customization) != Json.Write(item.Customization);
            Check(
                rule.Attribute.ChangesOtherPlayers || AreSame(before.NeighbourData, after.NeighbourData),
                "changes another player's account"
            );
            Check(
                before.NeighbourItems == after.NeighbourItems
                    || before.NeighbourItems.TrueForAll(was =>
                        (after.NeighbourItems.Find(item => item.Id == was.Id)?.Count ?? 0) >= was.Count
                    ),
                "takes items from another player"
            );
            return error;

            void Check(bool holds, string otherwise)
            {
                if (!holds)
                    Assert.Fail(
                        $"{name} {otherwise}. Sent{(isRepeated ? " again" : "")}: {string.Concat(Json.Write(request).Take(300))}"
                    );
            }
        }
    }

    public void Dispose() => _server.Dispose();

    long Writes => (long)_server.Store.QueryScalar("SELECT total_changes()");

    static HashSet<(string Id, long Count)> SumChanges(IEnumerable<(string Id, long Count)> changes) =>
        [
            .. changes
                .GroupBy(change => change.Id)
                .Select(all => (all.Key, Count: all.Sum(change => change.Count)))
                .Where(sum => sum.Count != 0),
        ];

    static Store CreateStore(string savedGame)
    {
        var server = new InProcessServer(content: BuiltContent.Game);
        int own = server.Game.GetOrCreateGuest(nameof(_client));
        int neighbour = server.Game.GetOrCreateGuest(nameof(_neighbourId));
        LoadSavedGame(server.Game, own, savedGame);
        LoadSavedGame(server.Game, neighbour, "middle");
        server.Game.RunTurn(own, turn => AidRequestSetup.GiveAidToNewMember(turn, turn.ForPlayer(neighbour)));
        return server.Store;
    }

    /// <summary>Reads all documents once. Otherwise, the first look at a document could create it later.</summary>
    static void LoadSavedGame(GameServer server, int player, string savedGame)
    {
        SavedGame.Get(savedGame).Load(server, player);
        server.RunTurn(
            player,
            turn => Array.ForEach(typeof(Account).GetProperties(), document => document.GetValue(turn.Account))
        );
    }

    int SignIn(TestClient client)
    {
        client.ConfigCode = BuiltContent.Game.ConfigurationHash;
        Assert.Equal("ok", client.SignIn());
        return client.Player.ID;
    }

    IEnumerable<string> CollectIds(int player) =>
        RequestFuzzer.CollectIds(
            _server
                .Store.Query(
                    $"SELECT name, body FROM documents WHERE account = ?1 UNION ALL SELECT kind || id, body FROM {RecordsOfPlayer}",
                    row => (row.GetString(0), JToken.Parse(row.GetString(1))),
                    player
                )
                .ToDictionary()
        );

    string Send(RemoteEventName name, JObject request)
    {
        _client.ReceivedEvents.Clear();
        _client.Send($"42[\"{name}\",{Json.Write(new JObject(request) { ["ID"] = 1 })}]");
        return (string)JObject.Parse(_client.WaitForPush(RemoteEventName.callback))["Error"];
    }

    static bool AreSame(List<byte[]> some, List<byte[]> others) =>
        some.Count == others.Count && some.Zip(others).All(pair => pair.First.AsSpan().SequenceEqual(pair.Second));

    /// <summary>
    /// Reads the state from the database, which hides nothing. Most texts are only compared, so they are not parsed
    /// after each of many thousand requests.
    /// </summary>
    StoredState ReadState()
    {
        var documents = _server.Store.Query(
            "SELECT account, name, CAST(body AS BLOB) FROM documents WHERE account IN (?1, ?2) ORDER BY account, name",
            row => (Player: row.GetInt32(0), Name: row.GetString(1), Text: row.GetFieldValue<byte[]>(2)),
            _playerId,
            _neighbourId
        );
        return new(
            ReadInventory(_playerId),
            ReadInventory(_neighbourId),
            [
                .. from document in documents
                where document.Player == _playerId && !IsOfInventory(document.Name) && document.Name != "Serial"
                select document.Text,
                .. QueryTexts("SELECT CAST(body AS BLOB) FROM records"),
            ],
            [
                .. from document in documents where document.Player == _neighbourId select document.Text,
                .. QueryTexts($"SELECT CAST(body AS BLOB) FROM {RecordsOfPlayer}", _neighbourId),
                .. QueryTexts(
                    "SELECT CAST(name || subject || due AS BLOB) FROM timers WHERE account = ?1",
                    _neighbourId
                ),
            ]
        );

        List<InventoryItemDto> ReadInventory(int player)
        {
            List<byte[]> texts =
            [
                .. from document in documents
                where document.Player == player && IsOfInventory(document.Name)
                select document.Text,
            ];
            if (_inventories.TryGetValue(player, out var known) && AreSame(texts, known.Texts))
                return known.Items;
            List<InventoryItemDto> items =
            [
                .. texts.SelectMany(text => Json.Read<List<InventoryItemDto>>(Encoding.UTF8.GetString(text))),
            ];
            _inventories[player] = (texts, items);
            return items;
        }

        // The inventory has several rows.
        static bool IsOfInventory(string name) => name.Split('.')[0] == "Inventory";

        List<byte[]> QueryTexts(string query, params ReadOnlySpan<object> values) =>
            _server.Store.Query(query, row => row.GetFieldValue<byte[]>(0), values);
    }

    /// <param name="PlayerItems">The attacker's items.</param>
    /// <param name="NeighbourItems">The neighbour's items.</param>
    /// <param name="PlayerData">All other data about the attacker, and about all players together.</param>
    /// <param name="NeighbourData">All data about the neighbour.</param>
    sealed record StoredState(
        List<InventoryItemDto> PlayerItems,
        List<InventoryItemDto> NeighbourItems,
        List<byte[]> PlayerData,
        List<byte[]> NeighbourData
    );
}
