namespace Korvo.Social;

/// <summary>Whom a sign-in provider has recognised.</summary>
public sealed class SocialUser
{
    /// <summary>What the sign-in service is given; empty without a signed-in user.</summary>
    public string Id = "",
        UserName = "",
        NickName = "";
}
