namespace Korvo.LocalServer;

/// <summary>
/// Something that has happened in the game. A rule publishes it without knowing which quests, achievements and
/// statistics handle it. Each event is declared beside the rule that publishes it.
/// </summary>
public abstract record DomainEvent;

/// <summary>The server has started and has run its overdue timers. This event belongs to no player.</summary>
public sealed record RealmOpened : DomainEvent;
