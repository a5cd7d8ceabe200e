namespace Korvo.Social;

using Korvo.Const;
using Korvo.Remote;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Another player in a list of friends or requests. The object is not replaced until the player disappears from the
/// list.
/// </summary>
public abstract class BaseFriendEntity(FriendData data, FriendContext context) : IComparable<BaseFriendEntity>
{
    public FriendData Data { get; private set; } = data;

    /// <summary>The emblem of the friend's clan; null if the friend is not in a clan.</summary>
    public ClanHeraldicEntity ClanHeraldic { get; private set; } = context.CreateEmblem(data.ClanShortInfo);

    public int FriendId => Data.FriendId;
    public string Name => Data.Name;
    public string Avatar => context.Avatars.GetAvatarIcon(Data.Avatar);
    public string Border => context.Avatars.GetBorderIcon(Data.Border);
    public bool Online => Data.Online;
    public int Power => Data.SquadRating;
    public int Level => Data.PlatformLevel;
    public bool IsInClan => Data.ClanShortInfo != null;
    public bool IsCanDuel => Data.CanHaveDuel;

    /// <summary>The actions for this player. Each access creates new objects.</summary>
    public virtual List<FriendButton> TooltipButtons =>
        [
            new("button.go_to_other_player_profile", OpenPlayerInfoScreen),
            new("button.go_to_barracks", OpenPlayerBarracksScreen),
        ];

    /// <summary>
    /// The text key of the label that marks the friend as a member of the clan, or as invited. Empty unless the player
    /// leads a clan.
    /// </summary>
    public virtual string ClanTie => "";
    public bool IsTiedToClan => ClanTie != "";

    public void Update(FriendData data)
    {
        Data = data;
        ClanHeraldic = context.CreateEmblem(data.ClanShortInfo);
    }

    public void OpenPlayerInfoScreen()
    {
        if (FriendId == context.Player.ID)
            Raise(SHOW_OUR_PLAYER_PROFILE_SCREEN_VIEW);
        else
            Open(SHOW_OTHER_PLAYER_SCREEN_VIEW);
    }

    public void OpenPlayerBarracksScreen() => Open(SHOW_OTHER_PLAYER_BARRACKS_SCREEN_VIEW);

    /// <summary>Friends come before other players, and stronger players before weaker ones.</summary>
    public int CompareTo(BaseFriendEntity other)
    {
        // Compares in reverse, because false comes before true, and low numbers before high ones.
        int byKind = (other is ActiveFriendEntity).CompareTo(this is ActiveFriendEntity);
        int byStrength = (other.Power, other.Level).CompareTo((Power, Level));
        return byKind != 0 ? byKind : byStrength;
    }

    void Open(string message)
    {
        context.Cache.AddCacheData(UIConst.REQUESTED_PLAYER_INFO_CACHE_NAME, FriendId);
        Raise(message);
    }

    protected void Raise(string message) => context.UIMessenger.Raise(message);
}
