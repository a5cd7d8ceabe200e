namespace Korvo.Remote;

/// <summary>Asks for another player's numbers.</summary>
public sealed class FriendPlayerRequestModel : RemoteRequest
{
    public int FriendId;
}

[Variant("FriendStatisticsDto")]
public sealed class OtherPlayerStatisticsResultModel : RemoteModel
{
    public int PlayerId;
    public string Name;
    public string Border;
    public string Avatar;
    public int SquadRating;
    public int PlatformLevel;
    public PublicClanDTO ClanInfo;
    public List<StatisticDto> Stats;
}

/// <summary>Asks what another player has given to the clan's investments.</summary>
public sealed class OtherPlayerClanInvestmentsRequestModel : RemoteRequest
{
    public int TargetId;
}
