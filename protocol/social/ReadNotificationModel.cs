namespace Korvo.Remote;

/// <summary>Removes badges, because the player has looked at what they mark.</summary>
public sealed class ReadNotificationModel : RemoteRequest
{
    public List<string> Notifications;
}

/// <summary>Reports that the player has opened a page of the game in a social network.</summary>
public sealed class SocialMediaRemoteDTO : RemoteRequest
{
    public string SocialMediaId;
}

/// <summary>Sends the player's rating of the game. 0 stars mean that he did not want to rate it.</summary>
public sealed class RateUsRemoteDTO : RemoteRequest
{
    public int QuestionNumber;
    public int NumberOfStar;
}
