namespace Korvo.UI;

using Korvo.Social;

/// <summary>The data root "Clans".</summary>
public sealed class ClansStorageSource(ClansStorage clansStorage) : DataSource<ClansStorage>(clansStorage);
