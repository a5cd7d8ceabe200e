namespace Korvo.UI;

using Korvo.Social;

/// <summary>"Clans"</summary>
public sealed class ClansStorageSource(ClansStorage clansStorage) : DataSource<ClansStorage>(clansStorage);
