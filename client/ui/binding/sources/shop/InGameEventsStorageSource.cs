/*
 * Passes the shared InGameEventsStorage to DataSource, which serves it as a root.
 */
namespace Korvo.UI;

using Korvo.Game.InGameEvents;

public sealed class InGameEventsStorageSource(InGameEventsStorage inGameEventsStorage)
    : DataSource<InGameEventsStorage>(inGameEventsStorage);
