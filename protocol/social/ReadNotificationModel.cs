namespace Korvo.Remote;

/// <summary>Says which notifications the player has read.</summary>
public sealed class ReadNotificationModel : RemoteRequest
{
    public List<string> Notifications;
}

/// <summary>Says that the player follows the game on a social network.</summary>
public sealed class SocialMediaRemoteDTO : RemoteRequest
{
    public string SocialMediaId;
}

/// <summary>Sends the player's opinion of the game; no stars mean that the player declined.</summary>
public sealed class RateUsRemoteDTO : RemoteRequest
{
    public int QuestionNumber;
    public int NumberOfStar;
}
