namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Social;
using Korvo.UI.LocalizationCompoponents;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Asks whether the player accepts a duel with a friend or a member of his clan. The buttons apply to the duel that is
/// shown, even if another invitation has arrived since.
/// </summary>
public sealed class DuelInvitePopupView : BasePopupView
{
    [Authored("nickname")]
    UniversalTextComponent _nicknameText;

    [Authored("avatar")]
    ImageComponent _avatarImageComponent;

    [Authored("border")]
    ImageComponent _frameImageComponent;

    FriendsDuelController _duels;
    FriendsDuelInviteController _invitations;
    FriendsStorage _friends;
    CacheDataController _cache;
    FriendsDuelController.DuelData _shown;

    [Inject]
    void Construct(
        FriendsDuelController duels,
        FriendsDuelInviteController invitations,
        FriendsStorage friends,
        CacheDataController cache
    )
    {
        _duels = duels;
        _invitations = invitations;
        _friends = friends;
        _cache = cache;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        _shown = _duels.GetLastInvitation();
        _invitations.ShownDuel = _shown;
        if (_shown == null)
        {
            VantorLog.LogError(LogCategory.UI, "The duel data could not be retrieved.");
            return;
        }

        var opponent = _duels.FindOpponent(_shown.FriendId);
        if (opponent == null)
        {
            VantorLog.LogError(LogCategory.UI, $"Friend {_shown.FriendId} not found");
            return;
        }

        // Null if the opponent is only a member of the clan.
        var friend = _friends.Friends.Find(friend => friend.FriendId == _shown.FriendId);
        _cache.AddCacheData(UIConst.SELECTED_DUEL_FRIEND_ENTITY, friend);
        _avatarImageComponent.SetOutput(opponent.Avatar);
        _frameImageComponent.SetOutput(opponent.Border);
        _nicknameText.SetText(opponent.Name);
    }

    /// <summary>Closes the popup if the invitation has expired while it was opening.</summary>
    protected override void OnTransitionEnd()
    {
        base.OnTransitionEnd();
        if (!_duels.OpenDuels.Contains(_shown))
            GameEventMessage.SendBack(Object);
    }

    public void AcceptRequest()
    {
        if (_shown != null)
            _duels.AcceptDuel(_shown.FriendId);
    }

    public void CancelRequest()
    {
        if (_shown != null)
            _duels.CancelDuel(_shown.FriendId);
    }

    protected override void HideAnimationComplete()
    {
        base.HideAnimationComplete();
        Raise(DUEL_INVITE_HIDED);
    }

    /// <summary>Raises the message here too, because an accepted duel destroys the popup before it closes.</summary>
    protected override void Destroyed()
    {
        Raise(DUEL_INVITE_HIDED);
        base.Destroyed();
    }
}
