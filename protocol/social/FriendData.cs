namespace Korvo.Remote;

/// <summary>A player in the friend lists, or in the results of a search.</summary>
public sealed class FriendData
{
    public int FriendId;
    public string Name;
    public bool Online;
    public string Border;
    public string Avatar;
    public int SquadRating;
    public string PvpTier;
    public float PvpRating;
    public int PlatformLevel;
    public bool CanHaveDuel;
    public ClanShortInfoDto ClanShortInfo;
}
