/*
 * Sends many variants of one request as an attacker and compares the database before and after
 * each, to find items that appear, vanish or change hands wrongly. The constructor copies a
 * prepared database into a new server and signs in both players. Examine then lets Swindler make
 * up requests, and SendAndCheck sends each one and weighs the real changes against those that the
 * Hear handlers have collected. The handlers and the checks share a list that belongs to the
 * thread, so an audit must be created and used on one thread, where the turns run too.
 */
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
sealed class Audit : IDisposable
{
    /// <summary>The changes that payments and grants have reported in the current turn.</summary>
    [ThreadStatic]
    static List<(int Player, InventoryItemDto Change)> _announced;

    /// <summary>
    /// Ids from the game's tables let the attacker also name things that neither player owns. They
    /// are collected once, at the first use.
    /// </summary>
    static readonly Lazy<string[]> IdsOfTables = new(() =>
        [.. Swindler.IdsIn(BuiltContent.Game.Config), .. Swindler.IdsIn(BuiltContent.Game.Rules)]
    );

    /// <summary>The databases with both players, created once for each saved game.</summary>
    static readonly ConcurrentDictionary<string, Store> Furnished = [];

    readonly InProcessServer _server;
    /// <summary>
    /// Signs in under the name that Furnish has used for its guest, and so gets the prepared
    /// account.
    /// </summary>
    readonly Peer _swindler;
    /// <summary>
    /// Connects but does not sign in. It shows how a request is answered without a player.
    /// </summary>
    readonly Peer _stranger;
    readonly int _own;
    readonly int _neighbour;

    /// <summary>The inventories when they were last read.</summary>
    readonly Dictionary<int, (List<byte[]> Texts, List<InventoryItemDto> Items)> _inventories = [];

    /// <param name="rules">Classes whose handlers replace those of the game.</param>
    public Audit(string savedGame, params Type[] rules)
    {
        // A ThreadStatic field is null on each new thread, so the list is created here. A second
        // audit on the same thread would replace it.
        _announced = [];
        // Audit itself is among the rules, so that the server finds its Hear handlers.
        _server = new(
            content: BuiltContent.Game,
            rules: new([typeof(Audit), typeof(ItemUseGuard), .. rules]),
            isTestRealm: false
        );
        // Each audit works on a copy, so the cached database stays as it was furnished. Has to
        // happen before the players sign in.
        Furnished.GetOrAdd(savedGame, Furnish).CopyTo(_server.Store);
        _swindler = new(_server, nameof(_swindler));
        _stranger = new(_server);
        _own = Enter(_swindler);
        _neighbour = Enter(new(_server, nameof(_neighbour)));
    }

    /// <summary>
    /// Notes whose account has changed, because a turn of the attacker may also pay or grant
    /// something to another player.
    /// </summary>
    [EventHandler]
    static void Hear(Turn turn, ItemsGained gained) =>
        _announced.AddRange(gained.Changes.Select(change => (turn.Account.Id, change)));

    /// <summary>
    /// Spent items go into the same list with their counts as reported. To match the inventory,
    /// these have to be negative.
    /// </summary>
    [EventHandler]
    static void Hear(Turn turn, ItemsSpent spent) =>
        _announced.AddRange(spent.Changes.Select(change => (turn.Account.Id, change)));

    /// <summary>
    /// Whether a request has passed all checks of its handler. If not, the rest of the handler was not tested.
    /// </summary>
    public bool WasAccepted { get; private set; }

