namespace Korvo.UI;

using Korvo.Social;

/// <summary>The data root "ClanLogoStorage": the editor for the clan's emblem.</summary>
public sealed class ClanLogoStorageSource(ClanLogoStorage clanLogoStorage)
    : DataSource<ClanLogoStorage>(clanLogoStorage);
