namespace Korvo.Core.Signals;

using Korvo.Const;

/// <summary>The sign-in with an external provider has succeeded or failed.</summary>
public sealed class SocialAuthUpdateSignal(SocialConst.CredentialType socialType, bool isSuccess) : IGameSignal
{
    public readonly SocialConst.CredentialType SocialType = socialType;
    public readonly bool IsSuccess = isSuccess;
}
