namespace Korvo.UI;

using Korvo.Social;

/// <summary>The data root "SocialAuthStorage": the sign-in methods.</summary>
public sealed class SocialAuthStorageSource(SocialAuthStorage socialAuthStorage)
    : DataSource<SocialAuthStorage>(socialAuthStorage);
