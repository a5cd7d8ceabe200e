namespace Korvo.UI;

using Korvo.Social;

/// <summary>The data root "SocialMediaStorage": the game's pages on social media.</summary>
public sealed class SocialMediaStorageSource(SocialMediaStorage socialMedia)
    : DataSource<SocialMediaStorage>(socialMedia);
