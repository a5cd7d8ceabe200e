namespace Korvo.LocalServer;

/// <summary>
/// Marks a static method that answers a request: <c>TheReply Name(Turn turn, TheRequest request)</c>. A <c>void</c>
/// method replies with a plain "ok".
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class RequestAttribute(RemoteEventName name) : Attribute
{
    public RemoteEventName Name => name;

    /// <summary>Whether the request is also answered before the sign-in.</summary>
    public bool AllowsAnonymous { get; init; }

    /// <summary>
    /// If true, the reply contains lists of all items that the rule has spent and granted, and the client adds them to
    /// its own. The complete state is then sent after the reply, and only for other changes, so that no item is added
    /// twice.
    /// </summary>
    public bool RepliesWithChanges { get; init; }

    /// <summary>
    /// If true, errors are sent in a plain <see cref="RemoteModel"/>, because the client would treat the normal reply
    /// as a success.
    /// </summary>
    public bool UsesPlainErrorReply { get; init; }

    /// <summary>Whether the rule can change other players' accounts. A test checks that no other rule does.</summary>
    public bool ChangesOtherPlayers { get; init; }
}

/// <summary>
/// Marks a static method that returns a part of the player's state: <c>TheRecord Name(Turn turn)</c>. All views are
/// sent after the sign-in, and a single one again when a turn names it in <see cref="Turn.Refresh"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class ViewAttribute(RemoteEventName name) : Attribute
{
    public RemoteEventName Name => name;
}

/// <summary>
/// Marks a static method that <see cref="Turn.Schedule(DateTimeOffset, Action{Turn})"/> can run later, in a turn of its
/// own.
/// </summary>
/// <param name="name">Saved games contain this name, so it must never change.</param>
[AttributeUsage(AttributeTargets.Method)]
public sealed class TimerHandlerAttribute(string name) : Attribute
{
    public string Name => name;
}

/// <summary>
/// Marks a static method that handles one kind of <see cref="DomainEvent"/>, and those derived from it:
/// <c>void Name(Turn turn, ItemsSold sold)</c>. It runs after the rule, in the same transaction, with the turn of the
/// player to whom the event belongs. Handlers of one event must not depend on their order, except for
/// <see cref="RunsLast"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class EventHandlerAttribute : Attribute
{
    /// <summary>
    /// If true, the handler runs after all others. Quests need this, because they check what others have granted and
    /// counted.
    /// </summary>
    public bool RunsLast { get; init; }
}

/// <summary>
/// Marks a static method that grants a kind of reward which is not stored in the inventory:
/// <c>void Name(Turn turn, ShortItemDto reward)</c>.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class GrantHandlerAttribute(ItemType kind) : Attribute
{
    public ItemType Kind => kind;
}

/// <summary>
/// Marks a static method that runs the command "!adm NAME ..." on a test realm:
/// <c>void Name(Turn turn, string[] arguments)</c>.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class CommandAttribute(string name) : Attribute
{
    public string Name => name;
}
