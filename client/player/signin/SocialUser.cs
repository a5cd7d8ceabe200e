namespace Korvo.Social;

/// <summary>A user who has signed in at a provider.</summary>
public sealed class SocialUser
{
    /// <summary>The id for the sign-in service. Empty if no user is signed in.</summary>
    public string Id = "",
        UserName = "",
        NickName = "";
}
