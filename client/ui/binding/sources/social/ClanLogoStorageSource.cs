namespace Korvo.UI;

using Korvo.Social;

/// <summary>"ClanLogoStorage": the emblem that the player puts together.</summary>
public sealed class ClanLogoStorageSource(ClanLogoStorage clanLogoStorage)
    : DataSource<ClanLogoStorage>(clanLogoStorage);
