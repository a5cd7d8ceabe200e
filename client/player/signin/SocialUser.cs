namespace Korvo.Social;

/// <summary>A user who has signed in at a provider.</summary>
public sealed class SocialUser
{
    /// <summary>The id is sent to the sign-in service. It is empty if nobody is signed in.</summary>
    public string Id = "",
        UserName = "",
        NickName = "";
}
