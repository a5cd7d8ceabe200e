namespace Korvo.UI;

using Korvo.Social;

/// <summary>"SocialMediaStorage": the game's pages elsewhere.</summary>
public sealed class SocialMediaStorageSource(SocialMediaStorage socialMedia)
    : DataSource<SocialMediaStorage>(socialMedia);
