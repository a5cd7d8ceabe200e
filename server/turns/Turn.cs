namespace Korvo.LocalServer;

using System.Diagnostics.CodeAnalysis;
using System.Reflection;
using Korvo.Game.DTO;

/// <summary>
/// The context in which the server's rules run for one player: his account, the time, and the messages that he will
/// receive. The server handles each request and each timer in one <see cref="LocalServer.Transaction"/>, in which every
/// player involved has a turn. Either all their changes are saved or, after a <see cref="Refusal"/>, none. A turn
/// cannot be used after its transaction.
/// </summary>
public sealed class Turn
{
    readonly Transaction _transaction;

    /// <summary>Creates the turn of the realm itself.</summary>
    internal Turn(Transaction transaction) => _transaction = transaction;

    internal Turn(Transaction transaction, int playerId, AccountKind kind)
        : this(transaction) => Account = new(playerId, kind, transaction);

    /// <summary>
    /// Null before the sign-in, and in the turns of the realm. It is not declared nullable, because all other rules
    /// have an account.
    /// </summary>
    public Account Account { get; } = null!;

    public GameContent Content => Server.Content;
    public DynamicConfig Config => Content.Config;
    public Random Random => Server.Random;

    /// <summary>The texts in the player's language.</summary>
    public Texts Texts => Content.GetTexts(Account?.Language);

    /// <summary>The time of this turn. For a timer, the time for which it was set, even if it runs later.</summary>
    public DateTimeOffset Now => _transaction.Now;

    /// <summary><see cref="Now"/> in Unix time, as the protocol needs it.</summary>
    public int UnixNow => (int)Now.ToUnixTimeSeconds();

    /// <summary>The start of the current day: midnight in UTC, for all players.</summary>
    public DateTimeOffset Today => new(Now.UtcDateTime.Date, default);

    public DateTimeOffset Tomorrow => Today.AddDays(1);

    /// <summary>
    /// The real time of the server. Frequent timers schedule their next run from here, so that they do not run
    /// thousands of times after a long downtime.
    /// </summary>
    public DateTimeOffset ServerNow => Server.Now;

    internal Transaction Transaction => _transaction.ThrowIfClosed();
    internal GameServer Server => Transaction.Server;
    internal int Player => Account?.Id ?? 0;
    internal HashSet<RemoteEventName> Views { get; } = [];

    /// <summary>What the player pays for, if the rule has set it. Only used for the analytics.</summary>
    internal string Purpose { get; private set; } = "";

    /// <summary>What will be sent to the analytics about this turn.</summary>
    internal Dictionary<AnalyticType, ServerAnalyticsDto> Reports { get; } = [];

    /// <summary>
    /// Sets what the player pays for in this turn, before he pays:
    /// <c>turn.SetPurpose(recipe.Id).Pay(recipe.Ingredients)</c>.
    /// </summary>
    public Turn SetPurpose(string purpose)
    {
        Purpose = purpose;
        return this;
    }

    /// <summary>Throws a <see cref="Refusal"/> if the condition is false, which undoes the whole turn.</summary>
    public void Require([DoesNotReturnIf(false)] bool condition, string error = Refusal.BadRequest)
    {
        if (!condition)
            throw new Refusal(error);
    }

    /// <summary>Throws a <see cref="Refusal"/> if the player does not meet the requirements.</summary>
    public void Require(List<ShortItemDto> requirements) =>
        Require(Account.MeetsAll(requirements), "error_requirements");

    /// <summary>Whether the player is online or just signing in. Bots are offline on one day a week.</summary>
    public bool IsOnline() =>
        Account.IsBot
            ? (Now.DayOfYear + Account.Id) % 7 != 0
            : Server.Sessions.IsConnected(Account.Id) || Transaction.RequesterKey.Player == Account.Id;

    /// <summary>Sends an event to the player, if he is online. Nothing is sent if the turn is refused.</summary>
    public void Push(RemoteEventName name, object body) => Transaction.Push(Player, name, body);

    /// <summary>
    /// Sends these views again, with the state at the end of the turn. If the request is refused, its sender gets them
    /// all the same, from <see cref="RequestDispatcher"/> and with the unchanged state.
    /// </summary>
    public void Refresh(params ReadOnlySpan<RemoteEventName> views)
    {
        _transaction.ThrowIfClosed();
        foreach (var view in views)
            Views.Add(view);
    }

    /// <summary>Publishes an event, which all matching <see cref="EventHandlerAttribute"/> methods handle.</summary>
    public void Publish(DomainEvent domainEvent) => Transaction.Publish(this, domainEvent);

    /// <summary>
    /// Another player's turn in the same transaction. A deleted player keeps his id, and his turn has the data of a new
    /// player, which is never saved. Throws a <see cref="Refusal"/> for an unknown id.
    /// </summary>
    public Turn ForPlayer(int playerId) => Transaction.GetTurn(playerId);

    /// <summary>The turn of the realm in the same transaction, for timers that belong to no player.</summary>
    public Turn RealmTurn => Transaction.RealmTurn;

    public SharedRecords<T> GetRecords<T>()
        where T : SharedRecord => new(Transaction);

    /// <summary>Handles a request as if this player had sent it. Bots use this. A refusal undoes the turn.</summary>
    public RemoteModel ExecuteRequest(RemoteEventName name, IRemoteData request) =>
        Server.Handlers.Requests.GetValueOrDefault(name.ToString())?.Handle(this, request)
        ?? throw new Refusal(Refusal.NoHandler);

    /// <inheritdoc cref="ExecuteRequest(RemoteEventName, IRemoteData)"/>
    public T ExecuteRequest<T>(RemoteEventName name, IRemoteData request)
        where T : RemoteModel => (T)ExecuteRequest(name, request);

    /// <summary>
    /// Runs a method with a <see cref="TimerHandlerAttribute"/> for this player at this time, or at once if that has
    /// passed. Replaces the time that was set for it before. In the turn of a timer, the time must be in the future.
    /// </summary>
    public void Schedule(DateTimeOffset time, Action<Turn> handler) => SetTimer(time, handler, "");

    /// <inheritdoc cref="Schedule(DateTimeOffset, Action{Turn})"/>
    /// <param name="subject">A value for the method. Each subject has its own time.</param>
    public void Schedule(DateTimeOffset time, Action<Turn, string> handler, string subject) =>
        SetTimer(time, handler, subject);

    public void CancelTimer(Action<Turn> handler) => Server.Timers.Remove(Player, GetTimerName(handler), "");

    public void CancelTimer(Action<Turn, string> handler, string subject) =>
        Server.Timers.Remove(Player, GetTimerName(handler), subject);

    void SetTimer(DateTimeOffset time, Delegate handler, string subject)
    {
        var timer = new StoredTimer(Player, GetTimerName(handler), subject, time < Now ? Now : time);
        var currentTimer = Transaction.Timer;
        if (currentTimer != null)
        {
            if (time.ToUnixTimeMilliseconds() <= Now.ToUnixTimeMilliseconds())
                throw new InvalidOperationException(
                    "A timer handler can only schedule timers in the future. Otherwise, they could run forever."
                );

            bool isSameTimer = timer with { Due = currentTimer.Due } == currentTimer;
            if (isSameTimer)
                Transaction.NextRun = timer;
        }
        Server.Timers.Set(timer);
    }

    static string GetTimerName(Delegate handler) =>
        handler.Method.GetCustomAttribute<TimerHandlerAttribute>()?.Name
        ?? throw new ArgumentException($"{handler.Method.Name} is not marked [TimerHandler].");
}
