namespace Korvo.LocalServer;

/// <summary>
/// Something that a rule announces without knowing who counts it: quests, achievements, statistics.
/// Each kind stands beside the rule that announces it.
/// </summary>
public abstract record DomainEvent;

/// <summary>The server has started and caught up with its timers. It happens to no player.</summary>
public sealed record RealmOpened : DomainEvent;
