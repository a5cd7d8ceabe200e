namespace Korvo.UI;

using Korvo.Social;

/// <summary>"SocialAuthStorage": the ways to sign in.</summary>
public sealed class SocialAuthStorageSource(SocialAuthStorage socialAuthStorage)
    : DataSource<SocialAuthStorage>(socialAuthStorage);