    /// <summary>Throws at the first problem.</summary>
    /// <param name="setup">Prepares the attacker's account, and returns the request to start from.</param>
    public void Examine(RemoteEventName name, Func<Turn, IRemoteData> lead = null)
    {
        // Null if the game has no handler for this name. The request must then be refused, both
        // before and after the sign-in.
        var rule = _server.Game.Handlers.Requests.GetValueOrDefault($"{name}");
        _stranger.Connect();
        // Only a handler marked as open may give a stranger any answer other than the token error.
        string early = _stranger.Ask(name, new SimpleStringDto()).Error;
        Assert.True(
            rule is { Attribute.IsOpen: true } || early == ServerError.ERROR_TOKEN_ERROR,
            $"Before the sign-in {name} is answered with {early}."
        );
        if (rule == null)
        {
            Assert.Equal(Refusal.NoRule, _swindler.Ask(name, new SimpleStringDto()).Error);
            return;
        }

        JObject first = [];
        if (lead != null)
            _server.Game.RunTurn(
                _own,
                turn =>
                {
                    // Written to JSON while the turn is still running. Without a lead, the
                    // attacker starts from an empty object.
                    first = JObject.Parse(Json.Write(lead(turn)));
                }
            );
        // Ids and books are read after the lead has run. The ids thus include what it has created,
        // and its grants do not count as changes by the request.
        string[] ids = [.. IdsOf(_own).Union(IdsOf(_neighbour)).Union(IdsOfTables.Value)];
        var books = Read();
        new Swindler(ids, _neighbour).Try(
            RemoteEvents.Requests[name].Request,
            first,
            request =>
            {
                // An accepted request is sent again at once, to see whether a gift can be had
                // twice. Swindler gets the first answer, not that of the repetition.
                string error = SendAndCheck(request, isRepeated: false);
                WasAccepted |= error == ServerError.OK;
                if (error == ServerError.OK)
                    SendAndCheck(request, isRepeated: true);
                return error;
            }
        );

        string SendAndCheck(JObject request, bool isRepeated)
        {
            // Compared again after the request: if no row was written, the stored data is the
            // same, and the costly reading and comparing is skipped.
            long writes = Writes;
            _announced.Clear();
            string error = Send(name, request);
            Check(
                error != GameServer.InternalError && _server.Log.Count == 0,
                $"makes the server fail: {_server.Log.FirstOrDefault()}"
            );
            if (Writes == writes)
                return error;

            var before = books;
            var after = Read();
            // Moves on before the checks, so each request is compared with the state its
            // predecessor has left.
            books = after;
            // A refused request must not change any counts. Without its announcements, any change
            // that was stored nevertheless fails the comparison below.
            if (error != ServerError.OK)
                _announced.Clear();
            // Read returns the same list object if the inventory has not changed, so comparing
            // references is enough. Otherwise the new counts are added to the negated old ones: 5
            // wood before and 3 after give -2, and an item that is gone gives minus its old count.
            var changes =
                before.Owned == after.Owned
                    ? []
                    : Sums(
                        after
                            .Owned.Select(item => (item.Id, item.Count))
                            .Concat(before.Owned.Select(item => (item.Id, -item.Count)))
                    );
            // Items in neither inventory, such as experience, cannot be compared by count. They
            // are left out here and count as a gain further down.
            bool IsOwned(string uid) =>
                before.Owned.Exists(item => item.Id == uid) || after.Owned.Exists(item => item.Id == uid);
            var announced = _announced
                .Where(x => x.Player == _own && IsOwned(x.Change.Id))
                .Select(x => (x.Change.Id, x.Change.Count));
            Check(after.Owned.TrueForAll(item => item.Count >= 0), "takes a count below zero");
            Check(after.Owned.DistinctBy(item => item.Id).Count() == after.Owned.Count, "gives two things one uid");
            // Both sides are summed by id first. Paying 2 and gaining 5 of one item is announced
            // twice, but has to match a single change of +3.
            Check(changes.SetEquals(Sums(announced)), "changes counts without Pay, Take or Grant");
            // A gift is allowed if other data records it, so that the player gets it only once. Experience, premium and
            // modifiers are not in the inventory.
            bool hasGained =
                changes.Any(change => change.Count > 0)
                || _announced.Exists(x => x.Player == _own && !IsOwned(x.Change.Id));
            // A gain is no gift if the count of anything else went down, because then something
            // was paid for it.
            bool isGift = hasGained && !changes.Any(change => change.Count < 0);
            // A gift passes only when the request is sent for the first time and other data of the
            // attacker has changed with it. When repeated, it fails even if that data changes
            // again.
            Check(!isGift || !isRepeated && !AreSame(before.Notes, after.Notes), "gives something for nothing");
            Check(
                rule.Attribute.ReachesOthers || AreSame(before.Others, after.Others),
                "changes somebody else's account"
            );
            // Holds even for handlers that may reach others: the neighbour can gain items but not
            // lose any. An item that is missing afterwards counts as 0.
            Check(
                before.Theirs == after.Theirs
                    || before.Theirs.TrueForAll(was =>
                        (after.Theirs.Find(item => item.Id == was.Id)?.Count ?? 0) >= was.Count
                    ),
                "takes from somebody else"
            );
            return error;

            void Check(bool holds, string otherwise)
            {
                // The request is written out only on failure, since these checks run for each
                // request that stores something. The text is cut to 300 characters.
                if (!holds)
                    Assert.Fail(
                        $"{name} {otherwise}. Sent{(isRepeated ? " again" : "")}: {string.Concat(Json.Write(request).Take(300))}"
                    );
            }
        }
    }

    public void Dispose() => _server.Dispose();

    /// <summary>
    /// SQLite counts the rows changed since the connection was opened, so an equal number before
    /// and after means that nothing was written between.
    /// </summary>
    long Writes => (long)_server.Store.QueryScalar("SELECT total_changes()");

    /// <summary>
    /// Sums that come to zero are dropped, so an item that was taken and given back does not count
    /// as changed. As a set, the result does not depend on order.
    /// </summary>
    static HashSet<(string Id, long Count)> Sums(IEnumerable<(string Id, long Count)> changes) =>
        [
            .. changes
                .GroupBy(change => change.Id)
                .Select(all => (all.Key, Count: all.Sum(change => change.Count)))
                .Where(sum => sum.Count != 0),
        ];

