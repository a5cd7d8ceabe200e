namespace Korvo.Remote;

/// <summary>Asks for a page of the whole ladder.</summary>
public sealed class GlobalLadderLeaderboardRequestDto : RemoteRequest
{
    public int PageNo;
    public int PageSize;
}

/// <summary>Asks for the players of one league.</summary>
public sealed class LadderLeagueRequestDto : RemoteRequest
{
    public string TierId;
}

/// <summary>The reply to either of these requests.</summary>
public sealed class LadderPageModel : RemoteModel
{
    public int PageNo;
    public int PageSize;
    public List<LadderTopAccountInfoModel> Page;

    /// <summary>The player's own line.</summary>
    public LadderTopAccountInfoModel PlayerAccountLadder;
}

public sealed class LadderTopAccountInfoModel
{
    public int PlayerId;
    public string PlayerName;
    public double EloRating;
    public string TierId;
    public double MaxEloRating;
    public string MaxTierId;
    public int Wins;
    public int Losses;
    public int Place;
    public string Avatar;
    public string Frame;
}
