namespace Korvo.LocalServer;

using System.Diagnostics.CodeAnalysis;
using System.Reflection;
using Korvo.Game.DTO;

/// <summary>
/// One player's part in one step of the game, be it a request or something that has fallen due: what he has, and what
/// he will be told. It is good until that step ends.
/// </summary>
public sealed class Turn
{
    readonly Transaction _transaction;

    /// <summary>The realm's own.</summary>
    internal Turn(Transaction transaction) => _transaction = transaction;

    internal Turn(Transaction transaction, int player, AccountKind kind)
        : this(transaction) => Account = new(player, kind, transaction);

    /// <summary>
    /// Null before the sign-in, and in the turns of the realm itself. It has no <c>?</c>, for all other rules have one.
    /// </summary>
    public Account Account { get; } = null!;

    public GameContent Content => Server.Content;
    public DynamicConfig Config => Content.Config;
    public Random Random => Server.Random;

    /// <summary>What the server says to this player, in the language in which he plays.</summary>
    public Texts Texts => Content.TextsIn(Account?.Language);

    /// <summary>
    /// The time of this turn. For what has fallen due that is its own time, however late the server comes to it.
    /// </summary>
    public DateTimeOffset Now => _transaction.Now;

    /// <summary><see cref="Now"/> as the wire has it.</summary>
    public int UnixNow => (int)Now.ToUnixTimeSeconds();

    /// <summary>When this day has begun: at midnight by UTC, for all players at once.</summary>
    public DateTimeOffset Today => new(Now.UtcDateTime.Date, default);

    /// <summary>When the next day will begin.</summary>
    public DateTimeOffset Tomorrow => Today.AddDays(1);

    /// <summary>
    /// What the clock says. Something that repeats every few seconds goes on from here, instead of making up for a
    /// week.
    /// </summary>
    public DateTimeOffset ServerNow => Server.Now;

    internal Transaction Transaction => _transaction.EnsureOpen();
    internal GameServer Server => Transaction.Server;
    internal int Player => Account?.Id ?? 0;
    internal HashSet<RemoteEventName> Views { get; } = [];

    /// <summary>What the player pays for, if that has been said. Only the statistics ask.</summary>
    internal string Purpose { get; private set; } = "";

    /// <summary>What the statistics will hear of the turn.</summary>
    internal Dictionary<AnalyticType, ServerAnalyticsDto> Reports { get; } = [];

    /// <summary>Says what is paid for: <c>turn.SetPurpose(recipe.Id).Pay(recipe.Ingredients)</c>.</summary>
    public Turn SetPurpose(string purpose)
    {
        Purpose = purpose;
        return this;
    }

    /// <summary>Refuses the whole turn unless something holds.</summary>
    public void Require([DoesNotReturnIf(false)] bool condition, string error = Refusal.BadRequest)
    {
        if (!condition)
            throw new Refusal(error);
    }

    /// <summary>Refuses the whole turn unless the player has come far enough.</summary>
    public void Require(List<ShortItemDto> requirements) =>
        Require(Account.MeetsAll(requirements), "error_requirements");

    /// <summary>
    /// Tells the player something that happened, if he is there. Nothing is told when the turn is refused.
    /// </summary>
    public void Push(RemoteEventName name, object body) => Transaction.Push(Player, name, body);

    /// <summary>
    /// Sends these parts of the state anew, as they are when the turn is done; to the one who asked also after a
    /// refusal.
    /// </summary>
    public void Refresh(params ReadOnlySpan<RemoteEventName> views)
    {
        Transaction.EnsureOpen();
        foreach (var view in views)
            Views.Add(view);
    }

    /// <summary>Lets all who count such things know what the player has done.</summary>
    public void Announce(DomainEvent domainEvent) => Transaction.Announce(this, domainEvent);

    /// <summary>Another player's part in the same step. An id that nobody has is refused.</summary>
    public Turn ForPlayer(int player) => Transaction.GetTurn(player);

    /// <summary>The realm's own part in the same step, for timers that belong to no player.</summary>
    public Turn Realm => Transaction.Realm;

    public SharedRecords<T> GetRecords<T>()
        where T : SharedRecord => new(Transaction);

    /// <summary>
    /// Does what a client would ask for, under the same rule. That is how bots act; a refusal ends the whole turn.
    /// </summary>
    public RemoteModel ExecuteRequest(RemoteEventName name, IRemoteData request) =>
        Server.Handlers.Requests.GetValueOrDefault(name.ToString())?.Handle(this, request)
        ?? throw new Refusal(Refusal.NoRule);

    /// <inheritdoc cref="ExecuteRequest(RemoteEventName, IRemoteData)"/>
    public T ExecuteRequest<T>(RemoteEventName name, IRemoteData request)
        where T : RemoteModel => (T)ExecuteRequest(name, request);

    /// <summary>
    /// Has a method marked <see cref="TimerHandlerAttribute"/> run for this player later, at this time instead of any that was
    /// set before.
    /// </summary>
    public void Schedule(DateTimeOffset time, Action<Turn> due) => SetTimer(time, due, "");

    /// <inheritdoc cref="Schedule(DateTimeOffset, Action{Turn})"/>
    /// <param name="subject">Is handed to the method. Each subject has a time of its own.</param>
    public void Schedule(DateTimeOffset time, Action<Turn, string> due, string subject) => SetTimer(time, due, subject);

    public void CancelTimer(Action<Turn> due) => Server.Timers.Remove(Player, GetTimerName(due), "");

    public void CancelTimer(Action<Turn, string> due, string subject) =>
        Server.Timers.Remove(Player, GetTimerName(due), subject);

    void SetTimer(DateTimeOffset time, Delegate due, string subject)
    {
        var timer = new StoredTimer(Player, GetTimerName(due), subject, time < Now ? Now : time);
        if (Transaction.Timer != null && time.ToUnixTimeMilliseconds() <= Now.ToUnixTimeMilliseconds())
            throw new InvalidOperationException(
                "What falls due must set the next time ahead, or the server would never get on."
            );
        if (timer with { Due = Now } == Transaction.Timer)
            Transaction.Timer = timer;
        Server.Timers.Set(timer);
    }

    static string GetTimerName(Delegate due) =>
        due.Method.GetCustomAttribute<TimerHandlerAttribute>()?.Name
        ?? throw new ArgumentException($"{due.Method.Name} is not marked [Due].");
}
