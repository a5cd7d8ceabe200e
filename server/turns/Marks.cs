namespace Korvo.LocalServer;

/// <summary>
/// Marks the static method that answers a request: <c>TheReply Name(Turn turn, TheRequest request)</c>.
/// Without a result the reply is a plain "ok".
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class RequestAttribute(RemoteEventName name) : Attribute
{
    public RemoteEventName Name => name;

    /// <summary>The request is also answered before anybody has signed in.</summary>
    public bool IsOpen { get; init; }

    /// <summary>
    /// The client adds the reply's lists of items to what it has, so the rule puts into them all that it has paid and
    /// granted. The whole state then follows only for what such lists cannot carry, and after the reply: nothing is
    /// counted twice.
    /// </summary>
    public bool RepliesWithChanges { get; init; }

    /// <summary>
    /// An error comes in a plain reply, because the client would act on the usual one without looking for an error.
    /// </summary>
    public bool IsRefusedPlainly { get; init; }

    /// <summary>
    /// Whether the rule may change other players' accounts. The test of all requests sees to it that no other rule
    /// does.
    /// </summary>
    public bool ReachesOthers { get; init; }
}

/// <summary>
/// Marks the static method that shows a part of the player's state: <c>TheRecord Name(Turn turn)</c>.
/// Every view is pushed after the sign-in, and again whenever a turn names it in <see cref="Turn.Refresh"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class ViewAttribute(RemoteEventName name) : Attribute
{
    public RemoteEventName Name => name;
}

/// <summary>
/// Marks a static method that <see cref="Turn.Schedule(DateTimeOffset, Action{Turn})"/> can have run later, as a turn of its
/// own.
/// </summary>
/// <param name="name">Stored games know it by this name, which therefore never changes.</param>
[AttributeUsage(AttributeTargets.Method)]
public sealed class TimerHandlerAttribute(string name) : Attribute
{
    public string Name => name;
}

/// <summary>
/// Marks a static method that hears of one kind of <see cref="DomainEvent"/>: <c>void Name(Turn turn, Sold sold)</c>.
/// It runs when the rule is done, in the same transaction and for the player to whom it happened. No listener may rely on
/// another one of the same kind having been there before, unless it comes <see cref="Last"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class EventHandlerAttribute : Attribute
{
    /// <summary>
    /// For whoever judges what has come of it: others give what a battle brings, and count, before quests look at that.
    /// </summary>
    public bool Last { get; init; }
}

/// <summary>
/// Marks the static method that gives a kind of reward which no inventory holds: <c>void Name(Turn turn, ShortItemDto
/// reward)</c>.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class GrantHandlerAttribute(ItemType kind) : Attribute
{
    public ItemType Kind => kind;
}

/// <summary>
/// Marks the static method that obeys "!adm NAME ..." on a test realm: <c>void Name(Turn turn, string[] words)</c>.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class CommandAttribute(string name) : Attribute
{
    public string Name => name;
}
