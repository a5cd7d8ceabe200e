namespace Korvo.UI;

using Korvo.Game.InGameEvents;

/// <summary>"InGameEventsStorage"</summary>
public sealed class InGameEventsStorageSource(InGameEventsStorage inGameEventsStorage)
    : DataSource<InGameEventsStorage>(inGameEventsStorage);
