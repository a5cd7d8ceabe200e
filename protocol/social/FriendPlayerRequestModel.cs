namespace Korvo.Remote;

/// <summary>Requests the statistics of another player.</summary>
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

/// <summary>Requests what another player has paid for clan investments.</summary>
public sealed class OtherPlayerClanInvestmentsRequestModel : RemoteRequest
{
    public int TargetId;
}