    static Store Furnish(string savedGame)
    {
        // Stays open on purpose, because its store is returned and kept in the cache.
        var server = new InProcessServer(content: BuiltContent.Game);
        int own = server.Game.GetOrCreateGuest(nameof(_swindler));
        int neighbour = server.Game.GetOrCreateGuest(nameof(_neighbour));
        Furnish(server.Game, own, savedGame);
        // The neighbour has the same saved game in each audit; only the attacker's varies.
        Furnish(server.Game, neighbour, "middle");
        return server.Store;
    }

    /// <summary>Reads all documents once. Otherwise, the first look at a document could create it later.</summary>
    static void Furnish(GameServer server, int player, string savedGame)
    {
        SavedGame.Get(savedGame).Load(server, player);
        server.RunTurn(
            player,
            turn => Array.ForEach(typeof(Account).GetProperties(), document => document.GetValue(turn.Account))
        );
    }

    int Enter(Peer peer)
    {
        // The peer has to name the content it was built for before it signs in.
        peer.ConfigCode = BuiltContent.Game.Hash;
        Assert.Equal("ok", peer.SignIn());
        return peer.Player.ID;
    }

    /// <summary>
    /// Reads the documents as stored, so the attacker also learns ids that the server would not
    /// send to him.
    /// </summary>
    IEnumerable<string> IdsOf(int player) =>
        Swindler.IdsIn(
            _server
                .Store.Query(
                    "SELECT name, body FROM documents WHERE account = ?1",
                    row => (row.GetString(0), JToken.Parse(row.GetString(1))),
                    player
                )
                .ToDictionary()
        );

    string Send(RemoteEventName name, JObject request)
    {
        // Forgets earlier messages, so that the callback awaited below belongs to this request.
        _swindler.Heard.Clear();
        // The ID is added to a copy, because the caller sends the same object again and shows it
        // in error messages.
        _swindler.Send($"42[\"{name}\",{Json.Write(new JObject(request) { ["ID"] = 1 })}]");
        return (string)JObject.Parse(_swindler.Await(RemoteEventName.callback))["Error"];
    }

    /// <summary>
    /// Compares position by position, so both lists must come in the same order.
    /// </summary>
    static bool AreSame(List<byte[]> some, List<byte[]> others) =>
        some.Count == others.Count && some.Zip(others).All(pair => pair.First.AsSpan().SequenceEqual(pair.Second));

    /// <summary>
    /// Reads the state from the database, which hides nothing. Most texts are only compared, so they are not parsed
    /// after each of many thousand requests.
    /// </summary>
    Books Read()
    {
        // The fixed order makes two readings comparable, and the cast gives the plain bytes of the
        // text.
        var documents = _server.Store.Query(
            "SELECT account, name, CAST(body AS BLOB) FROM documents WHERE account IN (?1, ?2) ORDER BY account, name",
            row => (Player: row.GetInt32(0), Name: row.GetString(1), Text: row.GetFieldValue<byte[]>(2)),
            _own,
            _neighbour
        );
        // The notes leave out the inventory and "Serial", so a change in these alone cannot
        // justify a gift. The neighbour's data is taken in full, with his inventory and timers.
        return new(
            Inventory(_own),
            Inventory(_neighbour),
            [
                .. from document in documents
                where document.Player == _own && !IsOfInventory(document.Name) && document.Name != "Serial"
                select document.Text,
                .. Texts("SELECT CAST(body AS BLOB) FROM records"),
            ],
            [
                .. from document in documents where document.Player == _neighbour select document.Text,
                .. Texts("SELECT CAST(name || subject || due AS BLOB) FROM timers WHERE account = ?1", _neighbour),
            ]
        );

        List<InventoryItemDto> Inventory(int player)
        {
            List<byte[]> texts =
            [
                .. from document in documents
                where document.Player == player && IsOfInventory(document.Name)
                select document.Text,
            ];
            // Returns the very list of the last reading if the bytes are the same. Examine relies
            // on this when it compares references, so these lists must not be changed by their
            // users.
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

        List<byte[]> Texts(string query, params ReadOnlySpan<object> values) =>
            _server.Store.Query(query, row => row.GetFieldValue<byte[]>(0), values);
    }

    /// <param name="PlayerItems">The attacker's items.</param>
    /// <param name="NeighbourItems">The neighbour's items.</param>
    /// <param name="Notes">All other data about the attacker, and about all players together.</param>
    /// <param name="Others">All data about the neighbour.</param>
    sealed record Books(
        List<InventoryItemDto> Owned,
        List<InventoryItemDto> Theirs,
        List<byte[]> Notes,
        List<byte[]> Others
    );
}
