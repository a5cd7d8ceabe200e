namespace Korvo.Core.Signals;

using Korvo.Const;

/// <summary>A sign-in with a provider has succeeded or failed.</summary>
public sealed class SocialAuthUpdateSignal(SocialConst.CredentialType socialType, bool isSuccess) : IGameSignal
{
    public readonly SocialConst.CredentialType SocialType = socialType;
    public readonly bool IsSuccess = isSuccess;
}
