namespace Korvo.Remote;

/// <summary>Requests a page of the ladder, which lists the players of all leagues.</summary>
public sealed class GlobalLadderLeaderboardRequestDto : RemoteRequest
{
    /// <summary>Counted from 1.</summary>
    public int PageNo;
    public int PageSize;
}

/// <summary>Requests the best players of one league.</summary>
public sealed class LadderLeagueRequestDto : RemoteRequest
{
    public string TierId;
}

/// <summary>A page of the ladder, or the best players of one league.</summary>
public sealed class LadderPageModel : RemoteModel
{
    public int PageNo;
    public int PageSize;
    public List<LadderTopAccountInfoModel> Page;

    /// <summary>The player's own entry; null if he has no place yet.</summary>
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
